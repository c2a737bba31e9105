#include "ui/contests/AllianceOvoMemberPanel.h"

#include "foundation/Func.h"
#include "text/AllianceOvoMemberCellRenderer.h"
#include "text/AllianceOvoMemberPanel.h"
#include "text/GamePlayer.h"

namespace text = texts::AllianceOvoMemberCellRenderer;

namespace {

constexpr int kCannotFight = 2;

/// Not in the day's last hour.
bool maySend() {
    return hub().alliance.holdsOffice(hub().info.PlayerID) && Func::FmtDDm(hub().GetSvrTm(), "%H") != "23";
}

}  // namespace

void AllianceOvoMemberPanel::open() {
    members_ = given().members.List;
    OnShow();
}

void AllianceOvoMemberPanel::build() {
    frame(texts::AllianceOvoMemberPanel::title());
    list_ = playerCards(*this, {480, 310},
                        {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 150}});
    refreshOn({Change::Alliance});
}

void AllianceOvoMemberPanel::refresh() {
    std::vector<PlayerCard> cards;
    for (const auto& member : members_) {
        const int id = member.Playerid;
        cards.push_back({.corner = member.IsSend ? text::sent() : "",
                         .player = id,
                         .lines = {PlayerCard::name(id),
                                   PlayerCard::id(id),
                                   {text::score()},
                                   {BigNum::toGameStr(member.Score), kBrown}},
                         .headVisits = true,
                         .cornerColor = kGreen});
        const auto send = weakly(this, [=, this] { reqAllianceOvoSend(id); });
        if (maySend())
            cards.back().action = {text::send(), [send] { ui::ask(text::askSend(), send); }, !member.IsSend};
    }
    list_->SetDataCurPage(cards);
}

void AllianceOvoMemberPanel::reqAllianceOvoSend(int playerId) {
    request(CGAllianceOvoSendReq{.SendMemberId = playerId},
            [=, this](auto&) {
                for (auto& member : members_)
                    if (member.Playerid == playerId) member.IsSend = 1;
            },
            {.settlementWindow = true, .texts = {{kCannotFight, texts::GamePlayer::memberCannotFight}}});
}

#include "ui/alliance/AllianceInfoTab.h"

#include "panel/AllianceDetailPanel.h"
#include "panel/AllianceLogPanel.h"
#include "panel/AllianceMgrPanel.h"
#include "panel/AllianceReawardPanel.h"
#include "text/AllianceDetailPanel.h"

namespace text = texts::AllianceDetailPanel;
using namespace alliance;

constexpr int kWorstRank = 1000;

void AllianceInfoTab::build() {
    const auto value = [this](Vec2 left, const std::string& text, float width) {
        return line(left, text, width, {.size = 18});
    };
    const auto captioned = [&](Vec2 left, const std::string& name, const std::string& text, float right) {
        const float x = caption(*this, left, name, (right - left.x) / 2)->box().right() + 10;
        return value({x, left.y}, text, right - x);
    };
    name_ = captioned({214, 440}, text::alliance(), text::loading(), 428);
    leader_ = captioned({436, 440}, text::leader(), text::loading(), 615);
    members_ = captioned({622, 440}, text::members(), "", 746);
    manager_ = captioned({436, 408}, text::deputy(), text::loading(), 682);
    desc_ = words(374, text::intro(), text::editIntro(), &CGAlliedInfoNotice::AlliedDesc,
                  &GamePlayer::ReqAlliedUpdateDesc);
    ann_ = words(307, text::notice(), text::editNotice(), &CGAlliedInfoNotice::AlliedAnn,
                 &GamePlayer::ReqAlliedUpdateAnn);

    const Text rank{.size = 22, .color = kBrown, .font = FN_HAIBAO};
    label({480, 261}, text::rankHeadings(), {.size = 22, .font = FN_HAIBAO});
    rank_ = label({348, 231}, text::noRank(), rank);
    weekRank_ = label({480, 231}, text::noWeekRank(), rank);
    bestRank_ = label({612, 231}, text::noBestRank(), rank);
    value({214, 195}, text::period(), 100);
    period_ = value({310, 195}, text::periodLoading(), 430);
    value({214, 151}, text::myContribution(), 100);
    contribution_ = value({310, 151}, "", 150);
    value({470, 151}, text::myRank(), 100);
    ownRank_ = value({565, 151}, text::noMyRank(), 75);
    button({700, 151}, Look::Blue, text::showAwards(), [] { panel::AllianceReawardPanel::open(); });

    disband_ = button(kMainButton, Look::Blue, text::disband(), OnClickDisband);
    leave_ = button(kMainButton, Look::Blue, text::leave(), [] {
        ui::ask(text::askLeave(), [] { hub().ReqAlliedRemoveMember(hub().info.PlayerID); });
    });
    tools_ = button({607, 69}, Look::Blue, text::leaderTools(), [] { panel::AllianceMgrPanel::open(); });
    button({492, 69}, Look::Blue, text::log(), [] { panel::AllianceLogPanel::open(); });
    groupBuy_ = button({371, 69}, Look::WideBlue, text::groupBuy(), [] { hub().reqAllianceGroupInfo(); });
    button({246, 69}, Look::WideBlue, text::tasks(), [] { hub().reqAllianceTaskInfo(); });
    refreshOn({Change::Alliance});
}

AllianceInfoTab::Words AllianceInfoTab::words(float y, const std::string& name, const std::string& change,
                                              Field kept, Request send) {
    caption(*this, {214, y + 34}, name);
    MyInput* typed = field(*this, {428, y}, 428, 30, "");
    return {line({220, y}, "", 420, {.size = 18, .color = kBrown}), typed,
            button({700, y}, Look::Blue, change, [=] {
                const auto& own = hub().alliance.ain;
                if (own && (*own).*kept == typed->GetContentStr()) return ui::tell(text::unchanged());
                (hub().*send)(typed->GetContentStr());
            })};
}

void AllianceInfoTab::Words::show(const std::string& text, bool writes) const {
    shown->SetString(text);
    shown->setVisible(!writes);
    typed->setPlaceholder(text);
    typed->setVisible(writes);
    change->setEnabled(writes);
}

void AllianceInfoTab::opened() {
    desc_.typed->Reset();
    ann_.typed->Reset();
}

void AllianceInfoTab::refresh() {
    const AllianceMgr& own = hub().alliance;
    const AllianceRole role = own.roleOf(hub().info.PlayerID);
    leave_->setVisible(role != AllianceRole::Leader);
    disband_->setVisible(role == AllianceRole::Leader);
    tools_->setVisible(role == AllianceRole::Leader);
    groupBuy_->setVisible(own.isInGroupBuyTm());
    desc_.show(own.ain ? own.ain->AlliedDesc : "", role != AllianceRole::Member);
    ann_.show(own.ain ? own.ain->AlliedAnn : "", role != AllianceRole::Member);
    contribution_->SetString(own.amin ? BigNum::toGameStr(own.amin->PersionContributions) : "");
    ownRank_->SetString(own.amin ? text::myRankIs(own.amin->PersionRank + 1) : text::noMyRank());
    if (!own.ain) return;

    const CGAlliedInfoNotice& info = *own.ain;
    name_->SetString(info.AlliedName);
    showName(leader_, &CGAlliedInfoNotice::LeaderCustomerID);
    showName(manager_, &CGAlliedInfoNotice::MgrID);
    members_->SetString(fmt("%d/%d", info.CurMember, info.MaxMember));
    rank_->SetString(text::rank(info.CurRank));
    weekRank_->SetString(text::rank(info.WeekRank));
    const bool ranked = info.BestRank >= 0 && info.BestRank <= kWorstRank;
    bestRank_->SetString(ranked ? text::rank(info.BestRank) : text::unranked());
    period_->SetString(AllianceMgr::GetGameTimeSection());
}

void AllianceInfoTab::showName(MyLabelTTF* label, int CGAlliedInfoNotice::* officer) {
    const int id = (*hub().alliance.ain).*officer;
    label->SetString(id < 1 ? text::none() : text::loading());
    if (id < 1 || !lookUpPlayer) return;
    lookUpPlayer(id, weakly(label, [=](const std::string& name, int) {
                     const auto& own = hub().alliance.ain;
                     if (own && (*own).*officer == id) label->SetString(name);  // and nobody else by now
                 }));
}

void AllianceInfoTab::OnClickDisband() {
    const auto& own = hub().alliance.ain;
    if (own && own->CurMember > AllianceMgr::kMostToDisband) return ui::tell(text::tooBigToDisband());
    ui::ask(text::askDisband(), [] {
        ui::guarded([] { hub().ReqAlliedDisband(); });
        panel::AllianceDetailPanel::close();
    });
}

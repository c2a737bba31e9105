#include "ui/alliance/AllianceDonateTab.h"

#include "foundation/Errors.h"
#include "panel/AllianceDonateRulePanel.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceDetailPanel.h"

namespace text = texts::AllianceDetailPanel;
using namespace alliance;
using enum AllianceDonations::Kind;

static const StaticAllianceDonateBean* nextDonation(int kind) {
    const auto& today = hub().alliance.donations;
    return today ? StaticMgr::GetAllianceDonateBean(kind, today->made(kind) + 1) : nullptr;
}

static std::string question(int kind) {
    const StaticAllianceDonateBean* next = nextDonation(kind);
    if (!next) return "";
    if (kind == Gold) return text::askDonateGold(BigNum::toGameStr(BigNum(next->price)));
    return (kind == Token ? text::askDonateTokens : text::askDonateCrystals)(next->price);
}

static void askToDonate(int kind) {
    const StaticAllianceDonateBean* next = nextDonation(kind);
    if (!next) return;
    const CGPlayerInfoNotice& me = hub().info;
    const auto [owned, lack] = kind == Gold    ? std::pair(me.Gold, Error::gold)
                               : kind == Token ? std::pair(BigNum(me.Token), Error::tokens)
                                               : std::pair(BigNum(me.Crystal), Error::crystals);
    if (owned < BigNum(next->price)) return hub().ShowError(lack);
    ui::askPrice([kind] { return question(kind); }, [kind] { hub().reqAllianceMemberDonate(kind); });
}

void AllianceDonateTab::build() {
    picture({480, 295}, "pic/donate.png");
    float x = 295;
    for (const int kind : {Gold, Token, Crystal}) {
        const auto figure = [&](float y) { return line({x + 76, y}, "0", 105, {.align = Align::Right}); };
        columns_.push_back(
            {kind, figure(273), figure(252), figure(214),
             button({x, 172}, Look::WideBlue, text::tabDonate(), [kind] { askToDonate(kind); })});
        x += 187;
    }
    activity_ = line({205, 88}, "", 300, {});
    left_ = line({205, 62}, "", 300, {});
    button(kMainButton, Look::Blue, text::donateRules(), [] { panel::AllianceDonateRulePanel::open(); });
    refreshOn({Change::Alliance});
}

void AllianceDonateTab::refresh() {
    const auto& today = hub().alliance.donations;
    activity_->SetString(today ? text::activity(today->active) : text::noActivity());
    left_->SetString(today ? text::donationsLeft(today->left()) : text::noDonationsLeft());
    for (const Column& column : columns_) {
        const StaticAllianceDonateBean& next = orEmpty(nextDonation(column.kind));
        column.honour->SetString(std::to_string(next.honour));
        column.activity->SetString(std::to_string(next.activity));
        column.price->SetString(BigNum::toGameStr(BigNum(next.price)));
        column.donate->setEnabled(today && today->left() > 0);
    }
}

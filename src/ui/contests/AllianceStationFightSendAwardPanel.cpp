#include "ui/contests/AllianceStationFightSendAwardPanel.h"

#include <algorithm>

#include "staticdata/StaticMgr.h"
#include "text/AllianceStationFightSendAwardPanel.h"
#include "ui/alliance/AllianceParts.h"

namespace text = texts::AllianceStationFightSendAwardPanel;

void AllianceStationFightSendAwardPanel::open() {
    const auto& awards = StaticMgr::GetAllianceStationFightAwardKV()->m_vec;
    stock_.clear();
    for (const auto& won : given().won.List) {
        const auto award = std::ranges::find(awards, won.Idx, &StaticAllianceStationFightAwardBean::id);
        if (award != awards.end())
            stock_.push_back({won.Idx, won.Num, orEmpty(StaticMgr::GetStation((*award)->station)).name});
    }
    if (selected_ >= stock_.size()) selected_ = 0;
    OnShow();
}

void AllianceStationFightSendAwardPanel::build() {
    frame(text::title(), {.innerAt = {480, 290}, .innerSize = {576, 372}});
    picture({480, 290}, "pic/zhengduosai_award_bg.png", {.z = 2});
    for (const float x : {350.f, 480.f, 610.f})
        slots_.push_back(button({x, 379}, Look::Blue, "", [this, slot = slots_.size()] {
            selected_ = slot;
            redraw();
        }));
    nothing_ = label({480, 379}, text::nothingToGive(), {.size = 24});
    station_ = line({375, 257}, "", 150, {.size = 18, .font = FN_HAIBAO});
    count_ = label({655, 257}, "", {.size = 18, .font = FN_HAIBAO});
    input_ = alliance::field(*this, {490, 177}, 240, 10, text::playerIdHint(), MyInput::Spec::Number);
    leaderOnly_ = label({480, 177}, text::leaderOnly(), {.size = 20});
    send_ = button({670, 177}, "sold", text::give(), [this] { OnClickGiveAward(); }, {.size = 22});
    refreshOn({Change::Alliance});
}

void AllianceStationFightSendAwardPanel::refresh() {
    for (size_t i = 0; i < slots_.size(); ++i) {
        slots_[i]->setVisible(i < stock_.size());
        if (i >= stock_.size()) continue;
        slots_[i]->SetText0(stock_[i].station, FN_HAIBAO, 20, 2);
        slots_[i]->setEnabled(stock_[i].left > 0);
    }
    const Prize* prize = stock_.empty() ? nullptr : &stock_[selected_];
    nothing_->setVisible(!prize);
    station_->SetString(prize ? prize->station : text::noStation());
    count_->SetString(prize ? text::count(prize->left) : text::zero());
    input_->setVisible(prize && hub().alliance.isLeader);
    send_->setVisible(prize && hub().alliance.isLeader);
    leaderOnly_->setVisible(!hub().alliance.isLeader);
    send_->setEnabled(prize && prize->left > 0);
}

void AllianceStationFightSendAwardPanel::OnClickGiveAward() {
    if (!hub().alliance.isLeader) return ui::tell(text::leaderOnly());
    if (const std::string typed = input_->GetContentStr(); !typed.empty())
        memberId_ = alliance::typedId(typed);
    input_->Reset();
    if (memberId_ < 1) return ui::tell(text::badPlayerId());
    const Prize& prize = stock_.at(selected_);
    hub().byName(memberId_, [prize, member = memberId_](const std::string& name) {
        ui::ask(text::askGive(prize.station, name),
                [=] { hub().reqAllianceStationFightSendAward(prize.idx, member); });
    });
}

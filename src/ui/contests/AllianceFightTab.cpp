#include "ui/contests/AllianceFightTab.h"

#include "panel/AllianceStationFightAwardPanel.h"
#include "panel/RulePanel.h"
#include "panel/ToplistPanel.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceDetailPanel.h"
#include "text/AllianceStationFightCellRenderer.h"
#include "ui/alliance/AllianceParts.h"

namespace text = texts::AllianceDetailPanel;

namespace {

namespace cell = texts::AllianceStationFightCellRenderer;

constexpr int kRule = 1;

class AllianceStationFightCellRenderer : public BoardCell<AllianceStationFightSignData> {
    void show(int, const AllianceStationFightSignData* row) override {
        picture({}, "bluehighlights_bg.png", {.z = 0});
        if (!row) return;
        const AllianceStationFight& fight = hub().alliance.stationFight;
        const int station = row->station;
        const std::string& name = orEmpty(StaticMgr::GetStation(station)).name;
        label({-217, 0}, name, {.size = 22, .font = FN_HAIBAO, .fit = 100});
        line({-160, 0}, cell::score(BigNum::toGameStr(row->score)), 136, {.size = 18});

        const Button small{.size = 20, .scale = 0.88f};
        button(
            {228, 0}, "sold", cell::ranking(), [station] { panel::ToplistPanel::open({.station = station}); },
            small);
        button(
            {147, 0}, "sold", cell::members(),
            [station] { hub().reqAllianceStationFightMemberInfo(1, station); }, small);
        const auto join = [index = row->index, question = cell::askJoin(name)] {
            ui::ask(question, [index] { hub().reqAllianceMemberStationFightSign(index); });
        };
        if (row->joined)
            picture({42, 0}, fight.getAsfState() == AllianceStationFight::State::Helping ? "yiyuanzhu.png"
                                                                                         : "hasjoined.png");
        else if (fight.maySign() && hub().alliance.isLeader)
            button({66, 0}, "sold", cell::join(), join, small);
    }
};

}  // namespace

void AllianceFightTab::build() {
    Pager pager = alliance::kTabPager;
    pager.counter = {290, 69};  // the rows reach down to its usual place
    pager.drawEmptyCells = true;
    list_ = pagedList(
        {480, 288}, 5, 1, {556, 67}, [] { return make<AllianceStationFightCellRenderer>(); }, pager);
    button({419, 69}, "guide_uip.png", "", [] { panel::RulePanel::open({.rule = kRule}); });
    const auto action = [this](float x, const std::string& name, MyButton::Action run) {
        auto* key =
            make<MyButton>("openstation_place_btn.png", "openstation_place_btn_down.png",
                           "openstation_place_btn_gray.png", [run] { SoundFactory::OnBtnClick(), run(); });
        key->SetText0(name, FN_HAIBAO, 24, 2);
        key->setScale(0.77f);
        button({x, 69}, key);
    };
    action(520, text::team(), [] { hub().reqAllianceStationFightGroup(); });
    action(621, text::awardList(), [] { panel::AllianceStationFightAwardPanel::open(); });
    action(722, text::giveAwards(), [] { hub().reqAllianceStationFightAward(); });
    refreshOn({Change::Alliance});
    hub().changes.listen(this, [this](const Change& change) {
        if (change.what == Change::StationFight && isVisible()) opened();
    });
}

void AllianceFightTab::opened() {
    list_->GotoPage(1);
    hub().reqAllianceStationFightMyInfo();
}

void AllianceFightTab::refresh() { list_->SetDataCurPage(hub().alliance.stationFight.rows()); }

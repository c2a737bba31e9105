#include "ui/zone/ZoneBuildLvUpPanel.h"

#include <algorithm>

#include "text/ZoneBuildLvUpPanel.h"
#include "text/ZoneBuildingLvEffCellRenderer.h"
#include "widgets/TrainPopup.h"

namespace text = texts::ZoneBuildLvUpPanel;

namespace {

constexpr int kProsperity = NaBuildingEff_Landscape_FanRongDu;

struct ZoneBuildingLvEffCellRenderer : BoardCell<std::pair<int, int>> {
    void show(int, const std::pair<int, int>* item) override {
        panel({}, "na_bg.png", {534, 33}, {16, 16, 28, 28});
        if (!item) return;
        const auto [building, level] = *item;
        line({-254, 0}, fmt("LV.%d", level), 70, {.size = 18});
        std::string others;
        for (const auto* row : StaticMgr::GetStaticNaBuildingLevelEffVec(building, level)) {
            if (row->effect != kProsperity) others += (others.empty() ? "" : " ") + Func::getNaEffStr(*row);
            else
                line({-167, 0}, texts::ZoneBuildingLvEffCellRenderer::prosperity(row->value), 130,
                     {.size = 18});
        }
        line({-27, 0}, others, 285, {.size = 18});
    }
};

}  // namespace

int ZoneBuildLvUpPanel::type() const {
    return orEmpty(StaticMgr::GetStaticZoneBuildShowBean(given().building)).type;
}

void ZoneBuildLvUpPanel::build() {
    buildSheet(text::upgrade(), [this] { ui::ask(text::askUpgrade(), weakly(this, [this] { doOK(); })); });
    Board table = page();
    levelPage_ = table.node();
    levels_ =
        table.pagedList({480, 228}, 5, 1, {535, 35}, [] { return make<ZoneBuildingLvEffCellRenderer>(); },
                        {.previous = {181, 228}, .next = {780, 228}, .drawEmptyCells = true});
}

void ZoneBuildLvUpPanel::refresh() {
    const bool landscape = type() == NaBuilding_Type_Landscape;
    levelPage_->setVisible(landscape);
    if (!landscape) return showSheet({given().building, buildingLines(), text::needs(), given().check.List});
    showSheet({.building = given().building, .lines = landscapeLines()});
    std::vector<std::pair<int, int>> levels;
    for (int level = 1; level <= StaticMgr::getStaticNabuildMaxLv(true); ++level)
        levels.emplace_back(given().building, level);
    levels_->SetDataCurPage(levels);
}

std::vector<std::string> ZoneBuildLvUpPanel::buildingLines() const {
    const int level = given().check.Lv;
    std::vector lines{text::levels(level, level + 1)};
    const auto value = [&](int effect) {
        return orEmpty(StaticMgr::GetStaticNaBuildingLevelEffBean(given().building, level, effect)).value;
    };
    if (type() == NaBuilding_Type_Trade) {
        lines.push_back(text::dailyTasks(value(NaBuildingEff_Landscape_Trade1)));
        lines.push_back(text::weeklyTasks(value(NaBuildingEff_Landscape_Trade2)));
    } else if (type() == NaBuilding_Type_Design || type() == NaBuilding_Type_Research) {
        const int draws = value(type() == NaBuilding_Type_Design ? NaBuildingEff_Landscape_Design
                                                                 : NaBuildingEff_Landscape_Research_1);
        lines.push_back(text::effect(draws));
        if (const auto* needs = StaticMgr::GetStaticNaBuildingLevelNeedBeanVec(given().building, level + 1)) {
            const auto first = std::ranges::find(*needs, 0, &StaticNaBuildingLevelNeedBean::kind);
            if (first != needs->end() && (*first)->amount > 0) lines.push_back(text::nextEffect(draws));
        }
    }
    return lines;
}

std::vector<std::string> ZoneBuildLvUpPanel::landscapeLines() const {
    const int level = given().check.Lv;
    const int prosperity =
        orEmpty(StaticMgr::GetStaticNaBuildingLevelEffBean(given().building, level, kProsperity)).value;
    const auto* next = StaticMgr::GetStaticNaBuildingLevelEffBean(given().building, level + 1, kProsperity);
    std::string best;
    for (const auto* row :
         StaticMgr::GetStaticNaBuildingLevelEffVec(given().building, StaticMgr::getStaticNabuildMaxLv(true)))
        if (row->effect != kProsperity && row->building > 0)
            best = text::highestEffect(Func::getNaEffStr(*row));
    const auto drawings =
        std::ranges::find(given().check.List, NaNeed_Drawings, &CGZoneBuildDrawingCheckElement::Type);
    return {next ? text::levels(level, level + 1) : text::highestLevel(level),
            next ? text::prosperityRise(prosperity, next->value) : text::prosperity(prosperity),
            text::built(given().check.CurNum, orEmpty(StaticMgr::GetNaLandscapeBean(given().building)).most),
            best,
            drawings == given().check.List.end() ? "" : text::needsDrawings(drawings->Curr, drawings->Need)};
}

void ZoneBuildLvUpPanel::doOK() {
    const int kind = type();
    if (kind == NaBuilding_Type_Landscape) hub().reqNalandscapeLvUp(given().dataId);
    if (kind >= NaBuilding_Type_Trade && kind <= NaBuilding_Type_Research)
        hub().reqNaBuildingLvUp(kind);  // the number of these three is their type
    close();
}

#include "ui/zone/CostSheet.h"

#include "text/NaBuildingLvUpCostCellRenderer.h"
#include "widgets/Icons.h"

namespace text = texts::NaBuildingLvUpCostCellRenderer;

void NaBuildingLvUpCostCellRenderer::show(int, const CGZoneBuildDrawingCheckElement* cost) {
    if (!cost) return;
    const int have = cost->Type == NaNeed_GreenCrystals ? hub().info.GreenCrystal : cost->Curr;
    std::string words;
    if (cost->Type == NaNeed_Drawings) words = text::drawings(have, cost->Need);
    if (cost->Type == NaNeed_Cargo)
        words = text::cargo(orEmpty(StaticMgr::GetStaticNaCargoBean(cost->Cid)).name, have, cost->Need);
    if (cost->Type == NaNeed_GreenCrystals) words = text::greenCrystals(have, cost->Need);
    line({-120, 0}, words, 245, {.color = have < cost->Need ? kRed : kInk});
}

MyButton* CostSheet::buildSheet(const std::string& buttonWord, std::function<void()> action) {
    title_ = frame("");
    picture({290, 415}, "pic/na_icon_bg2.png", {.z = 3});
    costsGround_ = panel({480, 228}, "na_bg.png", {534, 174}, {16, 16, 28, 28}, 2);
    costs_ = grid({480, 228}, 6, 2, {257, 28}, [] { return make<NaBuildingLvUpCostCellRenderer>(); });
    content_ = page().node();
    refreshOn({Change::Money});
    return button({480, 82}, Look::WideBlue, buttonWord, std::move(action));
}

void CostSheet::showSheet(const Sheet& sheet) {
    title_->SetString(sheet.title.empty()
                          ? orEmpty(StaticMgr::GetStaticZoneBuildShowBean(sheet.building)).name
                          : sheet.title);
    costsGround_->setVisible(!sheet.costsHeading.empty());
    content_->removeAll();
    Board on(content_);
    if (Sprite* building = Func::newNaBuildingImg(sheet.building, {290, 415}, {140, 116}))
        content_->add(building);
    float y = 460;
    for (const std::string& words : sheet.lines) on.line({390, std::exchange(y, y - 30)}, words, 355, {});
    on.line({215, 332}, sheet.costsHeading, 520, {.font = FN_HAIBAO});
    costs_->SetData(sheet.costs);
}

#include "ui/zone/ZoneBuildingCreatePanel.h"

#include "text/ZoneBuildingCreatePanel.h"

namespace text = texts::ZoneBuildingCreatePanel;

void ZoneBuildingCreatePanel::open(const PanelArgs& args) {
    building_ = static_cast<int>(args[0]);
    if (const auto* check = args.as<CGNaBuildDrawingCheckRes>()) check_ = *check;
    OnShow();
}

void ZoneBuildingCreatePanel::build() {
    buildSheet(text::build(), [this] { OnClickOK(); });
    closeButton()->setCallback([this](MenuItem*) {
        SoundFactory::OnClose();
        close();
        hub().reqNaBuildUI();
    });
}

void ZoneBuildingCreatePanel::refresh() {
    const auto name = [](int building) {
        return orEmpty(StaticMgr::GetStaticZoneBuildShowBean(building)).name;
    };
    Sheet sheet{.building = building_,
                .lines = {text::building(name(building_)), "", ""},
                .costsHeading = text::needs(),
                .title = text::title()};
    for (const CGZoneBuildDrawingCheckElement& need : check_.List) {
        if (need.Type == NaNeed_Prosperity) sheet.lines[1] = text::needsProsperity(need.Need);
        else if (need.Type == NaNeed_Building) sheet.lines[2] = text::needsBuilding(name(need.Cid));
        else sheet.costs.push_back(need);
    }
    showSheet(sheet);
}

void ZoneBuildingCreatePanel::OnClickOK() {
    const int building = building_, refusal = check_.BuildRes;
    const bool landscape = check_.Landscape == 1;
    close();
    if (refusal) hub().ShowError(refusal);
    else if (ZoneView* zone = views().GetZoneScene()) zone->onUIDrawingBuild(building, building, landscape);
}

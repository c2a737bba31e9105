#include "ui/zone/ZoneBuildingCreatePanel.h"

#include "foundation/Errors.h"
#include "text/ZoneBuildingCreatePanel.h"

namespace text = texts::ZoneBuildingCreatePanel;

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
    Sheet sheet{.building = given().building,
                .lines = {text::building(name(given().building)), "", ""},
                .costsHeading = text::needs(),
                .title = text::title()};
    for (const CGZoneBuildDrawingCheckElement& need : given().check.List) {
        if (need.Type == NaNeed_Prosperity) sheet.lines[1] = text::needsProsperity(need.Need);
        else if (need.Type == NaNeed_Building) sheet.lines[2] = text::needsBuilding(name(need.Cid));
        else sheet.costs.push_back(need);
    }
    showSheet(sheet);
}

void ZoneBuildingCreatePanel::OnClickOK() {
    const int building = given().building;
    int refusal = given().check.BuildRes;
    // Some may have come since the sheet was opened. The server judges again.
    if (refusal == Error::green_crystals &&
        std::ranges::none_of(given().check.List, [](const CGZoneBuildDrawingCheckElement& need) {
            return need.Type == NaNeed_GreenCrystals && need.Need > hub().info.GreenCrystal;
        }))
        refusal = 0;
    const bool landscape = given().check.Landscape == 1;
    close();
    if (refusal) hub().ShowError(refusal);
    else if (ZoneView* zone = views().GetZoneScene()) zone->onUIDrawingBuild(building, building, landscape);
}

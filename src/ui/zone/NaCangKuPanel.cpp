#include "ui/zone/NaCangKuPanel.h"

#include "panel/InputNumPanel.h"
#include "panel/NaCangKuLvUpPanel.h"
#include "text/NaCangKuCellRenderer.h"
#include "text/NaCangKuPanel.h"
#include "ui/main/SearchField.h"
#include "ui/zone/WorksLvUpPanel.h"

namespace text = texts::NaCangKuPanel;

namespace {

void dispose(int cargo, int count) {
    namespace words = texts::NaCangKuCellRenderer;
    const auto howMany = [=](int purpose) {
        return [=] { panel::InputNumPanel::open({.purpose = purpose, .id = cargo, .most = count}); };
    };
    const StaticNaCargoBean& row = orEmpty(StaticMgr::GetStaticNaCargoBean(cargo));
    if (row.score < 1) return howMany(InputNum_Type_NaCangKu_DeleteCargo)();
    ui::box().YesOrNo(words::askWhatToDo(row.name, row.weight, row.score),
                      howMany(InputNum_Type_NaCangKu_DeleteCargo),
                      howMany(InputNum_Type_NaCangKu_CargoToScore),
                      {.yes = words::drop(), .no = words::exchange(), .closeIsNo = false});
}

}  // namespace

void NaCangKuPanel::open() {
    if (IsShow()) return;
    hub().reqNaCargoInfo();
    hub().reqNaCangKuInfo(given().building);  // first, or the last opening's figures would show
    OnShow();
}

void NaCangKuPanel::build() {
    title_ = largeFrame("");
    fill_ = label({480, 474}, "", {.size = 24, .font = FN_HAIBAO});
    list_ = pagedList({480, 280}, 3, 7, {108, 108}, [] { return make<CargoSlotCell>(); }, widePager());
    searchField(*this, {200, 68}, 210, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
    button({820, 68}, Look::Blue, text::upgrade(),
           [this] {
               if (const auto level = WorksLvUpPanel::levelToRaise(given().building, text::atHighest()))
                   panel::NaCangKuLvUpPanel::open({.building = given().building, .level = *level});
           },
           {.scale = 0.8f});
    refreshOn({Change::ZoneCargo});
}

void NaCangKuPanel::refresh() {
    const ZoneCargoData& zone = hub().zoneCargo;
    const ZoneCargoData::Works* works = zone.worksOf(given().building);
    if (!works) return;
    title_->SetString(
        fmt("LV.%d %s", works->level, orEmpty(StaticMgr::GetStaticZoneBuildShowBean(given().building)).name));
    fill_->SetString(text::stock(zone.storedIn(given().building), zone.capacity(given().building)));
    std::vector<CargoSlot> slots;
    for (const StaticNaCargoBean* row : StaticMgr::GetNaCargoKv()->m_vec) {
        const int count = zone.getHaveNaCargoNum(row->id);
        if (row->warehouse != given().building || count < 1 || !matches(row->name, search_)) continue;
        slots.push_back({row->id, std::to_string(count), [id = row->id, count] { dispose(id, count); }});
    }
    list_->SetDataCurPage(std::move(slots), search_);
}

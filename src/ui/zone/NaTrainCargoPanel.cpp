#include "ui/zone/NaTrainCargoPanel.h"

#include <algorithm>
#include <set>

#include "foundation/Func.h"
#include "panel/InputNumPanel.h"
#include "panel/RulePanel.h"
#include "staticdata/FuncNames.h"
#include "text/NaTrainCargoPanel.h"

namespace text = texts::NaTrainCargoPanel;

namespace {

constexpr int kRules = 50;

struct NaCargoTypeCellRenderer : BoardCell<NaTrainCargoPanel::Kind> {
    void show(int, const NaTrainCargoPanel::Kind* kind) override {
        if (!kind) return barButton(*this, false);
        barButton(*this, kind->chosen, kind->choose);
        const Text look{.size = 22, .font = FN_HAIBAO, .fit = 250};
        label({0, kind->fill.empty() ? 0.f : 15.f}, kind->name, look);
        label({0, -15}, kind->fill, {.size = 18});
    }
};

}  // namespace

void NaTrainCargoPanel::open() {
    if (IsShow()) return;
    const StationData* station = hub().railway.GetCurSrcStationData();
    if (!station) return close();
    station_ = station->id();
    train_ = hub().railway.curTrain;
    OnShow();
}

void NaTrainCargoPanel::build() {
    largeFrame(text::title(), "pic/na_train_cargo_bg.png", {480, 270});
    const auto pager = [](float left, float right, float y) {
        return Pager{.previous = {left, y}, .next = {right, y}, .drawEmptyCells = true, .arrowScale = 0.5f};
    };
    const auto slot = [] { return make<CargoSlotCell>(); };
    kinds_ = pagedList(
        {215, 336}, 3, 1, {280, 88}, [] { return make<NaCargoTypeCellRenderer>(); }, pager(54, 376, 336));
    offered_ = pagedList({669, 349}, 2, 4, {105, 105}, slot, pager(434, 904, 349));
    aboard_ = pagedList({616, 141}, 1, 5, {105, 105}, slot, pager(330, 904, 141));
    picture({60, 66}, "emerald.png", {.z = 5, .fit = {30, 30}});
    buy_ = button({650, 66}, Look::Blue, text::buy(),
                  [this] {
                      if (const CGNaXkzListElement* permit = permitToBuy())
                          hub().tipBuyXkz(station_, permit->Price);
                  },
                  {.scale = 0.75f});
    button({860, 66}, Look::Yellow, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); },
           {.scale = 0.75f});
    words_ = page().node();
    refreshOn({Change::ZoneCargo, Change::Zone, Change::Train, Change::Trains, Change::Money});
}

void NaTrainCargoPanel::opened() {
    if (inZone()) return hub().reqNaZmqInfo();
    if (!StaticMgr::GetStaticNaCargoFreshBean(station_)) return;
    hub().reqNaXkzInfo(station_, false);
    hub().reqNaStationCargo(station_);
}

const TrainData* NaTrainCargoPanel::train() const {
    const TrainData* found = hub().railway.GetTrainDataByID(train_);
    const bool ready = found && !found->IsRunning() && !found->isOnIdleRuns() &&
                       found->train.SrcStationID == station_ && found->train.NaCarriageNum;
    return ready ? found : nullptr;
}

const CGNaXkzListElement* NaTrainCargoPanel::permitToBuy() const {
    const auto& permits = hub().zoneCargo.permits;
    const auto permit = permits.find(station_);
    return inZone() || permit == permits.end() || permit->second.IsBuy == 1 ? nullptr : &permit->second;
}

void NaTrainCargoPanel::refresh() {
    words_->removeAll();
    Board on(words_);
    on.label({215, 486}, inZone() ? text::zone() : orEmpty(StaticMgr::GetStation(station_)).name,
             {.size = 22, .font = FN_HAIBAO, .fit = 240});
    if (const StaticNaEventBean* event = hub().railway.getNaEvent(station_)) {
        on.line({462, 488}, text::event(event->name), 420, {.size = 18, .color = kBrown});
        on.line({462, 467}, text::eventDescription(event->description), 420, {.size = 18});
    }
    on.line({82, 66}, std::to_string(hub().info.GreenCrystal), 200, {});
    const CGNaXkzListElement* permit = permitToBuy();
    buy_->setVisible(permit);
    if (permit)
        on.line({595, 66}, text::permitPrice(permit->Price), 280, {.size = 18, .align = Align::Right});
    inZone() ? showWarehouses() : showOffer();
    if (const TrainData* loaded = train()) return showTrain(on, *loaded);
    on.label({176, 141}, text::noTrain(), {.size = 18, .box = {250, 80}});
    aboard_->SetData({});
}

void NaTrainCargoPanel::showWarehouses() {
    const ZoneCargoData& zone = hub().zoneCargo;
    std::vector<Kind> kinds;
    std::vector<CargoSlot> slots;
    if (zone.warehouses) {
        int shown = type_;
        for (const CGNaCangKuCargoInfoListElement& warehouse : *zone.warehouses) {
            const int type = StaticMgr::GetCangKuCargoType(warehouse.Bid);
            if (shown < 0) shown = type;
            kinds.push_back({orEmpty(StaticMgr::GetStaticZoneBuildShowBean(warehouse.Bid)).name,
                             fmt("%d/%d", warehouse.CurNum, warehouse.MaxNum), type == shown, [this, type] {
                                 if (type > 0) type_ = type;
                                 redraw();
                             }});
        }
        for (const auto& [cargo, count] : zone.stock) {
            const StaticNaCargoBean* row = StaticMgr::GetStaticNaCargoBean(cargo);
            if (!row || (shown > 0 && row->type != shown)) continue;
            slots.push_back(
                {row->id, std::to_string(count), [this, id = row->id, most = count] { load(id, most); }});
        }
    }
    kinds_->SetDataCurPage(std::move(kinds));
    offered_->SetDataCurPage(std::move(slots));
}

/// All of it at once: the kinds only say what there is.
void NaTrainCargoPanel::showOffer() {
    std::set<int> types;
    int first = 0;
    std::vector<CargoSlot> slots;
    if (const auto offer = hub().zoneCargo.offers.find(station_); offer != hub().zoneCargo.offers.end()) {
        for (const CGNaStationCargoListElement& cargo : offer->second.List) {
            const StaticNaCargoBean* row = StaticMgr::GetStaticNaCargoBean(cargo.Cid);
            if (!row) continue;
            if (types.empty()) first = row->type;
            types.insert(row->type);
            slots.push_back({cargo.Cid, fmt("%d/%d", cargo.Num, offer->second.Max),
                             [this, cargo] { load(cargo.Cid, cargo.Num); }});
        }
    }
    std::vector<Kind> kinds;
    for (const int type : types) kinds.push_back({Func::getNaCargoTypeStr(type), "", type == first, [] {}});
    kinds_->SetDataCurPage(std::move(kinds));
    offered_->SetDataCurPage(std::move(slots));
}

void NaTrainCargoPanel::showTrain(Board on, const TrainData& train) {
    const Railway& railway = hub().railway;
    const int traction = train.getTraction(railway), drag = train.getDragforce(railway, true);
    const auto overload = static_cast<int>(train.getChaoZhongMut(railway, traction, drag));
    const int delay = overload + Func::getNaEventRunTimeMut(railway.getNaEvent(station_));
    const std::pair<Vec2, std::string> figures[] = {
        {{50, 170}, text::kind(Func::getNaCargoTypeStr(train.type().cargoType))},
        {{50, 141}, text::load(train.getNaCargoNum(), train.getNaCargoNumMax(railway))},
        {{50, 112}, text::tractionLeft(traction - drag)},
        {{462, 232}, text::overweight(Func::getNaMutStr(overload, false))},
        {{680, 232}, text::freight(train.getCargoRunCostNum(railway))},
        {{462, 211}, text::distanceLost(Func::getNaMutStr(overload, true))},
        {{680, 211}, text::timeAdded(Func::getNaMutStr(delay, false))}};
    for (const auto& [at, words] : figures) on.line(at, words, 210, {.size = 18});

    std::vector<CargoSlot> slots;
    for (const auto& [cargo, count] : train.naCargo) {
        slots.push_back(
            {cargo, std::to_string(count), [id = cargo, most = count, from = train_] {
                 panel::InputNumPanel::open(
                     {.purpose = InputNum_Type_TrainCargoDown, .id = id, .most = most, .beside = from});
             }});
    }
    aboard_->SetDataCurPage(std::move(slots));
}

void NaTrainCargoPanel::load(int cargo, int count) {
    const TrainData* loaded = train();
    if (!loaded || count < 1) return;
    if (!inZone() && (permitToBuy() || !hub().zoneCargo.permits.contains(station_)))
        return hub().reqNaXkzInfo(station_, true);
    // A full train still offers one: the server says why not.
    const int room = std::max(loaded->getNaCargoNumMax(hub().railway) - loaded->getNaCargoNum(), 1);
    panel::InputNumPanel::open({.purpose = InputNum_Type_StationCargoUp,
                                .id = cargo,
                                .most = std::min(room, count),
                                .beside = train_});
}

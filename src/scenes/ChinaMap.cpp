#include "scenes/ChinaMap.h"

#include <algorithm>

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "foundation/media/SoundFactory.h"
#include "panel/OpenStationPanel.h"
#include "player/Panels.h"
#include "scenes/HintMarker.h"
#include "scenes/RoutePlan.h"
#include "text/ChinaMap.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

namespace text = texts::ChinaMap;

namespace {

constexpr float kFineFrom = 0.5f;     // the scale from which on the picture is shown in full detail
constexpr float kTapReach = 18;       // a finger that went further moves the map
constexpr float kTrainsEvery = 0.5f;  // seconds
constexpr float kLeastBoss = 0.85f;   // his scale on the screen
constexpr int kFirstStation = 47;     // where a map without a player looks

/// The map knows which city a tap means.
class CityMenu : public MyMenu {
 public:
    CityMenu(const std::vector<MenuItem*>& cities, std::function<MenuItem*(Vec2)> cityAt)
        : MyMenu(cities), cityAt_(std::move(cityAt)) {}
    MenuItem* itemAt(const Touch& touch) override { return cityAt_(touch.location); }

 private:
    std::function<MenuItem*(Vec2)> cityAt_;
};

/// The boss quest that is in progress, or null.
const CGMissionListElement* bossQuest(const GamePlayer& hub) {
    for (const CGMissionListElement* quest : hub.GetNormalQuestVec()) {
        const StaticQuestBean* row = StaticMgr::GetQuest(quest->MissionTypeID);
        if (quest->State == QuestState_Processing && row && row->goal == QuestSubType_Boss) return quest;
    }
    return nullptr;
}

/// Whatever is drawn of it.
void addSeen(const Node* node, float worth, std::vector<MapHint::Taken>& taken) {
    if (!node || !node->isVisible()) return;
    if (node->describe().kind != std::string_view("node"))
        return taken.push_back({node->toWorld().around(node->size()), worth});
    for (const auto& child : node->children()) addSeen(child, worth, taken);
}

/// A province that was only challenged isn't.
bool isOpen(int province) {
    const auto known = hub().railway.provinces.find(province);
    return hub().info.AllStationOpen || (known != hub().railway.provinces.end() && known->second);
}

}  // namespace

ChinaMap::ChinaMap() {
    setTouchMode(TouchMode::Many);
    add(root_ = make<Layer>(), 100);
    background_ = layer(10, true);
    Layer* lines = layer(20, false);
    planLayer_ = layer(30, true);
    stationLayer_ = layer(40, true);
    Layer* above = layer(50, false);
    background_->add(picture_ = make<ChinaMapBg>(), 10);
    plan_ = std::make_unique<PlannedRoute>(planLayer_, above);
    trains_ = std::make_unique<MapTrains>(lines, above);
    addBorder();
    DrawStation();
    for (const StaticProvinceNearBean* row : StaticMgr::GetProvinceNearVec()->m_vec) {
        auto* boss = make<Boss>(*row);
        boss->setPosition(static_cast<float>(row->x), MapGeometry::kPicture.h - static_cast<float>(row->y));
        boss->setVisible(false);
        stationLayer_->add(boss, 110);
        bosses_[boss->province()] = boss;
    }
    FocusToStation(kFirstStation);
}

Layer* ChinaMap::layer(int z, bool scaled) {
    auto* layer = make<Layer>();
    if (scaled) {  // about the picture's top-left corner
        layer->setSize(MapGeometry::kPicture);
        layer->setAnchor({0, 1});
    }
    root_->add(layer, z);
    return layer;
}

/// One quarter of the frame around the screen, four times mirrored.
void ChinaMap::addBorder() {
    for (const Vec2 mirrored : {Vec2{0, 0}, Vec2{0, 180}, Vec2{180, 0}, Vec2{180, 180}}) {
        auto* quarter = make<Node>();
        const auto fill = [quarter](const char* name, Rect box) {
            // Without its outermost pixels: they fade into what lies beside them in the atlas.
            const Frame* whole = frames::get(name);
            auto* inner = make<Frame>();
            inner->texture = whole->texture;
            inner->pixels = {whole->pixels.x + 1, whole->pixels.y + 1, whole->pixels.w - 2,
                             whole->pixels.h - 2};
            inner->size = inner->pixels.size();
            auto* sprite = make<Sprite>(inner);
            sprite->setAnchor({0, 0});
            sprite->setPosition(box.x, box.y);
            sprite->setScale(box.w / inner->size.w, box.h / inner->size.h);
            quarter->add(sprite);
        };
        const Size corner = frames::get("zj_1.png")->size, side = frames::get("cemian_1.png")->size,
                   top = frames::get("top_1.png")->size;
        fill("zj_1.png", {0, SCR_H2 - corner.h, corner.w, corner.h});
        fill("cemian_1.png", {0, 0, side.w, SCR_H2 - corner.h});
        fill("top_1.png", {corner.w, SCR_H2 - top.h, SCR_W2 - corner.w, top.h});
        quarter->setSkew(mirrored);
        quarter->setPosition(mirrored.y > 0 ? SCR_W : 0, SCR_H2);
        add(quarter, 200);
    }
}

void ChinaMap::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
    director::onZoom = weakly(this, [this](float steps) {
        if (isShown() && mayMove()) OnZoom(map_.scale + steps * MapGeometry::kStep / 2);
    });
}

// ---- What is in view

void ChinaMap::OnZoom(float scale) {
    map_.zoom(scale);
    place();
    untilTrains_ = 0;
}

void ChinaMap::FocusTo(Vec2 point) {
    map_.focus(point);
    place();
}

void ChinaMap::FocusToStation(int id) {
    const Station* station = GetStationByID(id);
    if (!station) return;
    FocusTo(station->place());
    // A newcomer sees both ends of his trip.
    const Station* end = hasHub() ? GetStationByID(hub().newbie().CSGTargetStation()) : nullptr;
    if (end && end->isOnScreen()) FocusTo((station->place() + end->place()) * 0.5f);
}

void ChinaMap::FocusToBoss(int province) {
    if (const auto boss = bosses_.find(province); boss != bosses_.end())
        FocusTo({boss->second->position().x, MapGeometry::kPicture.h - boss->second->position().y});
}

void ChinaMap::InitFocus() {
    if (!hasHub()) return;
    const Railway& railway = hub().railway;
    // The trains may come later than the stations.
    const Focus best = railway.stations().empty() ? Nowhere : railway.trains().empty() ? OnStation : OnTrain;
    if (best <= focused_) return;
    focused_ = best;
    const int welcome = hub().newbie().CSGFirstEnterGame();  // where a newcomer's sign stands
    FocusToStation(isId(welcome)              ? welcome
                   : railway.trains().empty() ? railway.stations().ids()[0]
                                              : int((*railway.trains().begin()).train.SrcStationID));
}

void ChinaMap::place() {
    root_->setPosition(map_.root());
    if (stationLayer_->scale() != map_.scale) {
        for (Layer* layer : {background_, planLayer_, stationLayer_}) layer->setScale(map_.scale);
        for (const auto& [province, boss] : bosses_) boss->setScale(std::max(1.f, kLeastBoss / map_.scale));
        arrange();
    }
    if (!isVisible()) return;
    picture_->show(map_.view(), map_.scale >= kFineFrom);
    CheckShowAllStation();
}

// ---- Stations

void ChinaMap::DrawStation() {
    std::vector<MenuItem*> buttons;
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec) {
        auto* station = make<Station>(*row, [this, id = row->id] { onStation(id); });
        stationLayer_->add(station, 100);
        stations_[station->id()] = station;
        buttons.push_back(station->GetMyBtn());
    }
    stationMenu_ = make<CityMenu>(buttons, [this](Vec2 at) { return cityAt(at); });
    stationMenu_->setTouchMode(TouchMode::None);  // the map hands it the touches that don't move it
    stationLayer_->add(stationMenu_, 10);
}

Station* ChinaMap::GetStationByID(int id) const {
    const auto found = stations_.find(id);
    return found == stations_.end() ? nullptr : found->second;
}

MenuItem* ChinaMap::cityAt(Vec2 at) const {
    for (const MapHint* hint : hints_)  // names may lie under words
        if (hint->takesTap(at)) return hint->city->GetMyBtn();
    const Station* ringed = hasHub() && !hub().guidePassed() ? GetStationByID(hub().guide.city()) : nullptr;
    if (ringed) return ringed->GetMyBtn();  // others stand in the first guide's ring, too
    MenuItem* best = nullptr;
    float nearest = 0;
    for (const auto& [id, city] : stations_) {
        MenuItem* button = city->GetMyBtn();
        const bool counts = city->state().open || !isPlanning();
        if (!counts || !button->isVisible() || !button->hit(at)) continue;
        const float distance = button->box().centre().distance(stationMenu_->worldToLocal(at));
        if (best && distance >= nearest) continue;
        best = button;
        nearest = distance;
    }
    return best;
}

void ChinaMap::onStation(int id) {
    SoundFactory::OnBtnClick();
    if (!hasHub()) return;
    const Station* city = GetStationByID(id);
    if (city->isHinted() && !city->isOnScreen()) return FocusToStation(id);  // the words only point there
    if (hub().railway.GetStationDataByID(id)) {
        if (isPlanning()) SetTargetStation(id);
        hub().ClickStation(id);
        hub().TryDoGuide(GuideOp_ClickCity);
    } else if (usetage_ == CHINA_MAP_USETAGE_NORMAL) {
        panel::OpenStationPanel::open({.station = id});
    }
}

void ChinaMap::arrange() {
    std::vector<Station*> shown;
    for (const auto& [id, station] : stations_)
        if (station->GetShowProvinceCity()) shown.push_back(station);
    std::ranges::stable_sort(shown, std::greater{},
                             [](const Station* station) { return station->importance(); });
    std::vector<CityLabel> labels;
    for (const Station* station : shown) labels.push_back(station->label());
    arrangeCities(labels, map_.scale);
    for (size_t i = 0; i < shown.size(); ++i) shown[i]->SetToScale(labels[i], map_.scale);
}

void ChinaMap::CheckShowAllStation() {
    const float reach = 120 * std::max(1.f, map_.scale);  // of names and arrows
    const Rect near{-reach, -reach, map_.screen.w + 2 * reach, map_.screen.h + 2 * reach};
    for (const auto& [id, station] : stations_)
        station->SetInView(near.contains(map_.corner + station->place() * map_.scale), map_.scale);
}

void ChinaMap::UpdateStationState() {
    if (!hasHub()) return;
    const Railway& railway = hub().railway;
    const auto train = planned();
    for (const auto& [id, station] : stations_) {
        Station::State state;
        if (const StationData* own = railway.GetStationDataByID(id)) {
            state = {true,
                     !train || train->route.empty() || isInRange(railway, *train, train->route.back(), id),
                     static_cast<int>(own->trains.size()),
                     railway.GetCurTransitGoodsNum(id),
                     own->GetMaxTransit(),
                     upgradeEnd(railway, id)};
        }
        station->show(state);
        const StaticStationBean* row = StaticMgr::GetStation(id);
        station->SetShowProvinceCity(state.open || (row && isOpen(row->province)));
        station->ShowArrow(Station::NoArrow);
    }
    if (train)
        for (const int goods : railway.GetVecLoadGoods(train->id()))
            if (Station* end = GetStationByID(railway.goods().find(goods)->goods.EndStationID))
                end->ShowArrow(Station::Destination);
    arrange();
    CheckShowAllStation();
}

void ChinaMap::ShowStationHead(int playerId, int stationId, const std::string& name) {
    if (Station* station = GetStationByID(stationId)) station->ShowHead(playerId, name);
}

void ChinaMap::SignAllianceStation(int id) {
    if (Station* station = GetStationByID(id)) station->SignAlliance();
}

// ---- Planning

std::optional<TrainData> ChinaMap::planned() const {
    const TrainData* train = hasHub() ? hub().railway.GetTrainDataByID(plannedTrain_) : nullptr;
    return train ? std::optional(*train) : std::nullopt;
}

void ChinaMap::SetUsetage(int usetage, int trainId) {
    usetage_ = usetage;
    plannedTrain_ = isPlanning() ? trainId : InvalidID;
    untilTrains_ = 0;
    if (auto train = planned()) {
        beginRoute(*train);
        routeChanged(*train);
        FocusToStation(train->route.back());
    } else {
        plan_->clear();
        UpdateStationState();
    }
}

void ChinaMap::routeChanged(const TrainData& draft) {
    hub().planRoute(plannedTrain_, draft.route);
    plan_->show(hub().railway, draft);
    UpdateStationState();
}

void ChinaMap::SetTargetStation(int id) {
    auto train = planned();
    switch (train ? addStop(hub().railway, *train, id) : StopAnswer::Ignored) {
        case StopAnswer::Ignored:
            return;
        case StopAnswer::Upgrading:
            return ui::tell(text::stationUpgrading());
        case StopAnswer::TooFar:
            return ui::tell(text::tooFar());
        case StopAnswer::Added:
            break;
    }
    routeChanged(*train);
    FocusToStation(id);
}

void ChinaMap::RollBack() {
    auto train = planned();
    if (!train || !removeLastStop(*train)) return;
    routeChanged(*train);
    FocusToStation(train->route.back());
}

void ChinaMap::ClearWayPoint() {
    if (auto train = planned()) {
        beginRoute(*train);
        routeChanged(*train);
    }
}

bool ChinaMap::IsUpgrading(int id) const {
    if (!GetStationByID(id)) ui::tell(text::notFound());
    else if (hasHub() && upgradeEnd(hub().railway, id)) hub().ShowError(Error::station_upgrading);
    else return false;
    return true;
}

// ---- Following the player

void ChinaMap::update(float seconds) {
    if (!isVisible()) return picture_->dropUnseen();
    if (!hasHub()) return;
    const HubWatch::News news = watch_.take();
    if (news.all()) {  // a new login, or the real game after the guide
        welcome_ = true;
        focused_ = Nowhere;
    }
    if (news.any({Change::Player, Change::Trains, Change::Train, Change::Stations, Change::Station,
                  Change::Goods, Change::Provinces})) {
        UpdateStationState();
        InitFocus();
    }
    if (news.any({Change::Player, Change::Missions, Change::Provinces})) updateBosses();
    if (news.any({Change::Alliance}))
        for (const auto& winner : hub().alliance.stationWinners)
            ShowStationHead(winner.LeaderID, winner.StationID, winner.RaName);
    if (news.count()) updateHints();

    untilTrains_ -= seconds;
    if (untilTrains_ <= 0 || news.any({Change::Trains, Change::Train})) {
        untilTrains_ = kTrainsEvery;
        trains_->draw(hub().railway, map_, usetage_ == CHINA_MAP_USETAGE_NORMAL);
    }
    plan_->update(seconds, map_);
    placeHints();
}

void ChinaMap::updateBosses() {
    const CGMissionListElement* quest = bossQuest(hub());
    const StaticQuestBean* goal = quest ? StaticMgr::GetQuest(quest->MissionTypeID) : nullptr;
    const int waiting = hub().waitOpenProvince;
    const std::vector<int> near = goal && !waiting ? hub().getVecNearProvince() : std::vector<int>{waiting};
    for (const auto& [province, boss] : bosses_) {
        boss->setVisible(!isOpen(province) && std::ranges::find(near, province) != near.end());
        boss->showChallenge(province != waiting);
        boss->SetProgress(
            province == waiting && goal ? BigNum::toGameStr(quest->Progress) + "/" + goal->amount : "");
    }
}

std::vector<int> ChinaMap::bossesShown() const {
    std::vector<int> shown;
    for (const auto& [province, boss] : bosses_)
        if (boss->isVisible()) shown.push_back(province);
    return shown;
}

void ChinaMap::updateHints() {
    const NewbieGuide newbie = hub().newbie();
    std::vector<std::pair<NewbieGuide::Text, Station*>> due;
    const auto put = [&](NewbieGuide::Text text, int id) {
        Station* city = GetStationByID(id);
        if (city && city->GetShowProvinceCity()) due.emplace_back(text, city);
    };
    if (welcome_ && !isPlanning() && hub().guidePassed())
        put(NewbieGuide::FirstStation, newbie.CSGFirstEnterGame());
    put(NewbieGuide::Target, newbie.CSGTargetStation());
    const auto distance = [this](int a, int b) {
        const Station *from = GetStationByID(a), *to = GetStationByID(b);
        return from && to && to->GetShowProvinceCity() ? double(from->place().distance(to->place())) : 1e9;
    };
    std::vector<int> offers;
    for (double farther = 1; offers.empty() && farther < 4; farther *= 1.1)  // some homes have nothing near
        offers = newbie.CSGBuyStation([&](int a, int b) { return distance(a, b) / farther; });
    for (const int id : offers) put(NewbieGuide::StationOffer, id);
    if (std::ranges::equal(due, hints_, {}, {}, [](auto* hint) { return std::pair(hint->text, hint->city); }))
        return;  // they stay where they are

    for (MapHint* old : std::exchange(hints_, {})) {
        old->city->SetHint(Station::NoHint);
        old->removeFromParent();
    }
    for (const auto& [text, city] : due) {
        city->SetHint(text == NewbieGuide::StationOffer ? Station::Words : Station::Ring);
        add(hints_.emplace_back(make<MapHint>(text, city)), 210);  // above everything
    }
    arrange();
    CheckShowAllStation();
}

void ChinaMap::placeHints() {
    constexpr float kDisplay = 10000, kMeant = 1000, kOther = 100;  // what it is worth to leave them free
    if (hints_.empty()) return;
    std::vector<MapHint::Taken> taken;
    for (const auto& [id, city] : stations_)
        for (const Node* part : {static_cast<Node*>(city), static_cast<Node*>(city->GetMyBtn())})
            addSeen(part, city->state().open || city->isHinted() ? kMeant : kOther, taken);
    addSeen(trains_->icons(), kOther, taken);
    addSeen(display_.get(), kDisplay, taken);
    for (MapHint* hint : hints_) {
        const bool first = hint == *std::ranges::find(hints_, hint->text, &MapHint::text);
        const bool shown = first || hint->city->isOnScreen();  // from afar, one offer is enough
        if (shown != hint->isVisible()) hint->setVisible(shown);
        if (shown) hint->standBy(hint->city->localToWorld({}), taken);
    }
}

// ---- Touches

bool ChinaMap::isCovered() const {
    const Vec2 middle{SCR_W2, SCR_H2};
    return !isShown() || MyMaskLayer::IsMasked(this, &middle);
}

bool ChinaMap::mayMove() const { return hasHub() && hub().guidePassed() && !isCovered(); }

void ChinaMap::touchesBegan(const Touches& touches) {
    for (const Touch& touch : touches) touches_[touch.id] = touch;
    if (touches_.size() != 1) return;
    const Touch& touch = touches[0];
    taps_ = panning_ = mayMove();
    stationMenu_->touchBegan(touch);
}

void ChinaMap::touchesMoved(const Touches& touches) {
    for (const Touch& touch : touches)
        if (const auto known = touches_.find(touch.id); known != touches_.end()) known->second = touch;
    if (touches_.size() == 1) {
        const Touch& touch = touches[0];
        if (!panning_) return stationMenu_->touchMoved(touch);
        map_.pan(touch.location - touch.previous);
        place();
        if (touch.location.distance(touch.start) > kTapReach) letGo();
    } else if (touches_.size() == 2 && mayMove()) {
        const float distance = touches_.begin()->second.location.distance(touches_.rbegin()->second.location);
        if (pinch_ > 0) OnZoom(distance / pinch_ * map_.scale);
        if (touches[0].location.distance(touches[0].start) > kTapReach)  // else it may be a tap
            for (const auto& [id, touch] : touches_) director::zoomedWith(id);
        pinch_ = distance;
        letGo();
    }
}

void ChinaMap::touchesEnded(const Touches& touches) {
    pinch_ = -1;
    const bool last = touches_.size() == 1;
    for (const Touch& touch : touches) touches_.erase(touch.id);
    if (!last) return;
    panning_ = false;
    if (isCovered()) letGo();  // by what has opened since
    // A city behind a boss comes first.
    const bool tapsLand = taps_ && !stationMenu_->selectedItem() && !isPlanning();
    stationMenu_->touchEnded(touches[0]);
    if (!tapsLand) return;
    for (const auto& [province, boss] : bosses_)
        if (boss->takesTap(touches[0].location)) return boss->onChallengeBossClicked();
}

/// The touch is no tap.
void ChinaMap::letGo() {
    taps_ = false;
    stationMenu_->UnSelect();
}

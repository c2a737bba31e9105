#include "data/TrainGuide.h"

#include <algorithm>
#include <set>
#include <utility>

#include "net/Messages.h"
#include "staticdata/FuncFormulas.h"

namespace {

constexpr int kFirstStep = 1;
// What a newcomer begins with: types of trains, the station of the province where each stands, and types of
// goods
constexpr struct {
    int type, station;
} kTrains[] = {{5, 1}, {10, 0}, {10, 2}, {1, 0}};
constexpr int kGoods[] = {3, 17};
constexpr int kPower = 240, kMaxFreeTrainLevel = 3;

}  // namespace

void TrainGuide::Init(const CGGuideNotice& notice) {
    for (const CGGuideListElement& element : notice.GuideList) {
        const StaticGuideBean* step = StaticMgr::GetGuide(element.GuideID);
        if (step && step->type != GuideType_Force) steps_[step->type][element.GuideID] = step;
    }
}

bool TrainGuide::InitForceGuide() {
    if (province_) return true;
    const std::vector<int>& stations = railway_.stations().ids();
    province_ = stations.size() < 3 ? nullptr : Func::GetStartProvince(stations[0], stations[1], stations[2]);
    const StaticGuideBean* first = StaticMgr::GetGuide(kFirstStep);
    if (!province_ || !first) return false;

    CGItemListRes list{.PacketType = BagType_Train};
    for (const auto& [type, station] : kTrains) {
        list.ItemList.push_back({BagType_Train, static_cast<int>(list.ItemList.size()), NeverExpiredDt, 1});
        list.ItmeListTrain.push_back({.TrainTypeID = type,
                                      .CaptainID = NetInvalidID,
                                      .SrcStationID = province_->stations[station],
                                      .TrainPower = kPower,
                                      .InService = TRAIN_IN_SERVICE,
                                      .RangeLevel = 1,
                                      .SpeedLevel = 1,
                                      .WeightLevel = 1,
                                      .PowerLevel = 1});
    }
    railway_.SetTrainListData(list);
    for (int i = 0; i < 2; ++i) {
        const int from = province_->stations[i], to = province_->stations[1 - i];
        railway_.SetGoodsDataList(from, {.RefreshStatus = 1, .GoodsList = {{i, kGoods[i], from, to}}});
    }
    ShowGuide(first);
    return true;
}

void TrainGuide::skipForceGuide() {
    std::set<int> seen;  // the table may lead in a circle
    const StaticGuideBean* last = StaticMgr::GetGuide(kFirstStep);
    while (last && last->next && seen.insert(last->id).second) last = StaticMgr::GetGuide(last->next);
    host_.leaveForceGuide(last ? last->id : kFirstStep);
}

int TrainGuide::city() const {
    const int id = province_ && current_ ? current_->id : 0;
    return id == 3 || id == 14 ? province_->stations[0] : id == 6 ? province_->stations[1] : InvalidID;
}

void TrainGuide::ShowGuide(const StaticGuideBean* step) {
    current_ = step;
    shown_ = true;
    if (!aside_) host_.showGuide(*step, city());  // or it waits behind that one
}

void TrainGuide::ShowStep(int id) {
    aside_ = StaticMgr::GetGuide(id);
    if (aside_) host_.showGuide(*aside_, InvalidID);
}

void TrainGuide::check(int type, int value) {
    const auto& steps = steps_[type];
    const auto due = std::ranges::find(steps, value, [](const auto& entry) { return entry.second->trigger; });
    const bool isNew = due != steps.end() && !(shown_ && due->second == current_) &&
                       !std::ranges::count(waiting_, due->second);
    if (isNew) waiting_.push_back(due->second);
    showWaiting();
}

void TrainGuide::showWaiting() {
    if (mustStay() || waiting_.empty()) return;
    ShowGuide(waiting_.front());
    waiting_.pop_front();
}

/// What is shown comes only once, and so must not be replaced.
bool TrainGuide::mustStay() const { return shown_ && current_->type != GuideType_FreeTrain; }

void TrainGuide::CheckGuide_LevelUp(int oldLevel, int level) {
    for (const auto& [id, step] : steps_[GuideType_Level])
        if (step->trigger > oldLevel && step->trigger < level) CheckGuide_LevelUp(step->trigger);
    CheckGuide_LevelUp(level);
}

void TrainGuide::forgetQuest(int quest) {
    std::erase_if(waiting_, [&](const StaticGuideBean* step) {
        return step->type == GuideType_GetQuest && step->trigger == quest;
    });
    if (shown_ && current_->type == GuideType_GetQuest && current_->trigger == quest) endStep();
}

void TrainGuide::CheckGuide_FreeTrain(int level, bool guidePassed) {
    const auto& steps = steps_[GuideType_FreeTrain];
    if (level > kMaxFreeTrainLevel || !guidePassed || steps.empty() || mustStay()) return;
    for (const TrainData& train : railway_.trains())
        if (!train.IsRunning()) return ShowGuide(steps.begin()->second);
}

void TrainGuide::TryDoGuide(int op) {
    if (op == GuideOp_ButtonNext && std::exchange(aside_, nullptr)) return host_.hideGuide();
    if (current_ && (op == current_->operations[0] || op == current_->operations[1])) endStep();
}

void TrainGuide::endStep() {
    shown_ = false;
    host_.hideGuide();
    const int id = current_->id, type = current_->type;
    const StaticGuideBean* next = current_->next ? StaticMgr::GetGuide(current_->next) : nullptr;
    if (type == GuideType_Force && !next) {
        current_ = nullptr;
        return host_.leaveForceGuide(id);
    }
    host_.ReqSynGuide(id);
    if (type == GuideType_Force) ShowGuide(next);
    else if (type != GuideType_FreeTrain) steps_[type].erase(id);
    showWaiting();
}

template <class M>
void TrainGuide::answer(M reply) {
    host_.answer({M::kId, M::kName, &reply});
}

bool TrainGuide::VirtualNetMessage(int id, const void* record) {
    switch (id) {
        case CGStartTrainsReq::kId:
            TryDoGuide(GuideOp_MapDepartButton);
            answer(CGStartTrainsRes{.TrainID = static_cast<const CGStartTrainsReq*>(record)->TrainID});
            return true;
        case CGDirectArrivalReq::kId: {
            const int id = static_cast<const CGDirectArrivalReq*>(record)->TrainID;
            if (const TrainData* train = railway_.GetTrainDataByID(id))
                railway_.OnTrainArrival(
                    {.StationIndex = static_cast<int>(train->route.size()), .TrainID = id});
            answer(CGDirectArrivalRes{});
            return true;
        }
        case CGGoodsListReq::kId:
            answer(CGGoodsListRes{});
            return true;
        default:
            return false;
    }
}

#include "data/AchieveData.h"

#include <algorithm>

#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {

constexpr int kLvUpToken = 21;  // the effect whose key is a range of levels: lowest * 1000 + highest
int64_t keyOf(int effect, int type) { return int64_t{type} * 1000 + effect; }

}  // namespace

int64_t AchieveData::getEffValue(int effect, int type) const {
    const auto found = effects_.find(keyOf(effect, type));
    return found == effects_.end() ? 0 : found->second.Value;
}

int64_t AchieveData::getPersionSit(int type, int passengerCode, int cargoCode) const {
    return Func::GetPersionSitShare(getSit(type), passengerCode, cargoCode);
}

int64_t AchieveData::getCargoSit(int type, int passengerCode, int cargoCode) const {
    return Func::GetCargoSitShare(getSit(type), passengerCode, cargoCode);
}

int AchieveData::sum(int effect, int type, int group) const {
    return static_cast<int>(getEffValue(effect, type) + getEffValue(effect + 3, group) + getEffValue(effect + 3, 0));
}

int AchieveData::getTrainLvUpToken(int level, int cost, bool raw) const {
    int key = 0;
    int64_t percent = 0;
    for (const StaticAchieveBean* row : StaticMgr::GetAchieveKv()->m_vec) {
        for (int column = 4; column <= 19; column += 3) {
            const int levels = row->i(column + 1);
            if (row->i(column) != kLvUpToken || level < levels / 1000 || level > levels % 1000) continue;
            if (key && levels > key) continue;
            key = levels;
            percent = row->i(column + 2);
        }
    }
    if (raw || !key) return static_cast<int>(percent);
    const int64_t steps = getEffValue(kLvUpToken, key);
    if (steps < 1) return 0;
    return static_cast<int>(std::max(std::min<int64_t>(percent * steps, 100) * cost / 100, steps));
}

void AchieveData::onMsgAchieveEffNotice(const CGAchieveEffNotice& notice) {
    for (const CGAchieveEffListElement& effect : notice.List) effects_[keyOf(effect.EffId, effect.Type)] = effect;
}

void AchieveData::onMsgAchieveInfoRes(const CGAchieveInfoRes& reply) {
    achievements_.emplace();
    for (const CGAchieveListElement& element : reply.List) (*achievements_)[element.TrainTypeId] = element;
}

CGAchieveListElement* AchieveData::achievement(int trainType) {
    if (!achievements_) return nullptr;
    return &achievements_->try_emplace(trainType, CGAchieveListElement{.TrainTypeId = trainType}).first->second;
}

bool AchieveData::OnMsgAchieveLvUpRes(const CGAchieveLvUpReq& request) {
    CGAchieveListElement* element = achievement(request.TrainTypeId);
    if (element) ++element->Lv;
    return element;
}

bool AchieveData::OnMsgAchieveAttentionRes(const CGAchieveAttentionReq& request) {
    CGAchieveListElement* element = achievement(request.TrainTypeId);
    if (element) element->IsAttention = element->IsAttention != 1;
    return element;
}

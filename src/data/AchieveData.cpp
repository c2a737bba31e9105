#include "data/AchieveData.h"

#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {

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
    return static_cast<int>(getEffValue(effect, type) + getEffValue(effect + 3, group) +
                            getEffValue(effect + 3, 0));
}

int AchieveData::getTrainLvUpToken(int level, int cost, bool raw) const {
    const Func::LvUpBand band = Func::GetLvUpBand(level);
    return raw ? band.percent : Func::GetLvUpReduction(band, getEffValue(Func::kLvUpToken, band.key), cost);
}

void AchieveData::onMsgAchieveEffNotice(const CGAchieveEffNotice& notice) {
    for (const CGAchieveEffListElement& effect : notice.List)
        effects_[keyOf(effect.EffId, effect.Type)] = effect;
}

void AchieveData::onMsgAchieveInfoRes(const CGAchieveInfoRes& reply) {
    achievements_.emplace();
    for (const CGAchieveListElement& element : reply.List) (*achievements_)[element.TrainTypeId] = element;
}

CGAchieveListElement* AchieveData::achievement(int trainType) {
    if (!achievements_) return nullptr;
    return &achievements_->try_emplace(trainType, CGAchieveListElement{.TrainTypeId = trainType})
                .first->second;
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

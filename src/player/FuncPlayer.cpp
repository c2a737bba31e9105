#include "player/FuncPlayer.h"

#include <algorithm>

#include "text/GamePlayer.h"

int64_t Func::tokensToUseLater(int type, int64_t trains) {
    constexpr bool kHalfPrice = false;  // its days may be over by then
    return GetTrainUseToken(type, trains, kHalfPrice);
}

std::string Func::noPlaceNote(int type, int trains) {
    const bool allFit = hub().railway.trains().size() + trains <= hub().info.TrainMaxNum;
    return allFit ? "" : "\n" + texts::GamePlayer::noPlace(tokensToUseLater(type, 1));
}

std::string Func::noPlaceNoteOfAward(int group) {
    const auto& awards = orEmpty(StaticMgr::GetAwardVecByGroupId(group)).m_vec;
    const auto train = std::ranges::find(awards, BagType_Train, &StaticAwardBean::itemType);
    return train == awards.end() ? "" : noPlaceNote((*train)->item);
}

CGTrainChaoZaiListElement Func::overloadOf(int train) {
    const auto& all = hub().railway.chaoZai;
    return all.contains(train) ? overloadNow(all.at(train), static_cast<double>(hub().GetSvrTm()))
                               : CGTrainChaoZaiListElement{};
}

int Func::mostOverload(const TrainData& train) {
    return TRAIN_CHAOZAI_MAX_LEVEL_TRAIN + achieve().getChaoZai(train.type().kind, train.type().country);
}

std::vector<Func::OverloadRise> Func::overloadRises(const TrainData& train, int levels, const BigNum& gold) {
    const int seats =
        getPersionSit(train.GetStb()) + getCargoSit(train.GetStb()) + achieve().getSit(train.type().kind);
    const int most = mostOverload(train);
    return planOverload(overloadOf(train.id()), seats, most, levels ? levels : most, gold);
}

std::vector<int> Func::trainsToOverload() {
    std::vector<int> ids;
    for (const auto& [id, overload] : hub().railway.chaoZai) {
        const TrainData* train = hub().railway.GetTrainDataByID(id);
        if (train && train->train.GroupNum >= TRAIN_GROUP_NUM_MAX && overload.AutoMax &&
            (overload.Auto1 || overload.Auto2 || overload.Auto3 || overload.Auto4))
            ids.push_back(id);
    }
    return ids;
}

BigNum Func::goldToOverloadAll() {
    BigNum left = hub().info.Gold;
    for (const int id : trainsToOverload())
        for (const OverloadRise& rise : overloadRises(*hub().railway.GetTrainDataByID(id), 0, left))
            left -= rise.gold;
    return hub().info.Gold - left;
}

// Achievements of train types: what a strong train of the type has proved helps all of its kind.
#include <algorithm>

#include "server/Depot.h"
#include "server/Rules.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kSteps = 6;

CGAchieveListElement& achievementOf(Player& player, int trainType) {
    auto& all = player.my<PlayerAchievements>().List;
    const auto found = std::ranges::find(all, trainType, &CGAchieveListElement::TrainTypeId);
    return found == all.end() ? all.emplace_back(CGAchieveListElement{.TrainTypeId = trainType}) : *found;
}

const StaticAchieveBean* rowOf(int trainType) {
    const auto& rows = StaticMgr::GetAchieveKv()->m_map;
    const auto row = rows.find(trainType);
    return row == rows.end() ? nullptr : row->second;
}

/// Each step adds its value to what was achieved before.
CGAchieveEffListElement& addEffect(Player& player, int effect, int type, int value) {
    auto& all = player.my<PlayerAchievements>().Effects.List;
    auto found = std::ranges::find_if(all, [&](const CGAchieveEffListElement& known) {
        return known.EffId == effect && known.Type == type;
    });
    if (found == all.end()) found = all.insert(found, CGAchieveEffListElement{.EffId = effect, .Type = type});
    found->Value += value;
    return *found;
}

void levelUp(Player& player, const CGAchieveLvUpReq& request, CGAchieveLvUpRes& reply) {
    const StaticAchieveBean* row = rowOf(request.TrainTypeId);
    reply.Res = Error::gone;
    if (!row) return;
    const int step = achievementLevel(player, request.TrainTypeId) + 1;
    const StaticAchieveCostBean* need = StaticMgr::GetAchieveCostBean(step, row->costGrade);
    reply.Res = Error::done_already;
    if (step > kSteps || !need) return;
    const bool proved =
        std::ranges::any_of(player.my<PlayerTrains>().List, [&](const CGAddItemTrainNotice& train) {
            const CGItemListElementTrain& t = train.ItmeTrain;
            return t.TrainTypeID == request.TrainTypeId && t.GroupNum >= need->groups &&
                   t.CarriageNum >= need->carriages && t.JinHuaLv >= need->evolution;
        });
    reply.Res = !proved                                                   ? Error::conditions
                : materials(player, request.TrainTypeId) < need->material ? Error::material
                                                                          : 0;
    if (reply.Res) return;
    addMaterial(player, request.TrainTypeId, -need->material);
    achievementOf(player, request.TrainTypeId).Lv = step;
    const StaticAchieveStep& gain = row->steps[step - 1];
    const bool isCounted = gain.effect == Func::kLvUpToken;  // the price takes off the percentage each time
    const CGAchieveEffListElement& effect =
        addEffect(player, gain.effect, gain.subject, isCounted ? 1 : gain.value);
    player.push(CGAchieveEffNotice{.List = {effect}});
    reply.EffId = effect.EffId, reply.Type = effect.Type, reply.Value = effect.Value;
}
}  // namespace

void addAchievementsRules(Rules& rules) {
    rules.on<CGAchieveInfoReq>([](Player& player, const CGAchieveInfoReq&, CGAchieveInfoRes& reply) {
        reply.List = player.my<PlayerAchievements>().List;
    });
    rules.on<CGAchieveLvUpReq>(levelUp);
    rules.on<CGAchieveAttentionReq>([](Player& player, const CGAchieveAttentionReq& request) {
        if (!rowOf(request.TrainTypeId)) return Error::gone;
        int& followed = achievementOf(player, request.TrainTypeId).IsAttention;
        followed = !followed;
        return 0;
    });
    rules.on<CGAchieveGetLvReq>(
        [](Player& player, const CGAchieveGetLvReq& request, CGAchieveGetLvRes& reply) {
            reply.Lv = achievementLevel(player, request.TrainTypeId);
        });
}

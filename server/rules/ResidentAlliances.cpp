// The alliances that the residents have founded, and the prepared starts in them: member, manager, leader.
#include <algorithm>

#include "server/Alliances.h"

namespace {
constexpr struct {
    const char *name, *desc, *ann;
    int members, most;
    bool closed = false;
} kAlliances[] = {
    {"钢铁长龙", "十节车厢，一条心。", "人已坐满，本期目标第一名！", 10, 10},
    {"汽笛之家", "欢迎每一位爱火车的朋友。", "每天记得捐献，团购周六截止。", 8, 20},
    {"南来北往东奔西走联盟", "从漠河到三亚，从喀什到上海，哪里有铁轨，哪里就有我们的火车。",
     "新成员请先到聊天里打个招呼。", 7, 30},
    {"正点到达", "不求最快，但求不晚点。", "联赛期间请多发车。", 6, 20},
    {"绿皮慢车", "慢慢开，看风景。", "暂不招人，只邀请朋友加入。", 5, 10, true},
    {"夜行列车", "白天上班，晚上发车。", "睡前记得让司机上车。", 4, 10},
    {"高原信号灯", "把铁路修到云上去。", "一起开通西部的车站。", 4, 10, true},
    {"小站新芽", "新手互助，一起长大。", "有问题尽管问。", 3, 10},
};
constexpr int kStride = 7;  // through the residents, so that every alliance has great and small ones
constexpr double kPaidAhead = 30 * kDayMs;
constexpr int kHonour = 5000, kWaiting = 8, kFirstAwards = 2, kSecondAwards = 3;

void found(World& world) {
    AllianceList& all = world.record<AllianceList>();
    size_t next = 0;
    for (const auto& plan : kAlliances) {
        all.List.push_back({++all.LastID});
        Alliance& alliance = world.record<Alliance>(all.LastID);
        alliance = {.ID = all.LastID,
                    .Name = plan.name,
                    .Desc = plan.desc,
                    .Ann = plan.ann,
                    .MaxMember = plan.most,
                    .Closed = plan.closed,
                    .PaidUntil = now() + kPaidAhead};
        for (int i = 0; i < plan.members; ++i)
            enrol(alliance, *world.residents()[next++ * kStride % kResidents]);
        auto members = membersOf(world, alliance);
        std::ranges::stable_sort(members, std::greater{}, &Player::level);
        alliance.LeaderID = members[0]->id;
        alliance.MgrID = members[1]->id;
    }
}

void payUpkeep(World& world, int) {
    for (const Alliance* alliance : alliances(world))
        if (isLedByResident(world, *alliance))
            world.record<Alliance>(alliance->ID).PaidUntil =
                std::max(alliance->PaidUntil, now() + kPaidAhead);
}

/// In the first alliance that has room, and in which no real player holds that office.
void begin(Player& player, Role role) {
    World& world = player.world();
    const auto all = alliances(world);
    const auto fit = std::ranges::find_if(all, [&](const Alliance* one) {
        Player* holder = world.player(role == Role::Leader    ? one->LeaderID
                                      : role == Role::Manager ? one->MgrID
                                                              : 0);
        return std::ssize(one->Members) < one->MaxMember && (!holder || holder->isResident());
    });
    if (fit == all.end() || allianceOf(player)) return;
    Alliance& alliance = world.record<Alliance>((*fit)->ID);
    enrol(alliance, player);
    player.give(BagType_AllianceHonor, 0, kHonour);
    if (role == Role::Member) return;

    (role == Role::Leader ? alliance.LeaderID : alliance.MgrID) = player.id;
    alliance.Applicants.clear();
    for (Player* resident : world.residents())
        if (!allianceOf(*resident) && std::ssize(alliance.Applicants) < kWaiting)
            alliance.Applicants.push_back({resident->id, now()});
    if (role != Role::Leader) return;
    world.record<AllianceAwards>(alliance.ID).Num1 = kFirstAwards;
    world.record<AllianceAwards>(alliance.ID).Num2 = kSecondAwards;
}
}  // namespace

void addResidentAlliancesRules(Rules& rules) {
    rules.onFounding(kAllianceFounding, found);
    rules.onStart(calendar::week, payUpkeep);
    for (const auto& start :
         {std::pair{"member", Role::Member}, {"manager", Role::Manager}, {"leader", Role::Leader}})
        rules.onBeginning(start.first, [role = start.second](Player& player) {
            begin(player, role);
            announce(player.world(), player.peek<PlayerAlliance>().ID);
        });
}

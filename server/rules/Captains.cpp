// Captains: paid, put on trains, taught, and sent on their way.
#include <algorithm>

#include "foundation/Func.h"
#include "server/Depot.h"
#include "server/Journeys.h"
#include "server/Rules.h"
#include "server/Texts.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kPayReduction = 3;             // achievement effect
constexpr int kPaidAhead = 7;                // days
constexpr int kNoTrain = 1, kNameTaken = 2;  // have texts of their own
constexpr int kLongestName = 20;

CGAddItemTrainNotice* trainOf(Player& player, const CGAddItemCaptainNotice& captain) {
    return player.train(captain.ItemCaptain.TrainID);
}

int wage(Player& player, const CGAddItemCaptainNotice& captain) {
    return static_cast<int>(Func::GetCaptainWage(StaticMgr::GetCapTain(captain.ItemCaptain.CaptainTypeID),
                                                 achieved(player, kPayReduction, 0)));
}

/// For one more day.
int pay(Player& player, CGAddItemCaptainNotice& captain) {
    const double until = std::max(captain.ItemCaptain.Workdt, now()) + ONE_DAY;
    if (until > now() + kPaidAhead * ONE_DAY) return Error::done_already;
    if (const int error = player.pay({.tokens = wage(player, captain)})) return error;
    captain.ItemCaptain.Workdt = until;
    return 0;
}

int setWork(Player& player, CGAddItemCaptainNotice& captain, const CGCapSetWorkReq& request) {
    CGItemListElementCaptain& c = captain.ItemCaptain;
    if (!request.IsWork) {
        if (trainOf(player, captain)) return Error::captain_busy;
    } else if (!c.IsWork) {
        const auto working = std::ranges::count_if(player.my<PlayerCaptains>().List, [](const auto& other) {
            return other.ItemCaptain.IsWork != 0;
        });
        if (working >= player.info().CapMaxNum) return Error::captain_slots;
        if (const int error = c.Workdt > now() ? 0 : pay(player, captain)) return error;
    }
    c.IsWork = request.IsWork != 0;
    return 0;
}

void getOff(Player& player, CGAddItemCaptainNotice& captain) {
    if (CGAddItemTrainNotice* train = trainOf(player, captain)) train->ItmeTrain.CaptainID = NetInvalidID;
    captain.ItemCaptain.TrainID = NetInvalidID;
    captain.ItemCaptain.SendDt = NeverExpiredDt;
    setCaptainRoute(player, captain.ItemElement.InBagID, {});
    player.push(CGCapWpNotice{.CapList = {{.CaptainID = captain.ItemElement.InBagID}}});
}

bool onTheWay(Player& player, const CGAddItemCaptainNotice& captain) {
    const CGAddItemTrainNotice* train = trainOf(player, captain);
    return train && isRunning(*train);
}

int appoint(Player& player, CGAddItemCaptainNotice& captain, const CGAppointCapReq& request) {
    CGAddItemTrainNotice* train = player.trainInService(request.TrainID);
    if (!train) return Error::gone;
    if (!captain.ItemCaptain.IsWork) return Error::captain_unpaid;
    if (isRunning(*train) || onTheWay(player, captain)) return Error::train_away;
    if (CGAddItemCaptainNotice* old = player.captainOfTrain(request.TrainID)) {
        getOff(player, *old);
        pushCaptain(player, *old);
    }
    getOff(player, captain);
    captain.ItemCaptain.TrainID = request.TrainID;
    train->ItmeTrain.CaptainID = request.CaptainID;
    return 0;
}

int dismiss(Player& player, CGAddItemCaptainNotice& captain, const CGDispointCapReq&) {
    if (onTheWay(player, captain)) return Error::train_away;
    getOff(player, captain);
    return 0;
}

int sell(Player& player, CGAddItemCaptainNotice& captain, const CGCapSoldReq& request) {
    if (player.peek<PlayerCaptains>().List.size() < 2) return Error::last_captain;
    if (captain.ItemCaptain.IsWork) return Error::captain_busy;
    std::erase_if(player.my<PlayerCaptains>().List,
                  [&](const auto& sold) { return sold.ItemElement.InBagID == request.CapID; });
    return 0;
}

int setRoute(Player& player, CGAddItemCaptainNotice& captain, const CGCapSetWPReq& request) {
    CGAddItemTrainNotice* train = trainOf(player, captain);
    if (!train) return Error::gone;
    if (isRunning(*train)) return Error::train_running;
    if (!works(captain, now())) return Error::captain_unpaid;
    if (!canDriveAlone(player, captain)) return Error::conditions;
    if (train->ItmeTrain.TrainPlace) return Error::not_now;  // it waits for its idle runs
    if (!train->ItmeTrain.NaCargoList.empty()) return Error::cargo_aboard;
    std::vector<int> route = {train->ItmeTrain.SrcStationID};
    for (const auto& stop : request.List) route.push_back(stop.StationID);
    if (const int error = checkRoute(player, *train, route, now())) return error;
    if (route.front() == route.back()) return Error::no_route;  // he drives it there and back anyway
    setCaptainRoute(player, request.CaptainID, route);
    charge(player, *train, now());  // the client says whether that is enough
    captain.ItemCaptain.SendDt = now();
    player.nextSettling = 0;
    return 0;
}

/// Slot numbers begin with 0; an empty slot has no skill.
SkillSlot* taught(std::array<SkillSlot, 5>& slots, int slot) {
    return slot >= 0 && slot < 5 && slots[static_cast<size_t>(slot)].skill > 0
               ? &slots[static_cast<size_t>(slot)]
               : nullptr;
}

bool has(const std::array<SkillSlot, 5>& slots, int skill) {
    return std::ranges::any_of(slots, [&](const SkillSlot& slot) { return slot.skill == skill; });
}

int changeSkill(Player& player, CGAddItemCaptainNotice& captain, const CGCapRandomSkillReq& request) {
    auto slots = skillSlots(captain.ItemCaptain);
    SkillSlot* slot = taught(slots, request.SlotID);
    const StaticCaptainSkillBean* row = StaticMgr::GetCaptainSkill(request.SkillID);
    if (!slot || !row) return Error::gone;
    if (has(slots, request.SkillID)) return Error::done_already;
    if (const int error = player.pay({.tokens = row->prices[request.SlotID]})) return error;
    slot->skill = request.SkillID;
    slot->level = 1;
    return 0;
}

int upgradeSkill(Player& player, CGAddItemCaptainNotice& captain, const CGCapSkillUpgradeReq& request) {
    auto slots = skillSlots(captain.ItemCaptain);
    SkillSlot* slot = taught(slots, request.SlotID);
    const auto* row = slot ? StaticMgr::GetCaptainSkillLevel(slot->skill, slot->level) : nullptr;
    if (!row) return Error::gone;
    if (!StaticMgr::GetCaptainSkillLevel(slot->skill, slot->level + 1)) return Error::skill_max;
    if (const int error = player.pay({.tokens = row->cost / (player.halfPrice() ? 2 : 1)})) return error;
    ++slot->level;
    return 0;
}

/// With a skill that the captain doesn't have yet.
int addSkillSlot(Player& player, CGAddItemCaptainNotice& captain, const CGCapAddSkillSlotReq&) {
    const auto slots = skillSlots(captain.ItemCaptain);
    const auto empty = std::ranges::find_if(slots, [](const SkillSlot& slot) { return slot.skill <= 0; });
    const auto number =
        static_cast<int>(std::ranges::count_if(slots, [](const SkillSlot& slot) { return slot.skill > 0; }));
    const StaticCaptainBean* type = StaticMgr::GetCapTain(captain.ItemCaptain.CaptainTypeID);
    const StaticCaptainSlotBean* row = type ? StaticMgr::GetCaptainSlot(number - type->slots) : nullptr;
    std::vector<int> fresh;
    for (const StaticCaptainSkillBean* skill : StaticMgr::GetCaptainSkillVec()->m_vec) {
        if (!has(slots, skill->id)) fresh.push_back(skill->id);
    }
    if (empty == slots.end() || !row || fresh.empty()) return Error::skill_slots;
    if (const int error = player.pay({.tokens = row->price / (player.halfPrice() ? 2 : 1)})) return error;
    empty->skill = fresh[static_cast<size_t>(Func::RandRange(0, static_cast<int>(fresh.size()) - 1))];
    empty->level = 1;
    return 0;
}

int renameCaptain(Player& player, CGAddItemCaptainNotice& captain, const CGCaptainRenameReq& request) {
    const bool taken = std::ranges::any_of(player.my<PlayerCaptains>().List, [&](const auto& other) {
        return other.ItemCaptain.Name == request.NewName;
    });
    if (taken || request.NewName.empty() || !isWritten(request.NewName, kLongestName)) return kNameTaken;
    captain.ItemCaptain.Name = request.NewName;
    return 0;
}

void payAll(Player& player, const CGCapCashAllReq&, CGCapCashAllRes& reply) {
    auto& captains = player.my<PlayerCaptains>().List;
    const auto due = [](const CGAddItemCaptainNotice& captain) {
        return captain.ItemCaptain.IsWork && captain.ItemCaptain.Workdt <= now() + (kPaidAhead - 1) * ONE_DAY;
    };
    if (std::ranges::none_of(captains, due)) {
        reply.Res = Error::done_already;
        return;
    }
    for (const auto& captain : captains) {
        if (due(captain)) reply.CostToken += wage(player, captain);
    }
    if (player.info().Token < reply.CostToken) {
        reply.Res = Error::tokens;
        return;
    }
    int* const byType[] = {&reply.Type1, &reply.Type2, &reply.Type3};
    for (auto& captain : captains) {
        if (!due(captain) || pay(player, captain)) continue;
        ++*byType[std::clamp(captain.ItemCaptain.CaptainTypeID, 1, 3) - 1];
        pushCaptain(player, captain);
    }
}

/// For requests about one captain, who is shown to the client when something has changed.
template <class Req>
void onCaptain(Rules& rules, int Req::* id, int (*handler)(Player&, CGAddItemCaptainNotice&, const Req&)) {
    rules.on<Req>([id, handler](Player& player, const Req& request) {
        CGAddItemCaptainNotice* captain = player.captain(request.*id);
        const int result = captain ? handler(player, *captain, request) : Error::gone;
        captain = player.captain(request.*id);
        if (!result && captain) pushCaptain(player, *captain);
        return result;
    });
}
}  // namespace

void addCaptainsRules(Rules& rules) {
    onCaptain(rules, &CGCapSetWorkReq::CaptainID, setWork);
    onCaptain(rules, &CGAppointCapReq::CaptainID, appoint);
    onCaptain(rules, &CGDispointCapReq::CaptainID, dismiss);
    onCaptain(rules, &CGCapSoldReq::CapID, sell);
    onCaptain(rules, &CGCapRandomSkillReq::CaptainID, changeSkill);
    onCaptain(rules, &CGCapSkillUpgradeReq::CapID, upgradeSkill);
    onCaptain(rules, &CGCapAddSkillSlotReq::CapID, addSkillSlot);
    onCaptain(rules, &CGCaptainRenameReq::CapID, renameCaptain);
    onCaptain<CGCapCashReq>(rules, &CGCapCashReq::CaptainID,
                            [](Player& player, CGAddItemCaptainNotice& captain, const CGCapCashReq&) {
                                return pay(player, captain);
                            });
    onCaptain<CGCapRandomDreamReq>(rules, &CGCapRandomDreamReq::CaptainID,
                                   [](Player&, CGAddItemCaptainNotice& captain, const CGCapRandomDreamReq&) {
                                       const auto& trains = StaticMgr::GetTrainVec()->m_vec;
                                       const int last = static_cast<int>(trains.size()) - 1;
                                       captain.ItemCaptain.Dream =
                                           trains[static_cast<size_t>(Func::RandRange(0, last))]->id;
                                       return 0;
                                   });
    onCaptain<CGCapCurTrainDreamReq>(
        rules, &CGCapCurTrainDreamReq::CaptainID,
        [](Player& player, CGAddItemCaptainNotice& captain, const CGCapCurTrainDreamReq&) {
            const CGAddItemTrainNotice* train = trainOf(player, captain);
            if (!train) return kNoTrain;
            captain.ItemCaptain.Dream = train->ItmeTrain.TrainTypeID;
            return 0;
        });
    onCaptain<CGCapSendReq>(rules, &CGCapSendReq::CapID,
                            [](Player& player, CGAddItemCaptainNotice& captain, const CGCapSendReq&) {
                                return sendByCaptain(player, captain, now());
                            });
    rules.on<CGCapCashAllReq>(payAll);
    rules.on<CGCapSetWPReq>([](Player& player, const CGCapSetWPReq& request) {
        CGAddItemCaptainNotice* captain = player.captain(request.CaptainID);
        player.push(CGCapSetWPRes{.Res = captain ? setRoute(player, *captain, request) : Error::gone});
        pushInParts(player, &CGCapWpNotice::CapList, player.my<PlayerCaptains>().Routes.CapList);
    });
    rules.on<CGCapStopAutoSendReq>([](Player& player, const CGCapStopAutoSendReq& request) {
        CGAddItemCaptainNotice* captain = player.captain(request.CapID);
        if (!captain || captainRoute(player, request.CapID).empty()) return Error::done_already;
        stopCaptain(player, *captain, 0);
        return 0;
    });
    rules.on<CGAddCapSlotReq>([](Player& player, const CGAddCapSlotReq&) {
        if (const int error = player.pay({.gold = Func::GetNextPlaceGold(player.info().CapMaxNum)}))
            return error;
        ++player.info().CapMaxNum;
        return 0;
    });
}

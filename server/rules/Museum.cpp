// The museum: each room is filled slot by slot, with trains that stay there.
#include <algorithm>

#include "server/Depot.h"
#include "server/Rules.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
// The two share a value but not a request: put returns the first, open the second.
constexpr int kNoTrain = 2, kNotYet = 2;  // have texts of their own

// Slots are numbered by room, star and position.
int roomOf(int slot) { return slot / 100'000; }
// Slot 302004 is position 4 of star 2 in room 3.
int positionOf(int slot) { return slot % 1000; }

// Room and star together are the key of the star's table, and the position is the key inside it:
// for 302004 that is 302, then 4. Null if either is missing.
const StaticMuseumTrainBean* rowOf(int slot) {
    const auto* star = StaticMgr::GetMuseumElement(slot / 1000);
    if (!star) return nullptr;
    const auto row = star->m_map.find(positionOf(slot));
    return row == star->m_map.end() ? nullptr : row->second;
}

/// The slot that is being filled; null in a room where nobody has begun.
CGMuseumListElement* slotIn(Player& player, int room) {
    // A room has at most one element, since open overwrites the one it finds, so the first match
    // is the right one.
    for (CGMuseumListElement& slot : player.my<PlayerMuseum>().List) {
        if (roomOf(slot.Msoid) == room) return &slot;
    }
    return nullptr;
}

int open(Player& player, const CGMuseumOpenReq& request) {
    const int slot = request.Msoid, room = roomOf(slot);
    if (!rowOf(slot)) return Error::gone;
    const int type = rowOf(slot)->train;
    const auto isShown = [=](const auto& train) { return train.ItmeTrain.TrainTypeID == type; };
    // Before that the market doesn't sell the train.
    if (orEmpty(StaticMgr::GetTrain(type)).firstLevel > player.level() &&
        std::ranges::none_of(player.peek<PlayerTrains>().List, isShown))
        return Error::level;
    CGMuseumListElement* last = slotIn(player, room);
    const StaticMuseumTrainBean* filled = last ? rowOf(last->Msoid) : nullptr;
    // An unbegun room starts at star 1, position 1, so room 3 starts at 301001. After that the
    // full slot's row names its successor. While the current slot is short of trains this is 0,
    // and a request for the slot after it ends in kNotYet.
    const int next = !last ? room * 100'000 + 1001 : filled && last->Num >= filled->count ? filled->next : 0;
    if (slot != next) return kNotYet;
    const auto [gold, tokens] = Func::GetMuseumSlotPrice(slot);
    // Payment comes after all the checks and before any change, so an error here leaves the museum
    // as it was.
    if (const int error = player.pay(request.MoneyType ? Price{.tokens = tokens} : Price{.gold = gold}))
        return error;
    // The room's element is replaced as a whole: Num starts afresh, and Msoid alone tells how far
    // the room has come.
    if (!last) last = &player.my<PlayerMuseum>().List.emplace_back();
    *last = {.Msoid = slot};
    return 0;
}

/// The plainest train of the type that stands in the garage goes there.
int put(Player& player, const CGMuseumPutReq& request) {
    CGMuseumListElement* slot = slotIn(player, roomOf(request.Msoid));
    const StaticMuseumTrainBean* row = rowOf(request.Msoid);
    // Only the room's current slot takes trains. One that was filled and followed by another
    // counts as locked, too.
    if (!row || !slot || slot->Msoid != request.Msoid) return Error::museum_locked;
    if (slot->Num >= row->count) return Error::done_already;
    const CGAddItemTrainNotice* plainest = nullptr;
    for (const CGAddItemTrainNotice& train : player.my<PlayerTrains>().List) {
        const CGItemListElementTrain& t = train.ItmeTrain;
        if (t.InService == TRAIN_IN_SERVICE || t.TrainTypeID != row->train) continue;
        // Tuples compare from left to right: fewest trains first, then the smallest sum of
        // improvements, then the lowest bag number, so there is never a tie. (1, 5, 9) goes before
        // (2, 0, 3).
        const auto worth = [](const CGAddItemTrainNotice& of) {
            const CGItemListElementTrain& its = of.ItmeTrain;
            return std::tuple(trainsIn(its),
                              its.NaCarriageNum + its.JinHuaLv + its.SpeedLevel + its.RangeLevel +
                                  its.WeightLevel + its.PowerLevel,
                              of.ItemElement.InBagID);
        };
        if (!plainest || worth(train) < worth(*plainest)) plainest = &train;
    }
    if (!plainest) return kNoTrain;
    // The number is copied first because plainest points into the list of trains, which
    // removeTrains changes.
    const int taken = plainest->ItemElement.InBagID;
    removeTrains(player, {taken});
    player.push(CGConsumeItemNotice{.BagID = BagType_Train, .InBagID = taken, .ConsumeNumber = 1});
    player.addToken(std::max(Func::GetTrainPartToken(row->train), 0));
    // With a count of 3 the third train brings the award. A fourth is turned away above with
    // done_already, so the award comes once.
    if (++slot->Num >= row->count && row->award) player.award(row->award, AWARD_SOURCE_MUSEUM);
    return 0;
}
}  // namespace

void addMuseumRules(Rules& rules) {
    rules.on<CGMuseumReq>([](Player& player, const CGMuseumReq&, CGMuseumRes& reply) {
        reply.Mle = player.my<PlayerMuseum>().List;
    });
    rules.on<CGMuseumOpenReq>(open);
    rules.on<CGMuseumPutReq>(put);
}

#include "data/PHIManager.h"

#include <algorithm>
#include <cstdlib>

#include "foundation/Func.h"
#include "text/PHIManager.h"

namespace text = texts::PHIManager;

bool PHIManager::OptPhile(int playerId, const Tracked* owner, Callback callback) {
    Entry& entry = players_[playerId];
    if (entry.ready) {
        if (owner && callback) callback(entry);
        return false;
    }
    if (owner && callback) entry.waiting.push_back({owner, std::move(callback)});
    if (std::ranges::find(batch_, playerId) == batch_.end()) batch_.push_back(playerId);
    return true;
}

void PHIManager::RemoveCb(int playerId, const Tracked* owner) {
    const auto entry = players_.find(playerId);
    if (entry == players_.end()) return;
    entry->second.waiting.remove_if([&](const Waiting& waiting) { return waiting.owner.get() == owner; });
}

void PHIManager::PushPhile(const CGPlayerHeadInfoListElement& element) {
    const auto entry = players_.find(element.PlayerID);
    if (entry == players_.end()) return;
    entry->second.phile = element;
    const bool named = !element.NickName.empty();
    PutPeluUserInfo(element.PlayerID,
                    {.name = named ? element.NickName : text::player(element.PlayerID), .distance = "0"});
}

void PHIManager::PutPeluUserInfo(int playerId, PeluUserInfo_t info) {
    const auto found = players_.find(playerId);
    if (found == players_.end() || found->second.ready) return;
    if (info.name.empty()) return;  // the server's record will have one
    Entry& entry = found->second;
    if (info.distance == "-1") info.distance = text::distanceHidden();
    else if (info.distance == "-2") info.distance = text::distanceUnknown();
    else info.distance = Func::FormatDistanceStr(std::strtof(info.distance.c_str(), nullptr));
    entry.pui = std::move(info);
    entry.ready = true;
    // A callback may take others back, destroy them, or bring down this cache with the whole hub.
    const Weak<PHIManager> self = this;
    while (self && !entry.waiting.empty()) {
        const Waiting next = std::move(entry.waiting.front());
        entry.waiting.pop_front();
        if (next.owner) next.callback(entry);
    }
}

const PHIData* PHIManager::find(int playerId) const {
    const auto entry = players_.find(playerId);
    return entry == players_.end() || !entry->second.ready ? nullptr : &entry->second;
}

const CGPlayerHeadInfoListElement* PHIManager::GetPhile(int playerId) const {
    const PHIData* data = find(playerId);
    return data && data->phile ? &*data->phile : nullptr;
}

#include "ui/museum/MuseumSlots.h"

#include <algorithm>

std::vector<MuseumSlot> museumSlots(const std::map<int, CGMuseumListElement>& progress, int room, int star,
                                    bool withDone) {
    const auto opened = progress.find(room);
    int current = 0, next = room * 100000 + 1001;
    if (opened != progress.end()) {
        current = opened->second.Msoid;
        next = -1;
        const auto* group = StaticMgr::GetMuseumElement(current / 1000);
        const auto row = group ? group->m_map.find(current % 1000) : decltype(group->m_map.end()){};
        if (group && row != group->m_map.end() && opened->second.Num >= row->second->count)
            next = row->second->next;
    }

    std::vector<MuseumSlot> slots;
    const auto* group = StaticMgr::GetMuseumElement(room * 100 + star);
    if (!group) return slots;
    for (const auto* row : group->m_vec) {
        const int id = row->id, wanted = row->count;
        const auto state = id == next                    ? MuseumSlot::Openable
                           : id == current && next == -1 ? MuseumSlot::Filling
                           : id <= current               ? MuseumSlot::Done
                                                         : MuseumSlot::Locked;
        if (state == MuseumSlot::Done && !withDone) continue;
        const int trains = state == MuseumSlot::Done      ? wanted
                           : state == MuseumSlot::Filling ? opened->second.Num
                                                          : 0;
        slots.push_back({state, id, row->train, trains, wanted});
    }
    std::ranges::sort(slots, {}, &MuseumSlot::id);
    return slots;
}

/*
 * Keeps parts by their id in the depot and works out from them which parts each type of train has.
 * That summary is built anew from the parts and the part table on each request, so it needs no
 * upkeep when parts come or go. Installing a train looks up its slots and then uses up the parts
 * in them.
 */
#include "data/DepotData.h"

#include <algorithm>
#include <numeric>

int TrainInstallData::GetAllPartNum() const {
    return std::accumulate(slots.begin(), slots.end(), 0,
                           [](int sum, const Slot& slot) { return sum + slot.num; });
}

void DepotData::SetIlr(const CGItemListRes& list) {
    parts_.clear();
    // Entry i of both lists describes the same part, so entries without a partner are left out.
    for (size_t i = 0; i < std::min(list.ItemList.size(), list.ItemListPart.size()); ++i)
        AddPartData(list.ItemList[i], list.ItemListPart[i]);
}

void DepotData::AddPartData(const CGItemListElement& item, const CGItemListElementPart& part) {
    // The number is the new total, not an addition: 3 held and 5 reported makes 5.
    if (PartData* known = parts_.find(item.InBagID)) known->item.Number = item.Number;
    else parts_.put(item.InBagID, {item, part});
}

int DepotData::UsePartData(int id, int count) {
    PartData* part = parts_.find(id);
    if (!part) return 0;
    // Never takes more than there is: with 3 held and 5 asked for, 3 are used and returned.
    const int used = std::min(part->item.Number, count);
    part->item.Number -= used;
    if (part->item.Number == 0) parts_.take(id);
    return used;
}

std::vector<TrainInstallData> DepotData::GetTrainInstallDataVec() const {
    std::vector<TrainInstallData> installs;
    for (const PartData& part : parts_) {
        const StaticPartBean* row = part.GetSpb();
        if (!row) continue;
        const int type = row->train;
        auto install = std::ranges::find(installs, type, &TrainInstallData::trainType);
        // Inserting may move the vector's storage, so the iterator has to be taken from insert.
        if (install == installs.end()) install = installs.insert(install, {type, {}});
        const int kind = row->partClass;
        // A class outside the first three goes to the last slot, which keeps the index within the
        // array.
        install->slots[kind >= PART_CLASS_BODY && kind < PART_CLASS_BLUEPRINTS ? kind
                                                                               : PART_CLASS_BLUEPRINTS] = {
            part.id(), part.item.Number};
    }
    return installs;
}

TrainInstallData DepotData::GetTrainInstallDataByTrainTypeID(int trainType) const {
    for (const TrainInstallData& install : GetTrainInstallDataVec())
        if (install.trainType == trainType) return install;
    return {trainType, {}};
}

void DepotData::OnTrainInstalled(int trainType, int count) {
    // The slots are a copy, so parts may leave the depot during the loop. For an id that the depot
    // lacks, UsePartData does nothing.
    for (const auto& slot : GetTrainInstallDataByTrainTypeID(trainType).slots) UsePartData(slot.part, count);
}

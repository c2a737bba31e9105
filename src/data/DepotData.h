// The depot: parts of trains, and which trains they add up to.
#pragma once

#include <array>
#include <vector>

#include "data/Table.h"
#include "foundation/Constants.h"
#include "net/Messages.h"
#include "staticdata/StaticMgr.h"

struct PartData {
    CGItemListElement item;
    CGItemListElementPart part;

    int id() const { return item.InBagID; }
    StaticPartBean* GetSpb() const { return StaticMgr::GetPart(part.PartTypeID); }
};

/// What the depot holds for one type of train.
struct TrainInstallData {
    struct Slot {
        int part = InvalidID;  // id in the depot
        int num = 0;
    };
    int trainType;
    std::array<Slot, 4> slots;  // by PART_CLASS_

    StaticTrainBean* GetStb() const { return StaticMgr::GetTrain(trainType); }
    int GetAllPartNum() const;
};

class DepotData {
 public:
    void SetIlr(const CGItemListRes& list);  // replaces everything
    void AddPartData(const CGItemListElement& item, const CGItemListElementPart& part);
    void OnTrainInstalled(int trainType, int count);
    void OnSalePart(int id, int count) { UsePartData(id, count); }
    int UsePartData(int id, int count);  // how many there were to use

    const Table<PartData>& GetPartDataVec() const { return parts_; }
    std::vector<TrainInstallData> GetTrainInstallDataVec() const;
    TrainInstallData GetTrainInstallDataByTrainTypeID(int trainType) const;

 private:
    Table<PartData> parts_;
};

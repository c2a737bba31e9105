// Moves zone cargo between the current train and the place where it stands: a station's offer, or the
// warehouses of the free trade zone.
#pragma once

#include "player/GameDialog.h"
#include "ui/zone/ZoneParts.h"

class NaTrainCargoPanel : public GameDialog {
 public:
    void open() override;

    /// A kind of cargo that the station offers, or a warehouse.
    struct Kind {
        std::string name, fill;
        bool chosen;
        std::function<void()> choose;
    };

 private:
    void build() override;
    void opened() override;
    void refresh() override;

    void showWarehouses();
    void showOffer();
    void showTrain(Board on, const TrainData& train);
    void load(int cargo, int count);

    bool inZone() const { return station_ == ZiMaoQu_StationID; }
    const TrainData* train() const;                 // null unless it can be loaded here
    const CGNaXkzListElement* permitToBuy() const;  // null when none is needed, or its price isn't known

    int station_ = InvalidID, train_ = InvalidID;
    int type_ = -1;  // of the chosen warehouse
    MyPageList<Kind>* kinds_ = nullptr;
    MyPageList<CargoSlot>*offered_ = nullptr, *aboard_ = nullptr;
    MyButton* buy_ = nullptr;
    Node* words_ = nullptr;
};

// The world views below the main screen, for whoever leads the player from one to another.
#pragma once

#include "foundation/Constants.h"

/// The zone view, for the hub's answers and the dialogs that hand it a building.
class ZoneView {
 public:
    virtual void onOpenZone(bool showGuide) = 0;  // the hub has the plot
    /// A building from the bag, or from a drawing, is to be given its place.
    virtual void onUIBuild(int64_t dataId, int buildId, bool landscape) = 0;
    virtual void onUIDrawingBuild(int drawingId, int buildId, bool landscape) = 0;
    virtual void onEditAnswered() = 0;

 protected:
    ~ZoneView() = default;
};

class Views {
 public:
    virtual ~Views() = default;

    /// The map, in a `CHINA_MAP_USETAGE_` mode. A planning mode begins a fresh route for the train.
    virtual void showMap(int usetage = CHINA_MAP_USETAGE_NORMAL, int trainId = InvalidID) = 0;
    virtual void showStation() = 0;  // the hub's current station with its current train
    virtual void showRunning(int trainId) = 0;
    virtual void focusStation(int stationId) = 0;  // on the map
    virtual void focusBoss(int province) = 0;
    /// A `CUR_PANEL_` value: what the player looks at.
    virtual int current() const = 0;
    virtual int usetage() const = 0;
    virtual int runningTrain() const = 0;                       // that the running view shows, or InvalidID
    virtual ZoneView* GetZoneScene() const { return nullptr; }  // null unless it is shown
};

/// Never fails: before the views stand, some that show nothing.
Views& views();
void setViews(Views* real);

// The free trade zone: a plot to drag and zoom, whose buildings open their dialogs, or are moved about in
// edit mode. What stands there is the hub's; the view holds only the one building that is being moved.
#pragma once

#include <set>

#include "player/HubWatch.h"
#include "player/Views.h"
#include "scenes/ZoneCamera.h"
#include "scenes/ZoneLayers.h"

class ZoneUI;

class ZoneScene : public Layer, public ZoneView {
 public:
    ZoneScene();
    void showAll(int zoneId);  // asks for the plot

    void onOpenZone(bool showGuide) override;
    void onUIBuild(int64_t dataId, int buildId, bool landscape) override;
    void onUIDrawingBuild(int drawingId, int buildId, bool landscape) override;
    void onEditAnswered() override;

    void onZoomUp() { addZoom(10); }
    void onZoomDown() { addZoom(-10); }
    void enterEditMode() { setEditMode(true); }
    void leaveEditMode() { setEditMode(false); }
    void rotateCurr();
    void recycleCurr();
    void saveCurr();

    const ZoneCamera& camera() const { return camera_; }
    const ZoneUtil& grid() const { return grid_; }
    const std::optional<ZoneBuildData>& edited() const { return edited_; }

    void update(float seconds) override;
    void touchesBegan(const Touches& touches) override;
    void touchesMoved(const Touches& touches) override;
    void touchesEnded(const Touches& touches) override;
    void touchesCancelled(const Touches& touches) override {
        taps_ = false;
        touchesEnded(touches);
    }

 private:
    void addGround();
    void addZoom(int percent);
    void followCamera();
    void refreshShow();

    bool isCovered(Vec2 at) const;
    void tap(Vec2 at);
    std::optional<ZoneCell> cellAt(Vec2 onScreen) const { return grid_.cellAt(camera_.toWorld(onScreen)); }
    const ZoneBuildData* buildingAt(Vec2 onScreen) const;
    void setEditMode(bool on);
    void edit(std::optional<ZoneBuildData> building);
    void grip(Vec2 at);
    void pull(Vec2 to);
    void beginNew(ZoneBuildData building);

    int zoneId_ = 0;
    bool opened_ = false, editMode_ = false;
    ZoneUtil grid_;
    ZoneCamera camera_;
    std::optional<ZoneBuildData> edited_;
    std::set<int> fingers_;
    bool dragging_ = false, taps_ = false;
    std::optional<ZoneCell> grip_;  // where a finger holds the building in the hand, from its start
    HubWatch watch_;

    Node *world_, *ground_;
    ZoneCanBuildShow* cells_;
    ZoneAllBuildShow* buildings_;
    ZoneEditBuild* tool_;
    ZoneUI* overlay_;
};

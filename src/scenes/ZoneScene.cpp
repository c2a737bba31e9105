#include "scenes/ZoneScene.h"

#include <algorithm>

#include "engine/Director.h"
#include "foundation/Errors.h"
#include "panel/NaCangKuPanel.h"
#include "panel/NaFactoryPanel.h"
#include "panel/NaHelpPanel.h"
#include "panel/ZoneBagPanel.h"
#include "player/Panels.h"
#include "scenes/ZoneUI.h"
#include "text/ZoneUI.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/Ui.h"

namespace {
constexpr double NA_DEFAULT_SCALE = 0.5, kLeastZoom = 0.5, kMostZoom = 1;
constexpr Color kLawn{159, 218, 110};  // until the ground is there
constexpr float kTapReach = 18;        // a finger that went further has dragged

const ZoneData& zone() { return hub().zone; }

/// What a tap on the building does; null for one without a dialog.
void (*opener(const ZoneBuildData& building))(const ZoneBuildData&) {
    const auto* kind = building.getCfg();
    switch (kind ? kind->type : 0) {
        case NaBuilding_Type_Research:
            return [](const ZoneBuildData&) { hub().reqNaResearchUI(); };
        case NaBuilding_Type_Design:
            return [](const ZoneBuildData&) { hub().reqNaBuildingDesignUI(); };
        case NaBuilding_Type_Trade:
            return [](const ZoneBuildData&) { hub().reqNaTradeCenterUI(); };
        case NaBuilding_Type_Landscape:
            return [](const ZoneBuildData& own) { hub().reqNaBuildLvupCheck(own.buildId, own.dataId); };
        case NaBuilding_Type_CangKu:
            return [](const ZoneBuildData& own) { panel::NaCangKuPanel::open({.building = own.buildId}); };
        case NaBuilding_Type_Factory:
            return [](const ZoneBuildData& own) { panel::NaFactoryPanel::open({.building = own.buildId}); };
        default:
            return nullptr;
    }
}
}  // namespace

ZoneScene::ZoneScene() : camera_({SCR_W, SCR_H}, {NA_MAP_W, NA_MAP_H}, kLeastZoom, kMostZoom) {
    add(make<ColorLayer>(kLawn));
    add(world_ = make<Node>());
    world_->add(ground_ = make<Node>());
    world_->add(cells_ = make<ZoneCanBuildShow>());
    world_->add(buildings_ = make<ZoneAllBuildShow>());
    world_->add(tool_ = make<ZoneEditBuild>());
    add(overlay_ = make<ZoneUI>(this));
    leaveEditMode();
    setTouchMode(TouchMode::Many);
    scheduleUpdate();
}

void ZoneScene::showAll(int zoneId) {
    zoneId_ = zoneId;
    hub().reqNaGetAllBuildingDrawing();
    hub().reqNaOpen(zoneId);
}

void ZoneScene::onOpenZone(bool showGuide) {
    const auto* plot = StaticMgr::GetStaticNaZoneCommonBean(zoneId_);
    if (!plot) return;
    grid_.origin = {float(plot->originX), float(NA_MAP_H - plot->originY)};  // the table counts downwards
    if (!std::exchange(opened_, true)) addGround();
    camera_.focusOn(grid_.calcWorld({}));
    camera_.setZoom(NA_DEFAULT_SCALE);
    followCamera();
    leaveEditMode();
    refreshShow();
    if (showGuide) panel::NaHelpPanel::open({.guide = true});
}

/// Its two halves are huge: they are read in the background, and go with the view.
void ZoneScene::addGround() {
    textures::removeUnused();
    for (const bool right : {false, true}) {
        const std::string file = right ? "pic/na_map1.jpg" : "pic/na_map.jpg";
        textures::loadAsync(file, [=, ground = Weak<Node>(ground_)](Texture* texture) {
            if (ground && texture) {
                auto* half = make<Sprite>(texture);
                half->setAnchor({});
                half->setX(right ? NA_MAP_W - half->size().w : 0);
                ground->add(half);
                ground->setVisible(ground->children().size() == 2);
            }
            textures::remove(file);
        });
    }
}

void ZoneScene::update(float) {
    const auto news = watch_.take();
    if (!hasHub()) return;
    if (news.any({Change::Zone, Change::Money, Change::Player})) overlay_->refresh();
    if (news.test(Change::Zone) && opened_) refreshShow();
}

void ZoneScene::refreshShow() {
    buildings_->refresh(grid_, zone());
    cells_->refresh(grid_, zone().matrix());
    edit(edited_);
}

// ---- Looking around

void ZoneScene::addZoom(int percent) {
    camera_.setZoom(std::round(camera_.getZoom() * 100 + percent) / 100);
    followCamera();
}

void ZoneScene::followCamera() {
    world_->setScale(static_cast<float>(camera_.getZoom()));
    world_->setPosition(camera_.layerPosition());
}

bool ZoneScene::isCovered(Vec2 at) const { return !isShown() || MyMaskLayer::IsMasked(this, &at); }

// Two fingers neither drag nor choose.
void ZoneScene::touchesBegan(const Touches& touches) {
    for (const Touch& touch : touches) fingers_.insert(touch.id);
    const Vec2 at = touches[0].location;
    taps_ = fingers_.size() == 1 && opened_ && !isCovered(at);  // a dialog may have come while it rested
    if (!taps_) return;
    dragging_ = true;
    if (edited_) return grip(at);
    const ZoneBuildData* building = editMode_ ? nullptr : buildingAt(at);
    if (building && !opener(*building)) buildings_->showUpArrow(building->gid);
}

void ZoneScene::touchesMoved(const Touches& touches) {
    if (fingers_.size() != 1 || !dragging_) return;
    const Touch& touch = touches[0];
    taps_ = taps_ && touch.location.distance(touch.start) <= kTapReach;
    if (grip_ && edited_) return pull(touch.location);
    camera_.moveBy(touch.location - touch.previous);
    followCamera();
}

void ZoneScene::touchesEnded(const Touches& touches) {
    for (const Touch& touch : touches) fingers_.erase(touch.id);
    if (!fingers_.empty()) return;
    dragging_ = false;
    grip_.reset();
    buildings_->removeUpArrow();
    const Vec2 at = touches[0].location;
    if (std::exchange(taps_, false) && !isCovered(at)) tap(at);
}

void ZoneScene::tap(Vec2 at) {
    if (edited_) {
        if (const auto cell = cellAt(at)) edited_->start = *cell;
        return edit(edited_);
    }
    const ZoneBuildData* building = buildingAt(at);
    if (!building) return;
    if (editMode_) return edit(*building);
    if (const auto open = opener(*building)) open(*building);
}

/// The front one whose picture is there, or else the one on whose ground it is.
const ZoneBuildData* ZoneScene::buildingAt(Vec2 at) const {
    const auto seen = zone().buildings().find(buildings_->buildingAt(at));
    if (seen != zone().buildings().end()) return &seen->second;
    const auto cell = cellAt(at);
    return cell ? zone().buildingAt(*cell) : nullptr;
}

// ---- Edit mode

void ZoneScene::setEditMode(bool on) {
    editMode_ = on;
    cells_->setVisible(on);
    overlay_->showRow(on);
    if (!on) edit({});
}

/// A finger on the building in the hand takes it along.
void ZoneScene::grip(Vec2 at) {
    const auto cell = cellAt(at);
    const Footprint ground = edited_->footprint();
    if (!cell || !(tool_->isAt(at) || std::ranges::count(ground.cells(), *cell))) return;
    grip_ = ZoneCell{cell->col - ground.start.col, cell->row - ground.start.row};
}

void ZoneScene::pull(Vec2 to) {
    const auto cell = cellAt(to);
    if (!cell) return;
    const ZoneCell start{std::max(cell->col - grip_->col, 0), std::max(cell->row - grip_->row, 0)};
    if (start == edited_->start) return;
    taps_ = false;
    edited_->start = start;
    edit(edited_);
}

/// Takes a building into the hand; with none, the last one is back where the hub has it.
void ZoneScene::edit(std::optional<ZoneBuildData> building) {
    if (edited_ && !building) director::viewChanged();  // a second tap on the key meant this one, too
    edited_ = building;
    buildings_->hideOnly(building ? building->gid : NA_BUILD_EMPTY_GID);
    building ? tool_->select(grid_, zone(), *building) : tool_->removeAll();
}

void ZoneScene::onUIBuild(int64_t dataId, int buildId, bool landscape) {
    beginNew({.dataId = dataId, .buildId = buildId, .landscape = landscape});
}

void ZoneScene::onUIDrawingBuild(int drawingId, int buildId, bool landscape) {
    beginNew({.dataId = drawingId, .buildId = buildId, .landscape = landscape, .drawing = true});
}

void ZoneScene::beginNew(ZoneBuildData building) {
    panel::ZoneBagPanel::close();
    if (!opened_ || !building.getCfg()) return hub().ShowErrorFlyMsg(Error::gone);
    const ZoneCell middle = grid_.cellAt({NA_MAP_W / 2, NA_MAP_H / 2}).value_or(ZoneCell{});
    const Footprint plot = zone().matrix().whole();
    building.start = {std::min(middle.col, plot.width), std::min(middle.row, plot.depth)};
    camera_.focusOn(grid_.centre(building.footprint()));  // or it might wait out of sight
    followCamera();
    edit(building);
    enterEditMode();
}

void ZoneScene::rotateCurr() {
    if (!edited_) return ui::noticeNow(texts::ZoneUI::chooseBuilding());
    edited_->mirror = !edited_->mirror;
    edit(edited_);
}

void ZoneScene::recycleCurr() {
    if (!edited_) return ui::noticeNow(texts::ZoneUI::chooseBuilding());
    edited_->isNew() ? edit({}) : hub().reqNaRecycleBuild(*edited_);
}

void ZoneScene::saveCurr() {
    if (!edited_) return ui::noticeNow(texts::ZoneUI::chooseBuilding());
    if (zone().isOccupyuConflict(*edited_)) hub().ShowErrorFlyMsg(Error::no_room);
    else if (edited_->isNew()) return hub().reqNaCreateBuild(*edited_);
    else if (!zone().standsAs(*edited_)) return hub().reqNaMoveBuild(*edited_);
    edit({});
}

void ZoneScene::onEditAnswered() {
    edit({});
    if (opened_) refreshShow();
}

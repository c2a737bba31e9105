#include "scenes/ZoneUI.h"

#include "engine/Director.h"
#include "panel/NaHelpPanel.h"
#include "panel/NaSellMatchTlsPanel.h"
#include "panel/NaTaskBuildPanel.h"
#include "panel/NaXkzPanel.h"
#include "player/Panels.h"
#include "scenes/ZoneScene.h"
#include "text/ZoneUI.h"

namespace {

constexpr float kRowY = 38;

struct Key {
    std::string picture;
    MyButton::Action action;
};

/// Side by side, around the middle of the screen.
void addKeys(Board on, float step, const std::vector<Key>& keys) {
    float x = SCR_W2 - step * float(keys.size() - 1) / 2;
    for (const auto& [picture, action] : keys) {
        on.button({x, kRowY}, make<MyButton>(picture + "_1.png", picture + "_2.png", "", action));
        x += step;
    }
}

}  // namespace

ZoneUI::ZoneUI(ZoneScene* scene) : Board(this) {
    Board main = page(), edit = page();
    mainRow_ = main.node();
    editRow_ = edit.node();
    buildTopBar(main);

    main.button({38, kRowY}, "enlarge", "", [scene] { scene->onZoomUp(); });
    main.button({118, kRowY}, "reduce", "", [scene] { scene->onZoomDown(); });
    main.button({SCR_W - 55, 55.5f}, "btn_ico_return", "", [] { hub().OnExit(); });
    addKeys(main, 81,
            {{"na_help", [] { panel::NaHelpPanel::open({.guide = false}); }},
             {"na_BuildTask", [] { panel::NaTaskBuildPanel::open(); }},
             {"na_building_draw_Equip", [] { hub().reqNaBuildUI(); }},
             {"na_edit", [scene] { scene->enterEditMode(); }},
             {"na_cargofreshInfo_btn", [] { panel::NaXkzPanel::open(); }},
             {"TradeCompetition", [] { panel::NaSellMatchTlsPanel::open(); }},
             {"na_showmap", [] { views().showMap(); }}});
    addKeys(edit, 86,
            {{"na_recycle", [scene] { scene->recycleCurr(); }},
             {"na_edit_save", [scene] { scene->saveCurr(); }},
             {"na_turnround", [scene] { scene->rotateCurr(); }},
             {"na_cancel_edit", [scene] { scene->leaveEditMode(); }}});
}

void ZoneUI::buildTopBar(Board on) {
    on.panel({SCR_W2, SCR_H - 22.5f}, "ico_background_gold.png", {SCR_W, 45}, {3, 0, 2, 45}, 0)
        ->setTouchMode(TouchMode::Cover);
    constexpr float kSlotWidth = 206;
    const float half = std::trunc((SCR_W - 95) / 10);
    int slots = 0;
    const auto slot = [&](const std::string& icon) {
        Board in(on.put(make<Node>(), {half * (2 * slots++ + 1) + 95, SCR_H - 21}, 5));
        in.node()->setScale(std::min(1.f, 2 * half / kSlotWidth));  // or they overlap on narrow screens
        in.picture({}, "ico_background_num.png");
        if (!icon.empty()) in.picture({-80, 0}, icon, {.z = 2, .fit = {42, 42}});
        return in.label({}, "", {.color = kWhite, .stroke = 1, .fit = 120});
    };
    slot("")->SetString(texts::ZoneUI::title());
    prosperity_ = slot("na_fanrongdu.png");
    green_ = slot("emerald.png");
    gems_ = slot("56baoshi.png");
}

void ZoneUI::showRow(bool editMode) {
    director::viewChanged();
    mainRow_->setVisible(!editMode);
    editRow_->setVisible(editMode);
}

void ZoneUI::refresh() {
    prosperity_->SetString(std::to_string(hub().zone.prosperity));
    green_->SetString(std::to_string(hub().info.GreenCrystal));
    gems_->SetString(std::to_string(hub().info.Rmb));
}

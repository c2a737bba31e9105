#include "ui/main/GuidePanel.h"

#include <algorithm>

#include "engine/Director.h"
#include "foundation/media/AniMgr.h"
#include "panel/QuestPanel.h"
#include "player/Panels.h"
#include "text/GuidePanel.h"
#include "widgets/MyMaskLayer.h"

namespace text = texts::GuidePanel;

namespace {

enum { GuideUiType_Round = 1, GuideUiType_Arrow = 2 };
constexpr int kCitySpot = 1;

/// From 1; the anchor lets an arrow stand beside the point that it names.
constexpr struct __arrowAniInfo_t {
    const char* animation;
    Vec2 anchor;
} kArrows[] = {{"arrow_up", {0.5f, 2}},
               {"arrow_right", {2, 0.5f}},
               {"arrow_down", {0.5f, -1}},
               {"arrow_left", {-1, 0.05f}}};

/// Points of the 960 × 640 frame keep their distance from the top, from the middle or from the lower right
/// corner.
Vec2 onScreen(int spot, Vec2 at) {
    if (at.y >= 531) at = {SCR_W2 - 480 + at.x, SCR_H - (640 - at.y)};
    else if (at.y >= 269) at += Vec2{SCR_W2 - 480, SCR_H2 - 320};
    else if (at.x > 800 && spot != 11 && spot != 12) at.x += SCR_W - 960;
    if (spot == 13 || spot == 14)
        at = Vec2{480, 320} + (at - Vec2{480, 320}) * SCR_SCALE;  // in a scaled dialog
    return at;
}

}  // namespace

GuidePanel::GuidePanel() {
    add(question_ = make<MyMsgBox>(), 5);
    add(highlight_ = make<Node>(), 20);
    add(tip_ = make<MyMsgBox>(true), 50);
    tip_->setScale(SCR_SCALE);
    add(arrows_ = make<Node>(), 100);

    frame_ = make<Sprite>("zheng_zao.png");
    hole_ = make<Shapes>();
    hole_->dot({}, frame_->size().w / 2 - 5, kWhite);
    auto* around = make<ClipNode>(hole_);
    around->setInverted(true);
    around->add(dim_ = make<MyMaskLayer>(Color{0, 0, 0, 140}, Size{SCR_W, SCR_H}));
    highlight_->add(around);
    highlight_->add(frame_);
    HideAllGuide();
    scheduleUpdate();
}

void GuidePanel::update(float) {
    if (!hasHub()) return;
    const StaticGuideBean* step = hub().guide.shown();
    if (watch_.take().test(Change::Guide)) step ? ShowGuide(*step) : HideAllGuide();
    // Only the first trip leads through boxes; a later tip waits until the player has closed his dialogs.
    const bool waits = step && step->type != GuideType_Force;
    setVisible(!waits || !MyMaskLayer::IsMasked(parent()));
}

void GuidePanel::HideAllGuide() {
    tip_->closeTop();
    highlight_->setVisible(false);
    arrows_->removeAll();
}

void GuidePanel::ShowGuide(const StaticGuideBean& step) {
    HideAllGuide();
    dim_->setVisible(step.type == GuideType_Force);  // a later ring holds nobody: he may be elsewhere
    ShowGuideUI(StaticMgr::GetGuideUi(step.spots[0]));
    ShowGuideUI(StaticMgr::GetGuideUi(step.spots[1]));
    ShowDlgUI(StaticMgr::GetGuideDlg(step.tip));
}

void GuidePanel::ShowGuideUI(const StaticGuideUiBean* spot) {
    if (!spot) return;
    const Vec2 at = onScreen(spot->id, Vec2{static_cast<float>(spot->x), static_cast<float>(spot->y)});
    if (spot->type == GuideUiType_Round) {
        highlight_->setVisible(true);
        const bool isCity = spot->id == kCitySpot;  // with its name below it
        for (Node* part : {static_cast<Node*>(frame_), static_cast<Node*>(hole_)}) {
            part->setPosition(at - Vec2{0, isCity ? 8.f : 0.f});
            part->setScale(isCity ? 1.4f : 1);
        }
        dim_->SetHole(frame_->box());
    } else if (spot->type == GuideUiType_Arrow && spot->arrow >= 1 &&
               spot->arrow <= static_cast<int>(std::size(kArrows))) {
        const __arrowAniInfo_t& arrow = kArrows[spot->arrow - 1];
        AniMgr::NewAniRF(arrows_, at.x, at.y, arrow.animation)->setAnchor(arrow.anchor);
    }
}

void GuidePanel::ShowDlgUI(const StaticGuideDlgBean* tip) {
    if (!tip) return;
    const float half =
        137 * SCR_SCALE;  // of the box, which is scaled with the dialogs and never leaves the screen
    const float spare = tip->button ? 0 : 36 * SCR_SCALE;  // the empty strip of a box without a button
    const float x = (tip->x - 480) * SCR_SCALE,
                y = std::clamp((tip->y - 320) * SCR_SCALE, half - spare - SCR_H2, SCR_H2 - half);
    const int button = tip->button;
    static constexpr Phrase<> kButtons[] = {text::next, text::understood, text::start, text::fine,
                                            text::take};
    const std::string word = button >= 1 && button <= std::ssize(kButtons) ? kButtons[button - 1]() : "";
    tip_->TipsGuide(tip->text,
                    {.at = Vec2{SCR_W2, SCR_H2} + Vec2{x, y} * (1 / SCR_SCALE),
                     .picture = "npc_person000" + std::to_string(tip->figure) + ".png",
                     .pictureAt = {-230, 5},
                     .button = word,
                     .hideButton = word.empty()},
                    weakly(this, [this, next = tip->next] { OnNext(next); }));
}

void GuidePanel::OnNext(int next) {
    if (next > 0) return ShowDlgUI(StaticMgr::GetGuideDlg(next));
    hub().TryDoGuide(GuideOp_ButtonNext);
    if (next < 0) panel::QuestPanel::open();  // a province was chosen: what its master asks for
}

#include "widgets/FlyPanel.h"

#include "engine/Director.h"
#include "foundation/media/SoundFactory.h"

namespace {
constexpr int kFlyOutTag = 110011;
}

void FlyPanel::recordHome() {
    if (!homeUnset_) return;
    home_ = position();
    homeUnset_ = false;
}

Vec2 FlyPanel::edge(int side) const {
    switch (side) {
        case Top:
            return {home_.x, SCR_H + size().h + 10};
        case Left:
            return {-10 - size().w, home_.y};
        case Right:
            return {SCR_W + 10, home_.y};
        default:
            return home_;
    }
}

Vec2 FlyPanel::wayHome(const Node* inside) {
    for (const Node* node = inside; node; node = node->parent()) {
        const auto* panel = dynamic_cast<const FlyPanel*>(node);
        if (!panel || !panel->shown_ || panel->homeUnset_) continue;
        return panel->parent()->localToWorld(panel->home_) - panel->parent()->localToWorld(panel->position());
    }
    return {};
}

void FlyPanel::FlyIn(float seconds, int side) {
    setVisible(true);
    stopActions(kFlyOutTag);  // its end would hide the panel
    recordHome();
    setPosition(edge(side));
    run(sequence({ease::expoOut(moveTo(seconds, home_)), call([this] { FlyInEndHandler(); })}));
    SoundFactory::OnPageFly();
}

void FlyPanel::FlyOut(float seconds, int side) {
    recordHome();
    setPosition(home_);
    run(sequence({ease::expoOut(moveTo(seconds, edge(side))), call([this] { FlyOutEndHandler(); })}),
        kFlyOutTag);
    SoundFactory::OnPageFly();
}

void FlyPanel::FlyOutEndHandler() { setVisible(false); }

void FlyXObj::StartFlyX(float x, float seconds) {
    StopFly();
    if (flying_) stopAllActions();
    flying_ = true;
    move_ = run(sequence({ease::elasticInOut(moveTo(seconds, {x, position().y}), 0.3f), call([this] {
                              flying_ = false;
                              move_ = nullptr;
                              FlyEndHandler();
                          })}));
}

void FlyXObj::StopFly() {
    if (move_) stopAction(move_);
    move_ = nullptr;
}

void FlyXObj::SetEndX(float x) {
    StopFly();
    endX_ = x;
}

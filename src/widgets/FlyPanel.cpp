#include "widgets/FlyPanel.h"

#include "engine/Director.h"
#include "foundation/media/SoundFactory.h"

/// The way from the window's place to where nothing of it is seen.
Vec2 FlyPanel::edge(int side) const {
    switch (side) {
        case Top:
            return {0, SCR_H + size().h + 10 - position().y};
        case Left:
            return {-10 - size().w - position().x, 0};
        case Right:
            return {SCR_W + 10 - position().x, 0};
        default:
            return {};
    }
}

void FlyPanel::fly(float seconds, Vec2 from, Vec2 to, std::function<void()> end) {
    constexpr int kFlight = 110011;
    stopActions(kFlight);  // the end of a fly-out would hide it
    setDrift(from);
    run(sequence({ease::expoOut(drift(seconds, from, to)), call(std::move(end))}), kFlight);
    SoundFactory::OnPageFly();
}

void FlyPanel::FlyIn(float seconds, int side) {
    setVisible(true);
    fly(seconds, edge(side), {});
}

void FlyPanel::FlyOut(float seconds, int side) {
    fly(seconds, {}, edge(side), [this] { setVisible(false); });
}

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

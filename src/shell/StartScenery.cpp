#include "shell/StartScenery.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/Director.h"
#include "foundation/Func.h"
#include "foundation/media/AniMgr.h"
#include "widgets/Board.h"

static constexpr float kPi = std::numbers::pi_v<float>;

bool Arrival::step(float seconds) {
    if (x > stop) {
        speed = std::min(speed + acceleration * seconds, 225.f);
        x -= speed * seconds;
    }
    if (x > stop) return false;
    x = stop;
    return true;
}

StartScenery::StartScenery() : arrival_(SCR_W + 156, SCR_W / 2) {
    Board on(static_cast<Node*>(this));
    auto* sky = on.picture({SCR_W / 2, 384}, "tiankong.jpg", {.z = 0});
    sky->setScale((SCR_W + 50) / sky->size().w, 1);

    const std::pair<const char*, Vec2> clouds[] = {{"yun1.png", {96, 417}},  {"yun2.png", {303, 595}},
                                                   {"yun2.png", {648, 381}}, {"yun3.png", {307, 226}},
                                                   {"yun4.png", {735, 223}}, {"yun1.png", {995, 460}}};
    for (const auto& [frame, at] : clouds) clouds_.push_back(on.picture(at, frame));

    const auto strip = [&](const char* frame, float y, int z, float speed) {
        return Strip{on.put(make<TscAni>(frame), {0, y}, z), speed * 1.503f};
    };
    strips_ = {strip("shan.png", 103, 10, 37.5f), strip("caocong.png", 98, 20, 75),
               strip("diba2.png", 0, 60, 150), strip("qianjing.png", 0, 70, 300)};

    train_ = on.picture({arrival_.x, 160}, "lvpi1.png", {.z = 40});
    for (const float x : {97.f, 239.f}) AniMgr::NewAniRF(train_, x, 6.5f, "lvpi_", "lvpi_0001.png");

    const auto bird = [&](const char* name, const char* first, float phase) {
        auto* sprite = AniMgr::NewAniRF(nullptr, 1200, 535, name, first);
        add(sprite, 5);
        return Bird{sprite, phase};
    };
    birds_ = {bird("bird1_", "bird1_0001.png", 0), bird("bird2_", "bird2_0001.png", kPi / 2)};
}

void StartScenery::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
}

void StartScenery::fly(Bird& bird, float swing, float seconds) {
    swing_ += seconds * 2 / kPi;
    bird.phase += seconds * kPi;
    angle_ += seconds * (kPi / 4) / 1.5f;
    const float speed = haste_ * std::sin(bird.phase) + 200;
    Vec2 at = bird.sprite->position();
    if (bird.direction < 0 ? at.x < -230 : at.x > 1276) {
        bird.direction = -bird.direction;
        bird.sprite->setSkew({0, bird.direction > 0 ? 180.f : 0.f});
        at.y = 500;
        angle_ = Func::RandRangeNF(0, kPi);
        height_ = Func::RandRangeNF(80, 100);
        haste_ = Func::RandRangeNF(50, 100);
    }
    at.x = std::clamp(at.x + bird.direction * speed * seconds, -240.f, 1286.f);  // also after a night's sleep
    at.y += swing * 50 * seconds + height_ * std::sin(angle_) * seconds;
    bird.sprite->setPosition(at);
}

void StartScenery::update(float seconds) {
    fly(birds_[0], std::sin(swing_), seconds);
    fly(birds_[1], std::cos(swing_), seconds);
    if (!moving_) return;

    const bool there = arrival_.step(seconds);
    train_->setX(arrival_.x);
    if (there && !std::exchange(arrived_, true))
        for (const Strip& strip : strips_) strip.picture->SetSpeed(strip.speed);

    for (Sprite* cloud : clouds_) {
        const float x = cloud->position().x, half = cloud->size().w / 2;
        cloud->setX(x - half >= SCR_W ? -half : x + 10 * seconds);
    }
}

// The moving picture behind the start screen: sky, clouds, birds, and a train that arrives.
#pragma once

#include <array>

#include "widgets/Moving.h"

/// Brakes or speeds up so that it reaches its place at 225 points a second.
struct Arrival {
    float x, stop, speed = 100, acceleration;
    Arrival(float from, float to) : x(from), stop(to), acceleration(20312.5f / (from - to)) {}
    bool step(float seconds);  // true once it is there
};

class StartScenery : public Layer {
 public:
    StartScenery();
    void setOff() { moving_ = true; }  // the train comes, the clouds move
    void onEnter() override;
    void update(float seconds) override;

 private:
    struct Bird {
        Sprite* sprite;
        float phase, direction = -1;
    };
    void fly(Bird& bird, float swing, float seconds);

    struct Strip {
        TscAni* picture;
        float speed;  // once the train has arrived
    };
    std::array<Strip, 4> strips_;
    std::vector<Sprite*> clouds_;
    std::array<Bird, 2> birds_;
    Sprite* train_;
    Arrival arrival_;
    bool moving_ = false, arrived_ = false;
    float swing_ = 0, angle_ = 0, height_ = 90, haste_ = 50;  // of the birds' flight
};

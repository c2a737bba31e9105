#include "foundation/media/AniMgr.h"

#include "engine/Action.h"

namespace AniMgr {

static Sprite* start(Node* parent, float x, float y, const std::string& animation,
                     const std::string& firstFrame) {
    auto* sprite = make<Sprite>(firstFrame.empty() ? animation + "0001.png" : firstFrame);
    sprite->setPosition(x, y);
    if (parent) parent->add(sprite);
    return sprite;
}

Sprite* NewAniRF(Node* parent, float x, float y, const std::string& animation,
                 const std::string& firstFrame) {
    auto* sprite = start(parent, x, y, animation, firstFrame);
    if (animations::find(animation)) sprite->run(forever(animate(animation)));
    return sprite;
}

Sprite* NewAni(Node* parent, float x, float y, const std::string& animation, const std::string& firstFrame,
               std::function<void(Sprite*)> done) {
    auto* sprite = start(parent, x, y, animation, firstFrame);
    auto end = call([done = std::move(done)](Node* node) {
        if (done) done(static_cast<Sprite*>(node));
        else node->removeFromParent();
    });
    sprite->run(animations::find(animation) ? sequence({animate(animation), end}) : end);
    return sprite;
}

}  // namespace AniMgr

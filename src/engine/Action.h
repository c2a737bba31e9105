// Things that a node does over time. `node->run(...)`; each ends exactly on its target.
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/Node.h"

class Action : public Object {
 public:
    int tag = Node::kNoTag;
    virtual void start(Node* node) {
        node_ = node;
        elapsed_ = 0;
    }
    virtual void stop() { node_ = nullptr; }
    /// From 0 to 1; what a concrete action does with it. Actions without length get 1 once.
    virtual void progress(float t) = 0;
    virtual float duration() const = 0;
    /// Goes on by so many seconds. Returns what is left of them once the action is over, else a negative
    /// number.
    virtual float step(float seconds);

 protected:
    Node* node_ = nullptr;  // kept alive by the running action; null once stopped
    float elapsed_ = 0;
};

Action* moveTo(float seconds, Vec2 target);
Action* moveBy(float seconds, Vec2 way);  // several at once add up
Action* scaleTo(float seconds, float scale);
Action* rotateBy(float seconds, float degrees);
Action* fadeIn(float seconds);
Action* fadeOut(float seconds);
Action* blink(float seconds, int times);
Action* jumpBy(float seconds, Vec2 way, float height, int jumps);
Action* drift(float seconds, Vec2 from, Vec2 to);  // only the picture moves; see `Node::setDrift`
Action* delay(float seconds);
Action* call(std::function<void()> f);
Action* call(std::function<void(Node*)> f);  // with the node that ran it
Action* sequence(std::vector<Action*> parts);
Action* together(std::vector<Action*> parts);
Action* forever(Action* action);
/// Shows the frames of an animation of the animation cache; an unknown one is over at once.
Action* animate(const std::string& animation);

namespace ease {
Action* expoIn(Action* action);
Action* expoOut(Action* action);
Action* elasticInOut(Action* action, float period = 0.3f);
}  // namespace ease

/*
 * Runs actions on nodes and defines the kinds there are. Node::run() puts an action into one
 * shared list and starts it; stepActions() then hands it the seconds passed, and Action::step()
 * turns these into a share from 0 to 1 for progress(). A step's result says whether the action is
 * over and how much time it left, which is how a sequence passes time on to its next part.
 * Callbacks may run or stop actions in the middle of a step, so the list is walked by index and
 * stopped entries are blanked before they are erased.
 */
#include "engine/Action.h"

#include <algorithm>

#include "engine/FrameLists.h"
#include "engine/Sprite.h"

// ---- running

namespace {

struct Running {
    Ref<Action> action;  // null once over
    Ref<Node> node;
};

std::vector<Running>& running() {
    // Not deleted, so that the list can still be used while static objects are destroyed at exit.
    static auto* list = new std::vector<Running>;
    return *list;
}

void letGoAfterFrame(Object* object) {
    // The reference taken here is given up by the autorelease pool, so an action that stops itself
    // in its own callback isn't destroyed under the running code.
    object->retain();
    object->autorelease();
}

}  // namespace

Action* Node::run(Action* action, int tag) {
    if (!action) return nullptr;
    if (tag != kNoTag) action->tag = tag;
    // Listed before it starts, so that a stop during start() finds it. The first step comes later,
    // which means a call() doesn't fire inside run().
    running().push_back({action, this});
    ++actions_;
    action->start(this);
    return action;
}

size_t FrameLists::actions() { return running().size(); }

void FrameLists::stepActions(float seconds, size_t first) {
    // Entries from `first` on wait for a later call, so actions that callbacks add during this
    // loop aren't stepped at once.
    for (size_t i = 0; i < first; ++i) {
        // A copy, because run() in a callback may move the vector's storage; it also keeps action
        // and node alive during the step. A node that isn't running keeps its actions, but they
        // stand still.
        const Running now = running()[i];
        if (now.action && now.node->running_ && now.action->step(seconds) >= 0)
            now.node->stopAction(now.action);
    }
    std::erase_if(running(), [](const Running& entry) { return !entry.action; });
}

void FrameLists::stopActions(Node* node, const std::function<bool(const Action&)>& which) {
    if (!node->actions_) return;
    for (size_t i = 0; i < running().size(); ++i) {
        if (running()[i].node != node || !running()[i].action || !which(*running()[i].action)) continue;
        // The slot is emptied but stays, so the indices of a loop further up remain right, and a
        // nested stop doesn't meet this action a second time.
        const Running ended = std::exchange(running()[i], {});
        letGoAfterFrame(ended.action);
        letGoAfterFrame(ended.node);
        --node->actions_;
        ended.action->stop();
    }
}

void FrameLists::stopAllActions() {
    for (size_t i = 0; i < running().size(); ++i)
        if (Node* node = running()[i].node) node->stopAllActions();
}

void Node::stopAction(Action* action) {
    // The list holds just what was given to run(). A part of a sequence isn't found here, nor is
    // its tag in stopActions().
    FrameLists::stopActions(this, [=](const Action& other) { return &other == action; });
}

void Node::stopActions(int tag) {
    FrameLists::stopActions(this, [=](const Action& other) { return other.tag == tag; });
}

void Node::stopAllActions() {
    FrameLists::stopActions(this, [](const Action&) { return true; });
}

float Action::step(float seconds) {
    elapsed_ += seconds;
    const float length = duration();
    // With a duration of 0 this holds at once, so the division below isn't reached. For a duration
    // of 0.5 with 0.4 elapsed, a step of 0.25 gives progress(1) and returns 0.15.
    const bool done = elapsed_ >= length;
    progress(done ? 1 : elapsed_ / length);
    return done ? elapsed_ - length : -1;
}

// ---- kinds

namespace {

using Progress = std::function<void(float)>;

/// Most actions: `begin` looks at the node and answers with what to do at each moment.
class Timed : public Action {
 public:
    using Begin = std::function<Progress(Node*)>;
    Timed(float seconds, Begin begin) : seconds_(seconds), begin_(std::move(begin)) {}
    void start(Node* node) override {
        Action::start(node);
        // The node is looked at now and not when the action was made, so a later part of a
        // sequence begins where the earlier ones left the node. Each start makes new state, which
        // lets forever() repeat it.
        progress_ = begin_(node);
    }
    void progress(float t) override { progress_(t); }
    float duration() const override { return seconds_; }

 private:
    float seconds_;
    Begin begin_;
    Progress progress_;
};

Action* timed(float seconds, Timed::Begin begin) { return make<Timed>(seconds, std::move(begin)); }

/// On this grid sums of steps are exact, so that several moves at once end where they should.
float onGrid(float v) { return std::round(v * 256) / 256; }

/// Adds up with whatever else moves the node.
Action* moveAlong(float seconds, std::function<Vec2(float)> way) {
    return timed(seconds, [way = std::move(way)](Node* node) {
        return [=, done = Vec2{}](float t) mutable {
            Vec2 now = way(t);
            if (t != 1) now = {onGrid(now.x), onGrid(now.y)};
            // Just the difference since the last moment is added. For a way of 10, the shares 0.5
            // and 0.75 add 5 and then 2.5. The last moment isn't rounded, so the sum comes to the
            // whole way.
            node->setPosition(node->position() + (now - done));
            done = now;
        };
    });
}

Action* fade(float seconds, uint8_t from, uint8_t to) {
    return timed(seconds, [=](Node* node) {
        return [=](float t) {
            // An elastic easing goes below 0 and above 1; without the clamp the opacity would wrap
            // around in its byte.
            node->setOpacity(uint8_t(std::clamp(std::lround(from + (to - from) * t), 0l, 255l)));
        };
    });
}

/// Actions made of others count in seconds; under an easing they are driven by their share.
class Group : public Action {
 public:
    explicit Group(std::vector<Action*> parts) {
        for (Action* part : parts)
            if (part) parts_.push_back(part);
    }
    // Turns the share into seconds still to go: of 2 seconds with 0.5 elapsed, a share of 0.5
    // steps by 0.5. Parts can't run backwards, so where a curve swings back the group waits.
    void progress(float t) override { step(std::max(0.f, t * duration() - elapsed_)); }

 protected:
    std::vector<Ref<Action>> parts_;
};

class Sequence : public Group {
 public:
    using Group::Group;
    void start(Node* node) override {
        Group::start(node);
        now_ = 0;
        if (!parts_.empty()) parts_[0]->start(node);
    }
    void stop() override {
        Group::stop();
        // The current part is the one that needs stopping: earlier ones are over and later ones
        // haven't started.
        if (now_ < parts_.size()) parts_[now_]->stop();
    }
    float duration() const override {
        float sum = 0;
        for (auto& part : parts_) sum += part->duration();
        return sum;
    }
    float step(float seconds) override {
        elapsed_ += seconds;
        while (now_ < parts_.size()) {
            // What a part leaves goes to the next within the same step. With delays of 0.1 and
            // 0.2, a step of 0.25 leaves 0.15 for the second. An empty sequence is over at once
            // and returns all its time.
            seconds = parts_[now_]->step(seconds);
            if (seconds < 0 || !node_) return -1;  // not over, or stopped by its own callback
            if (++now_ < parts_.size()) parts_[now_]->start(node_);
        }
        return seconds;
    }

 private:
    size_t now_ = 0;
};

class Together : public Group {
 public:
    using Group::Group;
    void start(Node* node) override {
        Group::start(node);
        over_.assign(parts_.size(), false);
        for (auto& part : parts_) part->start(node);
    }
    void stop() override {
        Group::stop();
        for (auto& part : parts_) part->stop();
    }
    float duration() const override {
        float longest = 0;
        for (auto& part : parts_) longest = std::max(longest, part->duration());
        return longest;
    }
    float step(float seconds) override {
        elapsed_ += seconds;
        float left = seconds;
        for (size_t i = 0; i < parts_.size() && node_; ++i) {
            if (over_[i]) continue;
            const float rest = parts_[i]->step(seconds);
            over_[i] = rest >= 0;
            // The part that ends last leaves the least, and one still going makes the result
            // negative. With parts of 0.1 and 0.3, two steps of 0.2 return -1 and then 0.1.
            left = std::min(left, rest);
        }
        return node_ ? left : -1;
    }

 private:
    std::vector<bool> over_;
};

class Forever : public Group {
 public:
    using Group::Group;
    void start(Node* node) override {
        Group::start(node);
        for (auto& part : parts_) part->start(node);
    }
    void stop() override {
        Group::stop();
        for (auto& part : parts_) part->stop();
    }
    // An endless action has no length to give, so it adds nothing to the duration of a group
    // around it.
    float duration() const override { return 0; }
    float step(float seconds) override {
        for (auto& part : parts_) {
            const float rest = part->step(seconds), round = part->duration();
            // A part whose callback stopped this action must not be started again.
            if (rest < 0 || !node_) continue;
            part->start(node_);  // after a long pause one new round, not all that were missed
            // With a round of 0.5 and 1.3 left, the new round begins 0.3 in. A part without length
            // has no round to divide by and runs once per step.
            if (round > 0) part->step(std::fmod(rest, round));
        }
        return -1;
    }
};

class Eased : public Action {
 public:
    Eased(Action* inner, float (*curve)(float t, float period), float period)
        : inner_(inner), curve_(curve), period_(period) {}
    void start(Node* node) override {
        Action::start(node);
        inner_->start(node);
    }
    void stop() override {
        Action::stop();
        inner_->stop();
    }
    // The curves miss their ends slightly: expoOut gives 0.99902 at 1. Passing the ends through
    // unchanged brings the inner action exactly to its target.
    void progress(float t) override { inner_->progress(t <= 0 || t >= 1 ? t : curve_(t, period_)); }
    float duration() const override { return inner_->duration(); }

 private:
    Ref<Action> inner_;
    float (*curve_)(float, float);
    float period_;
};

Action* eased(Action* action, float (*curve)(float, float), float period = 0) {
    return action ? make<Eased>(action, curve, period) : nullptr;
}

}  // namespace

Action* moveTo(float seconds, Vec2 target) {
    return timed(seconds, [=](Node* node) {
        return [=, from = node->position()](float t) {
            // Sets the place outright, so unlike moveBy() it overrides other moves of the same
            // node.
            node->setPosition(t == 1 ? target : from + (target - from) * t);
        };
    });
}

Action* moveBy(float seconds, Vec2 way) {
    return moveAlong(seconds, [=](float t) { return way * t; });
}

Action* jumpBy(float seconds, Vec2 way, float height, int jumps) {
    return moveAlong(seconds, [=](float t) {
        const float part = t == 1 ? 0 : std::fmod(t * float(jumps), 1.f);
        // A parabola for each jump, 0 at both ends and `height` in the middle. With 2 jumps the
        // share 0.25 is halfway through the first, where 4 * 0.5 * 0.5 = 1.
        return way * t + Vec2{0, height * 4 * part * (1 - part)};
    });
}

Action* scaleTo(float seconds, float scale) {
    return timed(seconds, [=](Node* node) {
        return [=, x = node->scaleX(), y = node->scaleY()](float t) {
            if (t == 1) node->setScale(scale);
            else node->setScale(x + (scale - x) * t, y + (scale - y) * t);
        };
    });
}

Action* rotateBy(float seconds, float degrees) {
    return timed(seconds, [=](Node* node) {
        return [=, done = 0.f](float t) mutable {
            const float now = t == 1 ? degrees : onGrid(degrees * t);
            node->setRotation(node->rotation() + (now - done));
            done = now;
        };
    });
}

Action* fadeIn(float seconds) { return fade(seconds, 0, 255); }
Action* fadeOut(float seconds) { return fade(seconds, 255, 0); }

Action* blink(float seconds, int times) {
    return timed(seconds, [=](Node* node) {
        return [=, before = node->isVisible()](float t) {
            // Hidden in the first half of each blink, shown in the second. At the end the node
            // gets back the visibility it had at the start; if stopped earlier it keeps the last
            // one set.
            node->setVisible(t == 1 ? before : std::fmod(t * float(times), 1.f) > 0.5f);
        };
    });
}

Action* drift(float seconds, Vec2 from, Vec2 to) {
    return timed(seconds,
                 [=](Node* node) { return [=](float t) { node->setDrift(from + (to - from) * t); }; });
}

Action* delay(float seconds) {
    return timed(seconds, [](Node*) { return [](float) {}; });
}

Action* call(std::function<void()> f) {
    // The lambda takes a Node*, which selects the overload below and not this one again.
    return call([f = std::move(f)](Node*) {
        if (f) f();
    });
}

Action* call(std::function<void(Node*)> f) {
    return timed(0, [f = std::move(f)](Node* node) {
        return [=](float) {
            if (f) f(node);
        };
    });
}

Action* sequence(std::vector<Action*> parts) { return make<Sequence>(std::move(parts)); }
Action* together(std::vector<Action*> parts) { return make<Together>(std::move(parts)); }
Action* forever(Action* action) { return make<Forever>(std::vector{action}); }

Action* animate(const std::string& name) {
    std::vector<Ref<Frame>> pictures;
    float seconds = 0;
    int rounds = 1;
    if (const Animation* animation = animations::find(name)) {
        for (const auto& frame : animation->frames) pictures.push_back(frames::get(frame));
        rounds = std::max(1, animation->loops);
        seconds = animation->delay * float(pictures.size()) * float(rounds);
    }
    return timed(seconds, [=](Node* node) {
        return [=, sprite = dynamic_cast<Sprite*>(node)](float t) {
            const size_t count = pictures.size();
            if (!sprite || !count) return;
            // The last moment needs its own case, since the remainder would wrap to the first
            // picture. With 4 pictures and 2 rounds, the share 0.6 gives 4.8, so picture 0 of the
            // second round.
            Frame* now = pictures[t == 1 ? count - 1 : size_t(t * float(rounds) * float(count)) % count];
            if (sprite->frame() != now) sprite->setFrame(now);
        };
    });
}

namespace ease {

Action* expoIn(Action* action) {
    return eased(action, [](float t, float) { return std::exp2(10 * (t - 1)); });
}

Action* expoOut(Action* action) {
    return eased(action, [](float t, float) { return 1 - std::exp2(-10 * t); });
}

Action* elasticInOut(Action* action, float period) {
    return eased(
        action,
        [](float t, float p) {
            // Both halves meet at 0.5: there u is 0 and the sine is -1, so wave is -0.5. The
            // period is a divisor and must not be 0.
            const float u = t * 2 - 1, wave = std::sin((u - p / 4) * 2 * float(M_PI) / p) / 2;
            return u < 0 ? -std::exp2(10 * u) * wave : std::exp2(-10 * u) * wave + 1;
        },
        period);
}

}  // namespace ease

#include "Stage.h"

struct Actions : Stage {
    Node* node = make<Node>();
    int calls = 0;
    Action* count() {
        return call([this] { ++calls; });
    }
    void SetUp() override { director::scene()->add(node); }
};

TEST_F(Actions, EndExactlyAndCallBackOnce) {
    for (float seconds : {1.f, 0.f}) {
        calls = 0;
        node->setPosition(3, 4);
        node->run(sequence({ease::expoOut(moveTo(seconds, {123.4f, 56.7f})), count()}));
        pass(seconds / 2);
        EXPECT_EQ(calls, 0);
        pass(seconds / 2 + 0.1f);
        EXPECT_EQ(node->position(), (Vec2{123.4f, 56.7f}));
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(Actions, RemovalStopsThemWithoutTheirCallback) {
    const Ref<Node> held = node;
    node->run(sequence({moveTo(1, {100, 0}), count()}));
    pass(0.5f);
    node->removeFromParent();
    director::scene()->add(node);
    pass(2);
    EXPECT_EQ(calls, 0);
    EXPECT_NEAR(node->position().x, 50, 1);
}

TEST_F(Actions, ACallbackMayStopItsOwnSequence) {
    node->run(sequence({call([this] { node->stopAllActions(); }), count()}));
    node->run(sequence({delay(0.1f), call([](Node* n) { n->removeFromParent(); }), count()}));
    pass(1);
    EXPECT_EQ(calls, 0);
}

TEST_F(Actions, MovesAddUp) {
    node->run(moveBy(0.3f, {180, 0}));
    pass(0.1f);
    node->run(moveBy(0.3f, {180, 0}));
    pass(1);
    EXPECT_EQ(node->position(), (Vec2{360, 0}));
}

TEST_F(Actions, WaitOutsideTheScene) {
    auto* child = make<Node>();
    child->run(moveTo(1, {100, 0}));
    pass(2);
    node->add(child);
    pass(0.5f);
    EXPECT_NEAR(child->position().x, 50, 1);
}

TEST_F(Actions, HiddenNodesGoOn) {
    auto* hidden = make<Probe>();
    hidden->setVisible(false);
    hidden->scheduleUpdate();
    hidden->run(moveTo(1, {100, 0}));
    node->add(hidden);
    pass(1.1f);
    EXPECT_GT(hidden->updated, 10);
    EXPECT_EQ(hidden->position(), (Vec2{100, 0}));
}

TEST_F(Actions, StopByTagLeavesTheNodeWhereItIs) {
    node->run(moveBy(1, {100, 0}), 7);
    Action* up = node->run(moveBy(1, {0, 100}));
    pass(0.5f);
    node->stopActions(7);
    node->stopActions(7);
    pass(1);
    EXPECT_NEAR(node->position().x, 50, 1);
    EXPECT_EQ(node->position().y, 100);
    node->stopAction(up);
}

TEST_F(Actions, JumpsAndFades) {
    node->run(jumpBy(1, {0, 0}, 15, 2));
    node->run(fadeOut(1));
    pass(0.25f);
    EXPECT_NEAR(node->position().y, 15, 0.5);
    EXPECT_NEAR(node->opacity(), 191, 2);
    pass(0.25f);
    EXPECT_NEAR(node->position().y, 0, 0.5);
    pass(1);
    EXPECT_EQ(node->position(), Vec2{});
    EXPECT_EQ(node->opacity(), 0);
}

TEST_F(Actions, ForeverDoesNotMakeUpForAPause) {
    node->run(forever(sequence({delay(0.1f), count()})));
    director::step(60);
    EXPECT_LE(calls, 2);
    pass(1);
    EXPECT_GE(calls, 9);
}

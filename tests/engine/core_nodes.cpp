#include "Stage.h"

using Nodes = Stage;

TEST_F(Nodes, EnterBeforeAddReturns) {
    auto* child = make<Probe>();
    child->setVisible(false);
    child->whenEntering = [=] { child->add(make<Node>()); };
    director::scene()->add(child);
    EXPECT_EQ(child->children().size(), 1u);
}

TEST_F(Nodes, ChildrenAddedWhileEnteringEnterOnce) {
    struct Builder : Node {
        Probe *before = make<Probe>(), *after = make<Probe>(), *inner = make<Probe>();
        void onEnter() override {
            before->add(inner);
            add(before);
            Node::onEnter();
            add(after);
        }
    };
    auto* node = make<Builder>();
    director::scene()->add(node);
    for (const Probe* child : {node->before, node->after, node->inner}) EXPECT_EQ(child->entered, 1);
}

TEST_F(Nodes, EnterAndExitFollowTheParent) {
    auto* child = make<Probe>();
    const Ref<Node> parent = make<Node>();
    parent->add(child);
    EXPECT_EQ(child->entered, 0);
    director::scene()->add(parent);
    parent->removeFromParent();
    EXPECT_EQ(child->exited, 1);
    director::scene()->add(parent);
    EXPECT_EQ(child->entered, 2);
    EXPECT_EQ(child->exited, 1);
}

TEST_F(Nodes, RemovedOnesLiveToTheEndOfTheFrame) {
    bool dead = false;
    auto* node = make<Probe>();
    node->whenDying = [&] { dead = true; };
    director::scene()->add(node);
    director::step(0);
    ASSERT_FALSE(dead);
    node->removeFromParent();
    EXPECT_FALSE(dead);
    director::step(0);
    EXPECT_TRUE(dead);
}

TEST_F(Nodes, UpdatingNodesMayRemoveEachOther) {
    const Ref<Probe> a = make<Probe>(), b = make<Probe>();
    for (auto& [one, other] : {std::pair{a, b}, {b, a}}) {
        director::scene()->add(one);
        one->scheduleUpdate();
        one->whenUpdating = [other = other.get()] { other->removeFromParent(); };
    }
    director::step(0.1f);
    EXPECT_EQ(a->updated + b->updated, 1);
}

TEST_F(Nodes, DrawingOrderFollowsZThenArrival) {
    auto *parent = make<Node>(), *a = make<Node>(), *b = make<Node>(), *c = make<Node>();
    parent->add(a);
    parent->add(b);
    parent->add(c, -1);
    const auto order = [&] {
        return std::vector<Node*>(parent->children().begin(), parent->children().end());
    };
    EXPECT_EQ(order(), (std::vector{c, a, b}));
    a->setZ(1);
    EXPECT_EQ(order(), (std::vector{c, b, a}));
    b->setZ(1);
    EXPECT_EQ(order(), (std::vector{c, a, b}));
}

TEST_F(Nodes, PlacesOfChildren) {
    const auto near = [](Vec2 a, Vec2 b) { return a.distance(b) < 0.01f; };
    auto* layer = make<Layer>();
    layer->setScale(0.8f);
    EXPECT_PRED2(near, layer->localToWorld({480, 320}), (Vec2{480, 320}));
    EXPECT_PRED2(near, layer->localToWorld({0, 0}), (Vec2{96, 64}));
    EXPECT_PRED2(near, layer->worldToLocal({96, 64}), (Vec2{0, 0}));

    auto* map = make<Layer>();
    map->setSize({27488, 11522});
    map->setAnchor({0, 1});
    map->setScale(0.5f);
    EXPECT_PRED2(near, map->localToWorld({100, 11422}), (Vec2{50, 11472}));

    Node *cell = make<Layer>(), *child = make<Node>();
    cell->setPosition(100, 100);
    cell->add(child);
    cell->setSize({540, 39});
    EXPECT_PRED2(near, child->localToWorld({0, 0}), (Vec2{100, 100}));

    // Turning is clockwise; 180 degrees of skew mirror about the anchor.
    auto* box = make<Node>();
    box->setSize({100, 50});
    box->setRotation(90);
    EXPECT_PRED2(near, box->localToWorld({10, 0}), (Vec2{0, -10}));
    box->setRotation(0);
    box->setAnchor({0, 1});
    box->setSkew({0, 180});
    EXPECT_PRED2(near, box->localToWorld({30, 50}), (Vec2{-30, 0}));
    EXPECT_NEAR(box->box().x, -100, 0.01);
    box->setSkew({180, 0});
    EXPECT_PRED2(near, box->localToWorld({30, 40}), (Vec2{30, 10}));
}

TEST_F(Nodes, WeakHandlesAndCallbacksOutliveNothing) {
    auto* node = new Node;
    const Weak<Node> weak = node;
    int calls = 0;
    auto callback = weakly(node, [&] { ++calls; });
    callback();
    node->release();
    callback();
    EXPECT_EQ(weak.get(), nullptr);
    EXPECT_EQ(calls, 1);
}

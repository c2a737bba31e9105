// What a frame step walks beside the tree: updating nodes and running actions. Only the engine itself uses it.
#pragma once

#include "engine/Node.h"

struct FrameLists {
    static void enlist(Node* node);  // keeps the list of updating nodes in step with the node's state
    static void updateAll(float seconds);

    static void run(Node* node, Action* action);
    template <class Which>
    static void stop(Node* node, Which which);
    static void stepActions(float seconds);
    static void clear();

    /// Touch listeners that are shown, front to back.
    static void listeners(Node* root, Vec2 at, std::vector<Ref<Node>>& out);
};

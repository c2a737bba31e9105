// What a frame step walks beside the tree: updating nodes and running actions. Only the engine itself uses
// it.
#pragma once

#include "engine/Node.h"

struct FrameLists {
    static void enlist(Node* node);  // keeps the list of updating nodes in step with the node's state
    static void update(float seconds);
    static size_t actions();  // how many there are, in the order in which they began
    static void stepActions(float seconds, size_t first);  // only so many
    static void stopActions(Node* node, const std::function<bool(const Action&)>& which);
    static void stopAllActions();  // of all nodes

    /// Touch listeners that are shown and admit this point, front to back.
    static void listeners(Node* root, Vec2 at, std::vector<Ref<Node>>& out);

    /// Nodes that are drawn, back to front, whether on the design screen or beside it.
    struct Seen {
        Ref<Node> node;
        Rect box;  // on the screen
    };
    static void seen(Node* node, std::vector<Seen>& out, const Transform& parent = {}, float fade = 1);
};

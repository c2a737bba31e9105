// A list that scrolls by dragging, with rows made on demand. Row 0 stands at the bottom.
#pragma once

#include <optional>

#include "engine/Sprite.h"

class TableView : public Node {
 public:
    struct Source {
        std::function<int()> count;
        std::function<Size(int)> rowSize;
        std::function<Node*(int row, Node* reusable)> row;  // `reusable` may be null
    };
    TableView(Size size, Source source);
    void reload();
    float offset() const;  // of the content; smallest: view height - content height
    void setOffset(float y);
    float smallestOffset() const;

    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override { touchEnded(touch); }

 private:
    void showRows();

    Source source_;
    Node* content_ = nullptr;
    std::vector<float> bottoms_{0};  // of each row, and the top of the last one
    std::map<int, Ref<Node>> rows_;  // that can be seen
    std::vector<Ref<Node>> spare_;
    float dragFrom_ = 0;
    std::optional<int> finger_;  // the one that drags; others may rest, or go with it
};

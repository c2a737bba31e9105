// The quest line at the left edge: what to do next, how far it has come, and the award when it is done.
#pragma once

#include "widgets/Board.h"

class MainQuestLabel : public Node {
 public:
    MainQuestLabel();
    /// Shows the player's first quest; hidden without one.
    void Refresh();
    void fold(bool folded);

 private:
    Node* content_;
    MyLabelTTF *name_, *progress_;
    MyButton *get_, *fold_;
    bool folded_ = false;
};

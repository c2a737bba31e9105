// The page on which the player chooses two trains that become one: a main train in service, and one from the
// garage that goes into it.
#pragma once

#include "foundation/Constants.h"
#include "ui/captain/TrainJoining.h"
#include "widgets/Board.h"

class TrainJoinPage : public Node, private Board {
 public:
    explicit TrainJoinPage(TrainJoining::Way way);
    void refresh();
    void clear();  // no train is chosen

 private:
    void showSlot(Node* slot, const TrainData* train);
    void chooseMain();
    void chooseSecond();
    void join();

    const TrainJoining::Way way_;
    int main_ = InvalidID, second_ = InvalidID;
    Node *mainSlot_, *secondSlot_;
    MyLabelTTF *hint_, *coupons_, *money_;
    MyButton *chooseSecond_, *join_;
};

// What the train at the platform carries. Comes in with the first goods aboard, and leaves with the last.
#pragma once

#include "data/TrainData.h"
#include "widgets/Board.h"
#include "widgets/FlyPanel.h"

class TrainTipsUI : public FlyPanel {
 public:
    explicit TrainTipsUI(bool inOneRow);
    /// Null without one to tell of.
    void setData(const Railway& railway, const TrainData* train);

 private:
    void showLoad(const Railway& railway, const TrainData& train);

    enum { Prestige, Token, Transit, Passengers, Cargo };
    MyLabelTTF* values_[5];
};

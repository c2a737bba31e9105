// One table of awards for ranking points. Opened with its board and its number there.
#pragma once

#include "player/GameDialog.h"

class ToplistScoreAwardPanel : public GameDialog {
 public:
    ToplistScoreAwardPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void SetAward(int board, int table);

    MyLabelTTF* header_ = nullptr;
    Node* rows_ = nullptr;
};

// One table of awards for ranking points. Opened with its board and its number there.
#pragma once

#include "panel/ToplistScoreAwardPanel.h"
#include "player/GameDialog.h"

class ToplistScoreAwardPanel : public GameDialogWith<panel::ToplistScoreAwardPanel> {
 public:
    ToplistScoreAwardPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;
    void SetAward(int board, int table);

    MyLabelTTF* header_ = nullptr;
    Node* rows_ = nullptr;
};

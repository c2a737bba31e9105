// The ranking of the fight groups and the champions of past seasons; here a group is founded.
#pragma once

#include "player/GameDialog.h"

class FightGroupTopListPanel : public GameDialog {
 public:
    FightGroupTopListPanel() : GameDialog(Entry::Appears) {}

 private:
    struct Row;
    class GroupCell;

    void build() override;
    void opened() override;
    void refresh() override;
    void choose(int tab);

    Tabs* tabs_ = nullptr;
    Node* buttons_ = nullptr;  // of both lists
    MyButton* create_ = nullptr;
    MyPageList<Row>*topList_ = nullptr, *winList_ = nullptr;
    TabPage* shop_ = nullptr;
};

// Picture pages that explain the zone. At the first visit they are a guide, to be read to the end of its
// first tab.
#pragma once

#include "panel/NaHelpPanel.h"
#include "player/GameDialog.h"

class NaHelpPanel : public GameDialogWith<panel::NaHelpPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void turnTo(int page);

    int page_ = 0;
    bool read_ = false;  // whoever has said so may close it, also when no answer comes
    Tabs* tabs_ = nullptr;
    Node* picture_ = nullptr;
    MyButton *previous_ = nullptr, *next_ = nullptr, *done_ = nullptr;
    MyLabelTTF* counter_ = nullptr;
};

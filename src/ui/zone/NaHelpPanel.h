// Picture pages that explain the zone. At the first visit they are a guide, to be read to the end of its
// first tab.
#pragma once

#include "player/GameDialog.h"

class NaHelpPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    void turnTo(int page);

    bool guide_ = false;
    int page_ = 0;
    Tabs* tabs_ = nullptr;
    Node* picture_ = nullptr;
    MyButton *previous_ = nullptr, *next_ = nullptr, *done_ = nullptr;
    MyLabelTTF* counter_ = nullptr;
};

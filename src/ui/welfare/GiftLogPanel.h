// The presents that a player has sent and received in one of the gift shops.
#pragma once

#include "panel/GiftLogPanel.h"
#include "ui/main/LogLine.h"

class GiftLogPanel : public GameDialogWith<panel::GiftLogPanel> {
 public:
    GiftLogPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;
    void choose(int tab);
    void ask(int page);  // of the chosen tab

    int shop_ = 0;  // a GIFTLOG_TYPE_
    Tabs* tabs_ = nullptr;
    MyPageList<LogLine>* lists_[2] = {};  // sent, received
    bool known_[2] = {};
};

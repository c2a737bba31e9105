// Asks for whom a present is, and sends it there.
#pragma once

#include "player/GameDialog.h"

struct Present {
    std::string name, price;
    std::function<void(int receiver)> send;
    bool onlyForOthers = false;
};

class GiftSendPanel : public GameDialog {
 public:
    GiftSendPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void ask();

    Present present_;
    MyInput* receiver_ = nullptr;
};

// Asks for whom a present is, and sends it there.
#pragma once

#include "ui/main/PlayerIdBox.h"

struct Present {
    std::string name, price;
    std::function<void(int receiver)> send;
    bool onlyForOthers = false;
};

class GiftSendPanel : public PlayerIdBox {
 public:
    GiftSendPanel();
    void open(const PanelArgs& args) override;

 private:
    void take(int receiver) override;

    Present present_;
};

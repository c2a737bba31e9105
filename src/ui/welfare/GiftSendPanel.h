// Asks for whom a present is, and sends it there.
#pragma once

#include "panel/GiftSendPanel.h"
#include "ui/main/PlayerIdBox.h"

class GiftSendPanel : public GameDialogWith<panel::GiftSendPanel, PlayerIdBox> {
 public:
    GiftSendPanel();

 private:
    void take(int receiver) override;
};

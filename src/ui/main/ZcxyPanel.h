// The user agreement and the privacy policies, read in the game.
#pragma once

#include "panel/ZcxyPanel.h"
#include "player/GameDialog.h"
#include "ui/main/PolicySheet.h"

class ZcxyPanel : public GameDialogWith<panel::ZcxyPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;

    Policy policy_ = Policy::UserAgreement;
    Node* sheet_ = nullptr;
};

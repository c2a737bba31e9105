// The user agreement and the privacy policies, read in the game.
#pragma once

#include "player/GameDialog.h"
#include "ui/main/PolicySheet.h"

class ZcxyPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    Policy policy_ = Policy::UserAgreement;
    Node* sheet_ = nullptr;
};

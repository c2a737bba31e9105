// Another skill for one of a captain's slots, chosen among those that he doesn't have.
#pragma once

#include "player/GameDialog.h"

class CaptainRandomSkillPanel : public GameDialog {
 public:
    CaptainRandomSkillPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void next();
    void confirm();

    int captain_ = InvalidID, slot_ = 0;
    std::vector<int> skills_;
    size_t position_ = 0;
    const StaticCaptainSkillBean* shown_ = nullptr;
    MyLabelTTF *slotName_ = nullptr, *skillName_ = nullptr, *price_ = nullptr;
};

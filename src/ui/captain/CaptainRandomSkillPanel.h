// Another skill for one of a captain's slots, chosen among those that he doesn't have.
#pragma once

#include "panel/CaptainRandomSkillPanel.h"
#include "player/GameDialog.h"

class CaptainRandomSkillPanel : public GameDialogWith<panel::CaptainRandomSkillPanel> {
 public:
    CaptainRandomSkillPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;
    void next();
    void confirm();

    std::vector<int> skills_;
    size_t position_ = 0;
    const StaticCaptainSkillBean* shown_ = nullptr;
    MyLabelTTF *slotName_ = nullptr, *skillName_ = nullptr, *price_ = nullptr;
};

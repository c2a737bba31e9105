// One captain: his name, the train he dreams of, and what he can do.
#pragma once

#include "panel/CaptainSkillPanel.h"
#include "player/GameDialog.h"

class CaptainSkillPanel : public GameDialogWith<panel::CaptainSkillPanel> {
 public:
    struct Row;

 private:
    void build() override;
    void refresh() override;
    void rename();
    void setDream();
    void addSkill();

    MyLabelTTF *kind_ = nullptr, *name_ = nullptr, *dream_ = nullptr;
    Sprite* figure_ = nullptr;
    MyButton* addSkill_ = nullptr;
    MyPageList<Row>* skills_ = nullptr;
};

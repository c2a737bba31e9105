// One captain: his name, the train he dreams of, and what he can do.
#pragma once

#include "player/GameDialog.h"

class CaptainSkillPanel : public GameDialog {
 public:
    struct Row;

    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    void rename();
    void setDream();
    void addSkill();

    int captain_ = InvalidID;
    MyLabelTTF *kind_ = nullptr, *name_ = nullptr, *dream_ = nullptr;
    Sprite* figure_ = nullptr;
    MyButton* addSkill_ = nullptr;
    MyPageList<Row>* skills_ = nullptr;
};

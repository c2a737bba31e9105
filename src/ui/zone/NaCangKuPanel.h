// What lies in one warehouse: to throw away, or to turn into score.
#pragma once

#include "player/GameDialog.h"
#include "ui/zone/ZoneParts.h"

class NaCangKuPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int building_ = 0;
    std::string search_;
    Title* title_ = nullptr;
    MyLabelTTF* fill_ = nullptr;
    MyPageList<CargoSlot>* list_ = nullptr;
};

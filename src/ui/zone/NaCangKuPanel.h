// What lies in one warehouse: to throw away, or to turn into score.
#pragma once

#include "panel/NaCangKuPanel.h"
#include "player/GameDialog.h"
#include "ui/zone/ZoneParts.h"

class NaCangKuPanel : public GameDialogWith<panel::NaCangKuPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;

    std::string search_;
    Title* title_ = nullptr;
    MyLabelTTF* fill_ = nullptr;
    MyPageList<CargoSlot>* list_ = nullptr;
};

// Asks how many: to buy, sell, make, load or draw. For its own purposes it sends the request, too; the others
// hand over a function that gets the number.
#pragma once

#include "panel/InputNumPanel.h"
#include "player/GameDialog.h"

class InputNumPanel : public GameDialogWith<panel::InputNumPanel> {
 public:
    InputNumPanel() : GameDialogWith(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;

    void add(int step);
    void set(int number);
    int typed() const;
    void onCheckNum();
    void onClickOK();
    void doOk(int number, int answer);

    int most_ = 0;
    MyInput* number_ = nullptr;
    MyLabelTTF *heading_ = nullptr, *weight_ = nullptr;
};

// One round of a fight group: both sides with their members' incomes, and how it ended.
#pragma once

#include "net/Messages.h"
#include "widgets/Dialog.h"

class FightGroupRoundCellRenderer : public BoardCell<CGFightGroupOppRes> {
 public:
    void show(int, const CGFightGroupOppRes* round) override;

 private:
    void showSide(float left, const std::string& name, int score, const BigNum& total,
                  const std::vector<CGFightGroupMemberElement>& members);
};

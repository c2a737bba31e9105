// The secure pass, which guards what gives things away: the player sets one, or changes it.
#pragma once

#include "player/GameDialog.h"

class LockPanel : public GameDialog {
    void build() override;
    void refresh() override;
    void OnClickOK();

    std::vector<Board> pages_;         // without a pass yet, and with one
    std::vector<MyInput*> inputs_[2];  // old pass (where there is one), new pass, new pass again
    int page() const { return hub().info.HasLock != 0; }
};

// What the members buy together, one goods a page. Opened by the counters' arrival.
#pragma once

#include "player/GameDialog.h"

class AllianceGroupBuyPanel : public GameDialog {
 public:
    AllianceGroupBuyPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;

    MyLabelTTF* period_ = nullptr;
    MyPageList<int>* list_ = nullptr;
};

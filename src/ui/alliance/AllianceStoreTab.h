// The tab on which members buy trains for honour, from a stock that they share.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceStoreTab : public TabPage {
    void build() override;
    void opened() override;
    void refresh() override;
    void startOver();

    bool free_ = true, reserved_ = true;  // the goods that are shown, unless one is searched for
    std::string search_;
    MyLabelTTF *honour_ = nullptr, *level_ = nullptr;
    MyPageList<int>* list_ = nullptr;
};

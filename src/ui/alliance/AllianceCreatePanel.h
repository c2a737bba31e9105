// Founding an alliance: its name, what it says about itself, its size, and what that costs.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceCreatePanel : public GameDialog {
    void build() override;
    void refresh() override;
    void OnClickCreate();

    int members_ = alliance::SizeChoice::kStep;
    alliance::SizeChoice sizes_;
    MyInput *name_ = nullptr, *desc_ = nullptr;
    MyLabelTTF *price_ = nullptr, *upkeep_ = nullptr;
};

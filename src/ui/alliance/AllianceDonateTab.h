// The tab on which a member gives gold, tokens or crystals, a few times a day, each time for more.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceDonateTab : public TabPage {
    void build() override;
    void opened() override { hub().reqAllianceDonate(); }
    void refresh() override;

    struct Column {
        int kind;
        MyLabelTTF *honour, *activity, *price;
        MyButton* donate;
    };
    std::vector<Column> columns_;
    MyLabelTTF *left_ = nullptr, *activity_ = nullptr;
};

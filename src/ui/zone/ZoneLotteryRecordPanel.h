// What the player drew of one `NA_RECORD_` kind, and when.
#pragma once

#include "player/GameDialog.h"

class ZoneLotteryRecordPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void opened() override;

    int kind_ = 0;
    MyPageList<std::string>* list_ = nullptr;
};

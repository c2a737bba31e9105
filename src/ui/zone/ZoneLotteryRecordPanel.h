// What the player drew of one `NA_RECORD_` kind, and when.
#pragma once

#include "panel/ZoneLotteryRecordPanel.h"
#include "player/GameDialog.h"

class ZoneLotteryRecordPanel : public GameDialogWith<panel::ZoneLotteryRecordPanel> {
 private:
    void build() override;
    void opened() override;

    MyPageList<std::string>* list_ = nullptr;
};

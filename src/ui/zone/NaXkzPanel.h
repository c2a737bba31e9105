// What each station's permit costs, what it offers, and what is going on there.
#pragma once

#include "player/GameDialog.h"

class NaXkzPanel : public GameDialog {
    void build() override;
    void opened() override;
    void refresh() override;

    std::vector<NaXkzData> rows_;
    std::string search_;
    MyPageList<NaXkzData>* list_ = nullptr;
};

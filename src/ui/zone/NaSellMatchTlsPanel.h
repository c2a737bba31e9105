// The ranking of the sell match: who has turned the most cargo into score.
#pragma once

#include "player/GameDialog.h"

class NaSellMatchTlsPanel : public GameDialog {
    void build() override;
    void opened() override { fetch(CGNaSellMatchInfoReq{}, match_); }
    void refresh() override;

    std::optional<CGNaSellMatchInfoRes> match_;
    MyPageList<CGNaSellMatchTlsElement>* list_ = nullptr;
    MyLabelTTF* score_ = nullptr;
};

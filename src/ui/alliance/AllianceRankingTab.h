// The tab on which all alliances stand by this week's contributions.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceRankingTab : public TabPage {
    void build() override;
    void opened() override { hub().ReqAlliedList(1); }
    void refresh() override;

    MyPageList<PlayerCard>* list_ = nullptr;
};

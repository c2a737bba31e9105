// The tab on which all alliances stand by this week's contributions.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceRankingTab : public TabPage {
    void build() override;
    void refresh() override;

    MyPageList<PlayerCard>* list_ = nullptr;
};

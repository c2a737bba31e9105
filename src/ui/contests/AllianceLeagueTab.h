// The tab on which the alliances of the league stand, with the ways to its reports, members and shop.
#pragma once

#include "player/GameDialog.h"
#include "ui/ranking/PlayerCard.h"

class AllianceLeagueTab : public TabPage {
    void build() override;
    void opened() override;
    void refresh() override;

    MyPageList<PlayerCard>* list_ = nullptr;
    MyLabelTTF* round_ = nullptr;
    MyButton *reports_ = nullptr, *members_ = nullptr;
};

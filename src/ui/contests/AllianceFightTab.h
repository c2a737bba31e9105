// The tab with the stations that alliances fight for.
#pragma once

#include "player/GameDialog.h"

class AllianceFightTab : public TabPage {
    void build() override;
    void opened() override;
    void refresh() override;

    MyPageList<AllianceStationFightSignData>* list_ = nullptr;
};

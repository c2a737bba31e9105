// The tab of the alliance's members: to visit them, and for officers to remove them.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceMemberListUI : public TabPage {
    void build() override;
    void refresh() override;

    MyPageList<PlayerCard>* list_ = nullptr;
};

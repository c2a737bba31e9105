// All alliances, for a player who has none: to search, to apply to, or to found another.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceListUI : public GameDialog {
    void build() override;
    void opened() override { search_->Reset(); }
    void refresh() override;
    void OnClickFindAlliance();

    MyInput* search_ = nullptr;
    MyPageList<PlayerCard>* list_ = nullptr;
};

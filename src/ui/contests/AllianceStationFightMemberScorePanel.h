// What each member has scored at one station. Opened with the station and a page of the list.
#pragma once

#include "panel/AllianceStationFightMemberScorePanel.h"
#include "player/GameDialog.h"
#include "ui/ranking/PlayerCard.h"

class AllianceStationFightMemberScorePanel
    : public GameDialogWith<panel::AllianceStationFightMemberScorePanel> {
 public:
    AllianceStationFightMemberScorePanel() : GameDialogWith(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;

    MyLabelTTF* score_ = nullptr;
    MyPageList<PlayerCard>* list_ = nullptr;
};

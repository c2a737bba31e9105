// The alliances that fight together, with their scores at the team's stations. Opened with the player's own
// team, or from a station's ranking with the helpers of another, which can only be looked at.
#pragma once

#include "panel/AllianceStationFightTeamPanel.h"
#include "player/GameDialog.h"

class AllianceStationFightTeamPanel : public GameDialogWith<panel::AllianceStationFightTeamPanel> {
 public:
    struct Row;
    AllianceStationFightTeamPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void OnClickInvite();

    MyPageList<Row>* list_ = nullptr;
    MyLabelTTF* stations_[AllianceStationFight::kMostStations]{};
    MyButton *invite_ = nullptr, *quit_ = nullptr;
    MyInput* leaderId_ = nullptr;
};

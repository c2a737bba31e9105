// The alliances that fight together, with their scores at the team's stations. Opened with the player's own
// team, or from a station's ranking with the helpers of another, which can only be looked at.
#pragma once

#include "player/GameDialog.h"

class AllianceStationFightTeamPanel : public GameDialog {
 public:
    struct Row;
    AllianceStationFightTeamPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;
    void OnClickInvite();

    std::optional<CGAllianceStationFightGroupRes> team_;
    std::vector<CGAsfHelperElement> helpers_;
    MyPageList<Row>* list_ = nullptr;
    MyLabelTTF* stations_[AllianceStationFight::kMostStations]{};
    MyButton *invite_ = nullptr, *quit_ = nullptr;
    MyInput* leaderId_ = nullptr;
};

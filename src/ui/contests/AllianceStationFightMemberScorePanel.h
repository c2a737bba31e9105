// What each member has scored at one station. Opened with the station and a page of the list.
#pragma once

#include "player/GameDialog.h"
#include "ui/ranking/PlayerCard.h"

class AllianceStationFightMemberScorePanel : public GameDialog {
 public:
    AllianceStationFightMemberScorePanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int station_ = 0;
    CGAllianceStationFightMemberInfoRes page_;
    MyLabelTTF* score_ = nullptr;
    MyPageList<PlayerCard>* list_ = nullptr;
};

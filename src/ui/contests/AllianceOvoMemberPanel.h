// The members of the alliance, whom its leader or manager sends into the day's match. Opened with their list.
#pragma once

#include "panel/AllianceOvoMemberPanel.h"
#include "player/GameDialog.h"
#include "ui/ranking/PlayerCard.h"

class AllianceOvoMemberPanel : public GameDialogWith<panel::AllianceOvoMemberPanel> {
 public:
    AllianceOvoMemberPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void reqAllianceOvoSend(int playerId);

    std::vector<CGAllianceOvoMemberListElement> members_;
    MyPageList<PlayerCard>* list_ = nullptr;
};

// Who has bought one goods of the group buy, or what each member has spent on it. Opened with either reply.
#pragma once

#include "panel/AllianceGroupBuyNamelistPanel.h"
#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceGroupBuyNamelistPanel : public GameDialogWith<panel::AllianceGroupBuyNamelistPanel> {
 public:
    AllianceGroupBuyNamelistPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;

    MyPageList<PlayerCard>* list_ = nullptr;
};

// Who has bought one goods of the group buy, or what each member has spent on it. Opened with either reply.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceGroupBuyNamelistPanel : public GameDialog {
 public:
    AllianceGroupBuyNamelistPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;

    MyPageList<PlayerCard>* list_ = nullptr;
};

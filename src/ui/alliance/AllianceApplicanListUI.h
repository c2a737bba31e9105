// Those who ask to join the alliance: to approve or refuse one by one, or to refuse all.
#pragma once

#include "player/GameDialog.h"
#include "ui/alliance/AllianceParts.h"

class AllianceApplicanListUI : public GameDialog {
 public:
    AllianceApplicanListUI() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;

    MyPageList<PlayerCard>* list_ = nullptr;
};

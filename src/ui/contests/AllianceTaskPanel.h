// The task at which all members of an alliance work: its lines, its ranking, and the stamps for what was
// reached. Opened with how things stand.
#pragma once

#include "panel/AllianceTaskPanel.h"
#include "player/GameDialog.h"
#include "ui/ranking/PlayerCard.h"

class OwnRankCard;

class AllianceTaskPanel : public GameDialogWith<panel::AllianceTaskPanel> {
 public:
    AllianceTaskPanel() : GameDialogWith(Entry::Appears) {}

 private:
    enum Tab { Lines, TrainAwards, Ranking, Tokens, Crystals, kTabs };

    void build() override;
    void opened() override;
    void refresh() override;
    void buildRanking(Board& on);
    void reqAllianceTaskTopList(int page);
    BigNum progress() const;
    void showLines(Board on);
    void showStamps(Board on, Tab tab);

    CGAllianceTaskTopListRes ranking_;
    int rankingPage_ = 1;
    Tabs* tabs_ = nullptr;
    Node* figures_[kTabs]{};  // what `refresh` draws on each page
    MyPageList<PlayerCard>* list_ = nullptr;
    OwnRankCard* own_ = nullptr;
};

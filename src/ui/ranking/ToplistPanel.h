// The weekly rankings of income, cash and the best single run; opened with a station, the three rankings of
// the alliances' fight for it.
#pragma once

#include "panel/ToplistPanel.h"
#include "player/GameDialog.h"
#include "ui/ranking/TopListCell.h"

class ToplistPanel : public GameDialogWith<panel::ToplistPanel> {
 private:
    enum WeeklyTab { kIncome, kCash, kRun };
    enum StationTab { kMain, kHelpers, kPlayers };

    void build() override;
    void buildWeekly();
    void buildStation();
    void opened() override;
    void refresh() override;

    void turnWeekly(int page);
    template <class Show>
    auto withWeekly(Show show) const;
    OwnRankCard::Place ownPlace() const;

    void turnStation(int page);
    template <class Req>
    void askStation(int page);

    int station_ = 0;  // 0: the weekly rankings
    int page_ = 1;     // of those
    Tabs* tabs_ = nullptr;
    MyPageList<PlayerCard>* list_ = nullptr;
    OwnRankCard* own_ = nullptr;
    MyButton* awards_ = nullptr;
};

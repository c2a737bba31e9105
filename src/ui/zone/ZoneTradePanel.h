// The trade centre: the day's and the week's tasks, and the chosen one in detail.
#pragma once

#include "player/GameDialog.h"

class ZoneTradePanel : public GameDialog {
 public:
    struct Row {
        CGZoneTradeTaskElement task;
        bool chosen, mayAccept;
        std::function<void()> choose;
    };

 private:
    void build() override;
    void refresh() override;

    struct Period {
        MyPageList<Row>* list = nullptr;
        int chosen = InvalidID;
        std::map<int, int> states;  // of its tasks, as they were shown
    };
    void showList(Period& period, const TradeTasks& tasks);
    void showTask(const CGZoneTradeTaskElement& task);
    Period& period() { return periods_[tabs_->current()]; }

    Period periods_[2];
    Tabs* tabs_ = nullptr;
    Title* title_ = nullptr;
    CounterBar* counter_ = nullptr;
    MyButton* take_ = nullptr;
    Node* detail_ = nullptr;
};

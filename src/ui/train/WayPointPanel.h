// The saved routes: the route planned on the map is kept under a number, and a train departs along one that
// fits it, by itself, by its captain, or for an idle run.
#pragma once

#include "player/GameDialog.h"

class WayPointPanel : public GameDialog {
 public:
    using Route = std::pair<const int, std::vector<int>>;  // its number, and the stations

    void open() override;

 private:
    void build() override;
    void opened() override;
    void refresh() override;
    void explainUpgrades();

    bool explained_ = false;
    MyLabelTTF *start_ = nullptr, *end_ = nullptr;
    MyPageList<Route>* routes_ = nullptr;
};

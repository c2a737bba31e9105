// What lies over the zone view in place of the head-up display: its counters, and a row of buttons for each
// of its two modes.
#pragma once

#include "widgets/Board.h"

class ZoneScene;

class ZoneUI : public Layer, private Board {
 public:
    explicit ZoneUI(ZoneScene* scene);
    void showRow(bool editMode);
    void refresh();

 private:
    void buildTopBar(Board on);

    Node *mainRow_, *editRow_;
    MyLabelTTF *prosperity_, *green_, *gems_;
};

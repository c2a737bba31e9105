// The zone's building tasks: each asks for one building, and gives an award for it once.
#pragma once

#include "player/GameDialog.h"

class NaTaskBuildPanel : public GameDialog {
    struct Task;
    struct NaTaskBuildCellRenderer;

    void build() override;
    void opened() override;
    void refresh() override;
    void freshContent(int building);
    void selectTask(int building);
    void takeAward(int building);

    std::map<int, int> states_;  // NA_TASK_BUILD_, by building
    int selected_ = InvalidID;
    MyPageList<Task>* list_ = nullptr;
    Node* detail_ = nullptr;
};

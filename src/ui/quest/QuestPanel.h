// The player's missions: the ordinary ones with their bosses, and those of the day with their final award.
// Here awards are fetched. It opens with what one of the two kinds has.
#pragma once

#include "panel/QuestPanel.h"
#include "player/GameDialog.h"

class QuestPanel : public GameDialogWith<panel::QuestPanel> {
 public:
    void open() override;

 private:
    void build() override;
    void refresh() override;
    void choose(int quest);
    void showQuest(Board& on, const StaticQuestBean& quest, const CGMissionListElement& mission);

    struct Kind {
        Node* page = nullptr;
        MyPageList<CGMissionListElement>* list = nullptr;
        int chosen = InvalidID;
    };
    Kind kinds_[2];  // normal, daily
    bool daily_ = false;
    Node* details_ = nullptr;  // of the chosen quest
};

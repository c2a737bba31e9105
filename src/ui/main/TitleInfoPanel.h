// The head-up display above the world views: money and level, the quest line, the journey of a train, and the
// buttons that lead everywhere. It follows the view and the hub by itself.
#pragma once

#include "player/HubWatch.h"
#include "widgets/Board.h"
#include "widgets/Moving.h"

class GameSceneLayer;
class GuidePanel;
class MainQuestLabel;
class TrainTipsUI;

class TitleInfoPanel : public Layer, private Board {
 public:
    TitleInfoPanel(GameSceneLayer* scenes, GuidePanel* guide);
    void update(float seconds) override;

 private:
    /// The views in which a thing is shown, as a set.
    enum Views {
        InStation = 1 << CUR_PANEL_STATION,
        InRun = 1 << CUR_PANEL_RUN,
        OnMap = 1 << CUR_PANEL_MAP,
        InPlan = 1 << CUR_PANEL_MAP_WP
    };
    struct Thing {
        Node* node;
        int views;
        std::function<bool()> when;  // none: always
    };
    template <class T>
    T* shown(int views, T* node, std::function<bool()> when = {}) {
        things_.push_back({node, views, std::move(when)});
        return node;
    }

    void buildTopBar();
    void buildStation();
    void buildRows();
    void buildJourney();
    void buildMap();

    void refresh();
    void arrangeBadges();
    void showMoney();
    void showStationLine(int64_t now);
    void showJourney();
    void ShowIncome(const BigNum& income, const BigNum& cost);
    void showHints();
    void showSwitches();

    // What the buttons do
    void OnClickDeportTrain();
    void depart(int savedRoute = InvalidID);
    void OnClickAutoDeportTrain();
    void OnClickStopAutoDeportTrain();
    void OnSpeedUp();
    void OnClickRefreshGoods();
    void OnClickShowGoodsMode();
    void OnClickUnLoadAllGoods();
    void OnGoStartLine();
    std::string startLineText() const;
    void OnClickShowTrain();

    GameSceneLayer* scenes_;
    GuidePanel* guide_;
    HubWatch watch_;
    std::vector<Thing> things_;
    struct Badge {
        MyButton* button;
        std::function<bool()> when;
        bool zone;
    };
    std::vector<Badge> badges_;  // at the upper right, from the right
    bool folded_ = false, stale_ = true;
    int64_t nextLine_ = 0;  // server time of the next look at the station line

    MyLabelTTF *level_, *percent_, *amounts_[4];
    ClipBox* experience_;
    AvatarLoader* head_;
    int headOf_ = InvalidID;
    MainQuestLabel* quest_;
    TrainTipsUI* load_;

    MyLabelTTF *refreshTime_, *stationName_, *transit_;
    MyLabelTTF *destination_, *profit_, *cost_, *time_;
    TimeShowText countdown_;
    MyButton *start_, *autoStart_, *back_, *goodsMode_, *showTrains_, *startLine_, *trainList_, *map_, *fold_,
        *market_;
    Node *newTrains_, *hints_;
    int marketSeenAt_ = 0;  // the level of the last visit
};

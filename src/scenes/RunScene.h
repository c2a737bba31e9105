// A train on its way, seen from the side: the landscape passes, and now and then somebody else's train.
#pragma once

#include "player/HubWatch.h"
#include "scenes/SceneTrain.h"
#include "widgets/Moving.h"

class RunSceneBg : public Node {
 public:
    RunSceneBg();
    void SetSpeed(float factor);            // 1: full speed
    Node *lowTrains, *trains, *highTrains;  // behind the own train, its own place, before it

 private:
    TscAni* strips_[4];
};

class RunScene : public Layer {
 public:
    RunScene();
    void ShowTrain(int trainId);
    int GetTrainData() const { return train_; }  // InvalidID before the first
    void update(float seconds) override;

 private:
    /// When others pass one of the player's trains.
    struct OtherPlayerTrainInfo_t {
        double next, start;
        int type = 0;  // of the train that passes now; 0: none
        int player = RobotID;
        float direction = -1;  // 1: it falls back, to the right
    };

    void refreshShowTrain();
    void inviteTrain();
    void askForTrains(int player, int ownTrain);
    void startRobotPass();
    void startPass(int player, const StaticTrainBean* type, int ownTrain);
    void movePass(OtherPlayerTrainInfo_t& pass);
    void dropPassing();

    HubWatch watch_;
    RunSceneBg* landscape_;
    SceneTrain *sceneTrain_ = nullptr, *passing_ = nullptr;
    std::map<int, OtherPlayerTrainInfo_t> passes_;  // by own train
    int train_ = InvalidID;
    double clock_ = 0;
    float rest_ = 0;  // how long the own train has been standing
};

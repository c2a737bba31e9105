// The station that the player is in: building, platform and the train that is being loaded.
#pragma once

#include "player/HubWatch.h"
#include "scenes/SceneStationPlatform.h"
#include "scenes/SceneTrain.h"

class SceneStation : public Layer {
 public:
    SceneStation();
    /// The hub's current station with its current train. From then on the view follows the hub by itself.
    void ShowStation();
    void update(float seconds) override;

    void SetShowGoodsMode(int mode) { platform_->SetShowGoodsMode(mode); }
    int GetShowGoodsMode() const { return platform_->GetShowGoodsMode(); }
    int GetCurShowTd() const { return train_; }  // InvalidID without a train
    /// A tap on the driver: as the button that starts the train.
    std::function<void()> onDepart;

 private:
    void showPicture(const StaticStationBean& station);
    void showTrain(bool entered);  // the view, and not only news
    void showHints();

    HubWatch watch_;
    Node *picture_, *trainHolder_;
    std::vector<Weak<Node>> hints_;  // on those they speak of
    SceneStationPlatform* platform_;
    SceneTrain* sceneTrain_ = nullptr;
    int station_ = InvalidID, train_ = InvalidID, shape_ = 0;
};

// A board on the platform: where those behind it want to go, and how many of each kind they are.
#pragma once

#include "scenes/SceneStationGoods.h"

class SceneStationBoard : public SpFlyXObj {
 public:
    explicit SceneStationBoard(int station);
    /// What waits for this destination.
    void InitInfo(const std::vector<const GoodsData*>& waiting);
    void ShowBoardInfo(bool on) { info_->setVisible(on); }

    Rect GetClickRect() const override { return {-39, 0, 78, 100}; }
    void OnClickThis() override { onTap(); }
    std::function<void()> onTap;

 private:
    Node* info_;
    MyLabelTTF* counts_[5];
};

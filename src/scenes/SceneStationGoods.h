// The figure of one group of passengers or one consignment of cargo, on the platform or on a train, and its
// sibling for the zone's cargo.
#pragma once

#include <functional>

#include "data/Railway.h"
#include "scenes/GoodsRow.h"
#include "widgets/MyLabelTTF.h"

enum GoodsAct { ACT_STAND, ACT_WAIT, ACT_WALK, ACT_JUMP, ACT_STAY };

class SceneStationGoods : public SpFlyXObj {
 public:
    /// The ids from here down are of goods that only a picture has: those of a captain's own run.
    static constexpr int kMadeUp = -2;

    SceneStationGoods();
    void SetData(const GoodsData& goods);  // as they are now
    const GoodsData& GetGd() const { return goods_; }
    GoodsAct act() const { return act_; }
    void SetAct(GoodsAct act);
    /// Shows him, who has just come, or hides him.
    void show(bool on);

    Rect GetClickRect() const override;
    void OnMouseDownThis() override;
    void OnRollOutGoods() override;
    void OnClickThis() override;
    std::function<void()> onHeld;  // pressed for a second

 private:
    void setOff(bool right) override;
    void FlyEndHandler() override { stand(); }
    void stand();  // and stroll now and then
    void stroll(bool right);
    void face(bool right);
    void write(const Railway& railway);
    std::string refusal(const StationData* station) const;
    void celebrate(const TrainData& train);

    GoodsData goods_{};
    GoodsAct act_ = ACT_STAND;
    Sprite* mc_;
    Node* labels_;
    std::string written_;
    bool known_ = false, held_ = false, sameCity_ = false;
};

/// Figures for exactly the given goods, in their order. Who stays keeps his figure; a new one is hidden at
/// first.
class GoodsFigures {
 public:
    explicit GoodsFigures(Node* on) : on_(on) {}
    const std::vector<SceneStationGoods*>& show(const std::vector<GoodsData>& goods);
    const std::vector<SceneStationGoods*>& all() const { return figures_; }

 private:
    Node* on_;
    std::vector<SceneStationGoods*> figures_;
};

/// Zone cargo on a train; a tap opens its dialog.
class SceneNaGoods : public SpFlyXObj {
 public:
    explicit SceneNaGoods(int cargo);
    Rect GetClickRect() const override { return {-25, 25, 50, 50}; }
    void OnClickThis() override;
};

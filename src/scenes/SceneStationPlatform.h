// The platform: who waits for a train, in a row behind the boards of their destinations. Fresh goods are
// asked for at every half hour.
#pragma once

#include <map>
#include <set>

#include "scenes/PlatformLayout.h"
#include "scenes/SceneStationGoods.h"

class SceneStationBoard;

class SceneStationPlatform : public GoodsRow {
 public:
    SceneStationPlatform();
    /// Lays the row out anew. Who has moved walks there, unless it is another station or another selection.
    void RefreshData();
    void update(float seconds) override;
    bool touchBegan(const Touch& touch) override;

    /// 0: all; 1: only what changes trains here; 2: boxes and prestige; 3: tokens; 4: what a daily quest asks
    /// for.
    void SetShowGoodsMode(int mode);
    int GetShowGoodsMode() const { return mode_; }
    void SetNextShowRefreshTm(int64_t ms) { nextRefresh_ = ms; }

    /// The first in the row that the train can take; null when there is none.
    SceneStationGoods* GetFirstCanLoadGoodsBySubType(int subType) const;

 private:
    Rect touchArea() const override;
    void fadeAtButtons();
    bool isLetThrough(const GoodsData& goods) const;
    void showBoards(const PlatformLayout& row, const std::vector<GoodsData>& goods, bool walk);
    void toggle(int destination);
    void loadAll(int destination);

    Node *boardNode_, *goodsNode_;
    MyLabelTTF* whyEmpty_;
    GoodsFigures figures_;
    std::map<int, SceneStationBoard*> boards_;  // by destination
    std::map<int, std::set<int>> opened_;       // destinations whose goods are shown one by one, by station
    int station_ = -1, mode_ = 0;
    int64_t nextRefresh_ = 0;
    bool anew_ = true, served_ = false;
    bool hidden_ = false;  // somebody waits, but the filter lets nobody through
};

// What all players of the server buy together: the goods come when enough have joined a run.
#pragma once

#include <map>

#include "player/GameDialog.h"
#include "ui/shop/GoodsCard.h"

bool IsInGroupBuyTm(const CGSvGroupBuyTimeRes& period);

class SvGroupBuyPage : public TabPage {
 public:
    explicit SvGroupBuyPage(const CGSvGroupBuyTimeRes& periodOfDialog) : period_(periodOfDialog) {}

 private:
    void build() override;
    void opened() override;
    void refresh() override;
    Offer offerOf(const StaticSvGroupBuyShopBean& goods);
    void askToJoin(int goods, const std::string& question);
    void join(int goods);

    const CGSvGroupBuyTimeRes& period_;
    std::map<int, CGSvGroupBuyInfoListElement> runs_;  // by goods
    MyPageList<Offer>* goods_ = nullptr;
};

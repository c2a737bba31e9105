// Where the score of the sell match is spent.
#pragma once

#include "player/GameDialog.h"
#include "ui/zone/ZoneParts.h"

class NaSellMatchShopPanel : public GameDialog {
    void build() override;
    void opened() override;
    void refresh() override;
    ZoneCard cardOf(const StaticNaSellMatchShopBean& goods);
    void buy(int goods);

    std::optional<int64_t> score_;
    std::string search_;  // until the next tab or purchase
    Tabs* tabs_ = nullptr;
    MyPageList<ZoneCard>* list_ = nullptr;
    MyLabelTTF* scoreLine_ = nullptr;
};

// A factory: what it can make, of what, and how much more today.
#pragma once

#include "player/GameDialog.h"

class NaFactoryPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

    struct Product {
        int cargo;
        bool chosen;
        std::function<void()> choose;
    };
    struct Need {
        int cargo, have;
        int64_t need;
    };

 private:
    void build() override;
    void refresh() override;

    void showProduct(const StaticNaCargoBean& product, const ZoneCargoData::Works& works);
    void OnClickChgNum();
    void OnClickProduce();

    int building_ = 0;
    std::vector<int> made_;  // its products
    int product_ = 0, amount_ = 1;
    Title* title_ = nullptr;
    MyPageList<Product>* products_ = nullptr;
    MyPageList<Need>* needs_ = nullptr;
    CounterBar* left_ = nullptr;
    Node* words_ = nullptr;
};

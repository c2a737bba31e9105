// A factory: what it can make, of what, and how much more today.
#pragma once

#include "panel/NaFactoryPanel.h"
#include "player/GameDialog.h"

class NaFactoryPanel : public GameDialogWith<panel::NaFactoryPanel> {
 public:
    void open() override;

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

    std::vector<int> made_;  // its products
    int product_ = 0, amount_ = 1;
    Title* title_ = nullptr;
    MyPageList<Product>* products_ = nullptr;
    MyPageList<Need>* needs_ = nullptr;
    CounterBar* left_ = nullptr;
    Node* words_ = nullptr;
};

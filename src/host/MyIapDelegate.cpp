#include "host/MyIapDelegate.h"

#include <algorithm>

#include "host/Host.h"

static constexpr struct {
    int goodsId, gems, yuan;
} kOffers[] = {{138, 56, 6},     {139, 228, 25},   {140, 796, 78},   {141, 1348, 128},
               {142, 2043, 188}, {143, 2899, 258}, {144, 4676, 388}, {145, 8725, 648}};

MyIapDelegate& MyIapDelegate::shared() {
    static MyIapDelegate store;
    return store;
}

MyIapDelegate::MyIapDelegate() {
    hostAnswers.BuyProductResult = [this](int64_t orderId, bool paid) {
        if (onPaid) onPaid(orderId, paid);
    };
}

void MyIapDelegate::init() {
    products_.clear();
    for (const auto& offer : kOffers) {
        const std::string gems = std::to_string(offer.gems);
        products_.push_back({offer.goodsId, gems + "baoshi", gems + "宝石",
                             "获得" + gems + "个宝石，可用于游戏内购买各种稀有机车及点卷。",
                             "￥\u00A0" + std::to_string(offer.yuan) + ".00"});
    }
    if (onReady) onReady();
}

const ProductInfo_t* MyIapDelegate::find(int goodsId) const {
    const auto it =
        std::find_if(products_.begin(), products_.end(), [=](const auto& p) { return p.goodsId == goodsId; });
    return it == products_.end() ? nullptr : &*it;
}

const ProductInfo_t& MyIapDelegate::GetProductInfoByCoid(int goodsId) const {
    static const ProductInfo_t unknown{0, "", "未知", "未知", "未知"};
    const ProductInfo_t* product = find(goodsId);
    return product ? *product : unknown;
}

bool MyIapDelegate::Buy(int goodsId, int64_t orderId, const std::string& extra) const {
    const ProductInfo_t* product = find(goodsId);
    if (product) host.Buy(product->productId, orderId, extra);
    return product;
}

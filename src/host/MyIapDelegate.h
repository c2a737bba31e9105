// The gem store: what can be bought, the payment through the platform, and its outcome.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct ProductInfo_t {
    int goodsId = 0;
    std::string productId, title, description, price;
};

class MyIapDelegate {
 public:
    static MyIapDelegate& shared();

    /// Fills the store and says so.
    void init();
    bool IsQueryProductFromAppStoreOk() const { return !products_.empty(); }
    const std::vector<ProductInfo_t>& products() const { return products_; }
    const ProductInfo_t& GetProductInfoByCoid(int goodsId) const;  // "未知" for what is not sold

    /// Starts the payment of an order that the game server has opened. False: not in the store.
    bool Buy(int goodsId, int64_t orderId, const std::string& extra) const;

    std::function<void()> onReady;                           // an open gem dialog shows its offers
    std::function<void(int64_t orderId, bool paid)> onPaid;  // the player hub reports it to the game server

 private:
    MyIapDelegate();
    const ProductInfo_t* find(int goodsId) const;
    std::vector<ProductInfo_t> products_;
};

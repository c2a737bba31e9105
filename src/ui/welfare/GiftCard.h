// A present in a shop: what it is and costs, how many are left, and buttons to buy it for oneself or for
// another player.
#pragma once

#include <optional>

#include "widgets/Dialog.h"

struct Gift {
    int award = 0;          // its group
    std::string picture{};  // where the award is neither a train nor a part
    std::string name{}, condition{}, price{};
    std::string secondPrice{};            // of what costs two things
    std::optional<int> left{};            // none: there is no limit
    std::string buyWord{};                // none: the usual one
    std::function<void()> buy{}, send{};  // none: no such button
    bool allowed = false;                 // the buttons work while there is one left
};

class GiftCard : public BoardCell<Gift> {
 public:
    /// `sheet` tells about the train of a touched card.
    explicit GiftCard(Popup* sheet) : sheet_(sheet) {}
    void show(int, const Gift* gift) override;

 private:
    Popup* sheet_;
};

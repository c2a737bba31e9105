// One round of the black market's discounts, while its dialog is open.
#pragma once

#include <map>
#include <utility>

#include "net/Messages.h"

class DiscountData {
 public:
    static constexpr int kTicketTypes = 5;

    void setInfo(const CGDiscountInfoRes& reply) {
        *this = {};
        end_ = reply.EndTm;
        for (const auto& own : reply.TicketMyList) mine_[own.Dtype] = own.Num;
        for (const auto& stock : reply.TicketShopList) stock_[stock.Dtype] = stock.Num;
        for (const auto& bought : reply.BuyNumList) bought_[bought.Coid] = bought.BuyNum;
    }
    /// Gives how many more they are.
    int64_t SetMyTicketNum(int type, int count) { return int64_t{count} - std::exchange(mine_[type], count); }
    void SetShopTicketNum(int type, int count) { stock_[type] = count; }
    void SetBuyNum(int goods, int count) { bought_[goods] = count; }

    double endOfRound() const { return end_; }  // and of all tickets
    int myTickets(int type) const { return countOf(mine_, type); }
    int shopTickets(int type) const { return countOf(stock_, type); }
    int GetBuyNum(int goods) const { return countOf(bought_, goods); }
    /// The best ticket that the player holds; 0: none.
    int getCanUseDType() const {
        for (int type = 1; type <= kTicketTypes; ++type)
            if (myTickets(type) > 0) return type;
        return 0;
    }

 private:
    static int countOf(const std::map<int, int>& counts, int id) {
        return counts.contains(id) ? counts.at(id) : 0;
    }

    std::map<int, int> mine_, stock_, bought_;
    double end_ = 0;
};

// The player's payment orders, and the rows of the zone's permits.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "net/Messages.h"

class PeluOrderData {
 public:
    void SetPOORes(const CGPeluOrderOptRes& reply);
    void PushNewOrder(const CGPeluOrderListElement& order) { orders_.push_back(order); }
    void UpdateShowStatus(int64_t orderId, int status);
    std::vector<CGPeluOrderListElement> GetListVec() const;  // newest first, without the hidden ones
    bool IsNeedQueryList() const { return needQuery_; }
    int64_t GetLastOrderID() const;

 private:
    std::vector<CGPeluOrderListElement> orders_;
    bool needQuery_ = true;
};

struct NaXkzData {
    NaXkzData(int stationId, int price);
    int sid, cid = 0, price;
    std::string sname, cname;
};

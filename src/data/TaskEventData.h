// The task event: the last word on its ranking and the player's scores, and what was bought in its two shops.
#pragma once

#include <map>
#include <optional>

#include "net/Messages.h"

struct TaskEventData {
    std::optional<CGTaskTlsRes> taskTls;
    std::map<int, int> bought, giftsBought;  // by goods

    int GetTaskBuyNumByGoodsID(int goods) const { return bought.contains(goods) ? bought.at(goods) : 0; }
    int getTaskGiftNumByIdx(int goods) const {
        return giftsBought.contains(goods) ? giftsBought.at(goods) : 0;
    }
    bool isOn(double now) const {
        return taskTls && taskTls->Res == 0 && taskTls->StartTm < now && now < taskTls->EndTm;
    }
};

// What the card of a gift shop says and allows, for each kind of goods. The shop hands over its figures and
// its request; the question, the secure pass and the box for a receiver come before that is called.
#pragma once

#include "foundation/BigNum.h"
#include "staticdata/StaticMgr.h"
#include "ui/welfare/GiftCard.h"

struct GiftShopCellRenderer {
    using Buy = std::function<void()>;
    using BuyFor = std::function<void(int receiver)>;  // 0: for oneself

    /// Only for others, and only while the event is on.
    static Gift of(const StaticTaskGiftShopBean& row, int bought, bool eventIsOn, double giftScore,
                   BuyFor buy);
    static Gift of(const StaticRechargeShopBean& row, int bought, bool canPay, BuyFor buy);
    static Gift of(const StaticAllianceOvosingleShopBean& row, int bought, double score, BuyFor buy);
    static Gift of(const StaticCelebrationShopBean& row, int bought, const BigNum& baseScore,
                   const BigNum& score, Buy buy);
    static Gift of(const StaticWorldCelebrationShopBean& row, int bought, double score, int ladderClass,
                   Buy buy);

    // What has been won, to be chosen so many `times`
    static Gift of(const StaticTaskAllianceTlsShopBean& row, int times, Buy buy);
    static Gift of(const StaticAllianceTaskShopTrainBean& row, int times, Buy buy);
    static Gift of(const StaticAllianceTaskShopTrainTlsBean& row, int times, int allianceRank, Buy buy);
    /// A present from the singles' league that waits to be taken.
    static Gift waiting(int goodsId, int times, Buy take);
};

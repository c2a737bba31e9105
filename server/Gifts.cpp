#include "server/Gifts.h"

#include "server/Announcements.h"

namespace {
constexpr int kLogged = 50;  // of each shop

void note(std::vector<LoggedGift>& log, const LoggedGift& gift) {
    log.insert(log.begin(), gift);
    int count = 0;
    const auto oldest = std::ranges::find_if(
        log, [&](const LoggedGift& one) { return one.Shop == gift.Shop && ++count > kLogged; });
    if (oldest != log.end()) log.erase(oldest);
}
}  // namespace

int checkReceiver(Player& buyer, int receiver) {
    return receiver && !buyer.other(receiver) ? Error::no_player : 0;
}

void deliverGift(Player& buyer, int receiver, GiftShop shop, const GiftGoods& gift, int source) {
    Player& to = receiver ? *buyer.other(receiver) : buyer;
    const bool present = isPresent(buyer, receiver);
    const int kind = static_cast<int>(shop);
    // The league's log has no words for a purchase: it would read as a gift to oneself.
    if (present || shop != GiftShop::SingleLeague) {
        note(buyer.my<PlayerGifts>().Given,
             {.Shop = kind, .GoodsId = gift.id, .Other = to.id, .Time = now()});
        note(to.my<PlayerGifts>().Received,
             {.Shop = kind, .GoodsId = gift.id, .Other = buyer.id, .Time = now()});
    }
    // By its name: the numbers of awards change with the tables, and the news may wait for weeks.
    if (present) announceTo(to, Headline::Present, {buyer.name(), gift.name});
    to.award(gift.award, present ? AWARD_SOURCE_SYSTEM_SEND : source);
}

std::vector<LoggedGift> giftsOf(const std::vector<LoggedGift>& log, GiftShop shop) {
    std::vector<LoggedGift> gifts = log;
    std::erase_if(gifts, [&](const LoggedGift& gift) { return gift.Shop != static_cast<int>(shop); });
    return gifts;
}

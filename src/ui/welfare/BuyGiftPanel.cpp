#include "ui/welfare/BuyGiftPanel.h"

#include <algorithm>

#include "foundation/Func.h"
#include "text/BuyGiftPanel.h"
#include "ui/shop/PriceTag.h"

namespace {

using Info = CGPlayerInfoNotice;

struct Pack {
    const char* picture;
    int commodity;
    bool (*bought)(const GamePlayer&);
    double Info::*start = nullptr, Info::*end = nullptr;  // of its season
};
const Pack kPacks[] = {
    {"pic/libao_chaozhi_1.png", 180, [](const GamePlayer& hub) { return hub.firstBuy != 0; }},
    {"pic/libao_chaozhi_2.png", 181, [](const GamePlayer& hub) { return hub.secondBuy != 0; }},
    {"pic/libao_xianshilibao_1.png", 324, [](const GamePlayer& hub) { return (hub.timeBuy & 1) != 0; },
     &Info::TimeBuyStartTm1, &Info::TimeBuyEndTm1},
    {"pic/libao_xianshilibao_2.png", 325, [](const GamePlayer& hub) { return (hub.timeBuy & 2) != 0; },
     &Info::TimeBuyStartTm2, &Info::TimeBuyEndTm2},
    {"pic/libao_xianshilibao_3.png", 326, [](const GamePlayer& hub) { return (hub.timeBuy & 4) != 0; },
     &Info::TimeBuyStartTm3, &Info::TimeBuyEndTm3},
};
constexpr int kMost = static_cast<int>(std::size(kPacks));

namespace text = texts::BuyGiftPanel;

Vec2 tabPlace(int index) { return {255 + 94 * static_cast<float>(index), 477}; }

}  // namespace

void BuyGiftPanel::open() {
    page_ = std::clamp(given().page, 0, kMost - 1);
    OnShow();
}

void BuyGiftPanel::build() {
    frame(text::title(), {.inner = ""});
    label({301, 67}, text::hint(), {.size = 18, .box = {230, 60}});
    std::vector<std::pair<Vec2, std::string>> faces;
    static constexpr Phrase<> kNames[kMost] = {text::valuePack, text::advancedPack, text::springPack,
                                               text::summerPack, text::winterPack};
    for (int i = 0; i < kMost; ++i) faces.push_back({tabPlace(i), kNames[i]()});
    tabs_ = tabs(faces, [this](int tab) {
        page_ = tab;
        refresh();
    });
    content_ = page().node();
    refreshOn({Change::Player, Change::Market});
}

void BuyGiftPanel::refresh() {
    const Info& info = hub().info;
    const auto now = static_cast<double>(hub().GetSvrTm());
    const auto offered = [&](const Pack& pack) {
        return !pack.end || (info.*pack.start < now && now < info.*pack.end);
    };
    if (!offered(kPacks[page_])) page_ = 0;
    tabs_->show(page_);
    for (int i = 0, shown = 0; i < kMost; ++i) {
        tabs_->item(i)->setVisible(offered(kPacks[i]));
        if (offered(kPacks[i])) tabs_->item(i)->setPosition(tabPlace(shown++));
    }

    content_->removeAll();
    Board on(content_);
    const Pack& pack = kPacks[page_];
    on.picture({480, 273}, pack.picture);
    if (pack.end)
        on.label({276, 375}, Func::FmtCDMSM(static_cast<int64_t>(info.*pack.end - now)),
                 {.size = 20, .color = kRed, .font = FN_HAIBAO, .fit = 130});
    if (pack.bought(hub())) return;
    priceTag(on, {660, 65}, pack.commodity);
    on.button({480, 68}, Look::WideBlue, text::buy(), [id = pack.commodity] { hub().ReqThirdBuyTip(id); },
              {.scale = 0.85f});
}

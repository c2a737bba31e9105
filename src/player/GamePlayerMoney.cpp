// What the player has: the pushes that change it. Replies never do.
#include "host/Host.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "widgets/Ui.h"

namespace {

constexpr int kHeardGold = 5;  // more than that clinks
constexpr int kFameIndex = 4;
constexpr int ATTR_SPEAKER = 1;

}  // namespace

void GamePlayer::on(CGPlayerInfoNotice& notice) {
    info = notice;
    host.onQeLevelUp(info.PlayerID, info.Level, info.Rmb);
    for (const auto what : {Change::Player, Change::Money, Change::Level}) changes.report(what);
}

// --- Winnings of a draw wait for its end; what it costs doesn't

void GamePlayer::on(CGGoldChangeNotice& notice) {
    if (drawing()) held_.push_back([=, this] { take(notice); });
    else take(notice);
}

void GamePlayer::on(CGTokenChangeNotice& notice) {
    const CGLotteryRunReq* draw = pending<CGLotteryRunReq>();
    if (draw && (draw->Context == 0 || notice.Token > 0)) held_.push_back([=, this] { take(notice); });
    else take(notice);
}

void GamePlayer::OnRunLotteryOver() {
    for (const auto& apply : std::exchange(held_, {})) apply();
}

void GamePlayer::take(const CGGoldChangeNotice& notice) {
    info.Gold += notice.Gold;
    changes.report(Change::Money);
    if (notice.Gold > kHeardGold) playSound(SND_GOLD_CHANGE);
}

void GamePlayer::take(const CGTokenChangeNotice& notice) {
    info.Token += notice.Token;
    changes.report(Change::Money);
    playSound(SND_TOKEN_CHANGE);
}

// --- Other currencies

void GamePlayer::on(CGGemChangeNotice& notice) {
    info.Rmb += notice.Gems;
    changes.report(Change::Money);
    if (notice.Gems > 0) ui::tell(text::gotGems(notice.Gems));
}

void GamePlayer::on(CGRmbChangeNotice& notice) {
    info.Crystal += notice.Crystal;
    changes.report(Change::Money);
}

void GamePlayer::on(CGGreenCrystalNotice& notice) {
    info.GreenCrystal = notice.CurNum;
    changes.report(Change::Money);
}

void GamePlayer::on(CGEquipmaterialNotice& notice) {
    info.EquipMaterial = notice.CurNum;
    changes.report(Change::Money);
}

void GamePlayer::on(CGCouponNotice& notice) {
    const int gained = notice.Coupon - info.LotteryCoupon;
    info.LotteryCoupon = notice.Coupon;
    changes.report(Change::Money);
    if (gained > 0) ui::tell(text::gotCoupons(gained));
}

void GamePlayer::on(CGAttrChgNotice& notice) {
    if (notice.Flag != ATTR_SPEAKER) return;
    info.Speaker = notice.Value;
    changes.report(Change::Player);
}

void GamePlayer::on(CGCelebrationPointNotice& notice) {
    if (notice.Index != kFameIndex) return;
    fameNum = notice.CurPoint;
    changes.report(Change::Money);
}

void GamePlayer::on(CGUserConfigNotice& notice) {
    firstBuy = notice.Cfg0;
    secondBuy = notice.Cfg1;
    timeBuy = notice.Cfg2;
    changes.report(Change::Market);
}

// --- A new level comes first, then the experience that led to it

void GamePlayer::on(CGLevelChangeNotice& notice) {
    oldLevel_ = info.Level;
    info.Level = notice.Level;
    market.SetNeedReInit();
    changes.report(Change::Level);
    playSound(SND_LEVEL_UP);
    host.onQeLevelUp(info.PlayerID, info.Level, info.Rmb);
    guide.CheckGuide_LevelUp(info.Level);
}

void GamePlayer::on(CGExpChangeNotice& notice) {
    info.Exp = notice.Exp;
    changes.report(Change::Level);
    if (const int old = std::exchange(oldLevel_, InvalidID); old != InvalidID)
        ui::box().TipsLevelUp(old, info.Level);
}

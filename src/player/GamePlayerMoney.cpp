// What the player has: the pushes that change it. Replies never do.
#include "foundation/Amounts.h"
#include "foundation/Func.h"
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
    info_ = notice;
    today_ = Func::getToday0();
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
    info_.Gold += notice.Gold;
    changes.report(Change::Money);
    if (notice.Gold > kHeardGold) playSound(SND_GOLD_CHANGE);
}

void GamePlayer::take(const CGTokenChangeNotice& notice) {
    addAmount(info_.Token, notice.Token);
    changes.report(Change::Money);
    playSound(SND_TOKEN_CHANGE);
}

// --- Other currencies

void GamePlayer::on(CGGemChangeNotice& notice) {
    addAmount(info_.Rmb, notice.Gems);
    changes.report(Change::Money);
    if (notice.Gems > 0) ui::tell(text::gotGems(notice.Gems));
}

void GamePlayer::on(CGRmbChangeNotice& notice) {
    addAmount(info_.Crystal, notice.Crystal);
    changes.report(Change::Money);
}

void GamePlayer::on(CGGreenCrystalNotice& notice) {
    info_.GreenCrystal = notice.CurNum;
    changes.report(Change::Money);
}

void GamePlayer::on(CGEquipmaterialNotice& notice) {
    info_.EquipMaterial = notice.CurNum;
    changes.report(Change::Money);
}

void GamePlayer::on(CGCouponNotice& notice) {
    const int64_t gained = int64_t{notice.Coupon} - info.LotteryCoupon;
    info_.LotteryCoupon = notice.Coupon;
    changes.report(Change::Money);
    if (gained > 0) ui::tell(text::gotCoupons(gained));
}

void GamePlayer::on(CGAttrChgNotice& notice) {
    if (notice.Flag != ATTR_SPEAKER) return;
    info_.Speaker = notice.Value;
    changes.report(Change::Player);
}

void GamePlayer::on(CGCelebrationPointNotice& notice) {
    if (notice.Index != kFameIndex) return;
    fameNum_ = notice.CurPoint;
    changes.report(Change::Money);
}

void GamePlayer::ReqGetWorldCelebrationPoint() {
    ask(CGGetWorldCelebrationPointReq{}, [this](CGGetWorldCelebrationPointRes& reply) { on(reply); },
        {.wait = kNoWaitBox, .repeat = Repeat::Sent});
}

void GamePlayer::on(CGGetWorldCelebrationPointRes& reply) { celebrationPoints_ = reply; }

int64_t GamePlayer::GetWorldCelebrationPoint(int index) const {
    const auto& all = celebrationPoints_;
    const double points[] = {all.Point0, all.Point1, all.Point2, all.Point3, all.Point4};
    return index >= 0 && index < std::ssize(points) ? wholePart<int64_t>(points[index]) : 0;
}

void GamePlayer::on(CGUserConfigNotice& notice) {
    firstBuy_ = notice.Cfg0;
    secondBuy_ = notice.Cfg1;
    timeBuy_ = notice.Cfg2;
    changes.report(Change::Market);
}

// --- A new level comes first, then the experience that led to it

void GamePlayer::on(CGLevelChangeNotice& notice) {
    const int before = info.Level;
    const bool rises = notice.Level > before;
    if (rises) oldLevel_ = before;
    info_.Level = notice.Level;
    market_.SetNeedReInit();
    changes.report(Change::Level);
    if (rises) playSound(SND_LEVEL_UP);
    host.onQeLevelUp(info.PlayerID, info.Level, info.Rmb);
    guide_.CheckGuide_LevelUp(before, info.Level);
}

void GamePlayer::on(CGExpChangeNotice& notice) {
    info_.Exp = notice.Exp;
    changes.report(Change::Level);
    if (const int old = std::exchange(oldLevel_, InvalidID); isId(old) && old < info.Level)
        ui::box().TipsLevelUp(old, info.Level);
}

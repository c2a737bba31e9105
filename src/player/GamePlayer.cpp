#include "player/GamePlayer.h"

#include <algorithm>
#include <array>

#include "base/Clock.h"
#include "engine/Director.h"
#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "foundation/OneLine.h"
#include "host/Host.h"
#include "host/MyIapDelegate.h"
#include "host/Payments.h"
#include "panel/BuyGoldPanel.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "text/MyMsgBox.h"
#include "widgets/Board.h"
#include "widgets/Ui.h"

GamePlayer* g_pGamePlayer = nullptr;

namespace {

auto openStore(int page) {
    return [page] { panel::BuyGoldPanel::open({.page = page}); };
}

}  // namespace

/// The widgets' sockets for what only a hub knows. They find it when they are used, so once is enough.
void GamePlayer::plugIn() {
    ui::passGate = [](std::function<void()> action) {
        if (g_pGamePlayer) g_pGamePlayer->tryDoUnlock(std::move(action));
    };
    lookUpPlayer = [](int playerId, std::function<void(const std::string&, int)> answer) {
        if (!g_pGamePlayer) return;
        const std::string& own = g_pGamePlayer->heads_.self.name;
        if (playerId == g_pGamePlayer->info.PlayerID && !own.empty()) return answer(own, playerId);
        g_pGamePlayer->heads_.OptPhile(playerId, g_pGamePlayer,
                                       [playerId, answer = std::move(answer)](const PHIData& player) {
                                           answer(player.pui.name, playerId);
                                       });
    };
    MyIapDelegate::shared().onPaid = [](int64_t order, bool paid) {
        if (g_pGamePlayer && payments::isOf(g_pGamePlayer->info.PlayerID, order))
            g_pGamePlayer->ReqPeluOrderOpt(paid ? PELU_ORDER_OPTTAG_CSSUCCEED : PELU_ORDER_OPTTAG_CSFAILD,
                                           order);
    };
    hostAnswers.PutPeluUserInfo = [](int player, const std::string& name, const std::string& head, int a,
                                     int b, int c, const std::string& distance, bool own) {
        if (!g_pGamePlayer) return;
        PeluUserInfo_t user{name, head, {a, b, c}, distance};
        makeOneLine(user.name);
        if (!own) return g_pGamePlayer->heads_.PutPeluUserInfo(player, user);
        // The answer about the last player may come when this one's is there.
        const bool isOthers = player > 0 && player != g_pGamePlayer->info.PlayerID;
        if (isOthers && !g_pGamePlayer->heads_.self.name.empty()) return;
        g_pGamePlayer->heads_.self = user;
        g_pGamePlayer->changes.report(Change::Player);
    };
}

GamePlayer::GamePlayer(AwardData unread) : awards_(std::move(unread)) {
    g_pGamePlayer = this;
    today_ = Func::getToday0();
    plugIn();
    host.GetUserInfo("", 0);  // the player's own
}

GamePlayer::~GamePlayer() {
    dropPending();
    if (g_pGamePlayer == this) g_pGamePlayer = nullptr;
}

int64_t GamePlayer::GetSvrTm() const { return Func::GetServerTm(); }

/// The hub stays, with all that the server has told it; only what the guide made up goes.
void GamePlayer::endForcedGuide(int lastStep) {
    host.onQeCreateRole(info.PlayerID);
    info_.IsPassGuide = 1;
    railway_.dropTrainsAndGoods();
    changes.report(Change::Player);
    changes.report(Change::Guide);
    if (onGuideLeft) onGuideLeft();
    for (const auto& take : std::exchange(afterGuide_, {})) take();
    for (const int level : {info.Level, 1}) guide_.CheckGuide_LevelUp(level);
    ReqSynGuide(lastStep);
}

void GamePlayer::update() {
    if (lastGuideStep_ != InvalidID) endForcedGuide(std::exchange(lastGuideStep_, InvalidID));
    if (Clock::steadyMs() >= nextParking_) {
        nextParking_ = Clock::steadyMs() + 1000;
        railway_.parkStandingTrains();
    }
    // Each day's draws are counted anew, and nobody says so.
    if (const int64_t today = Func::getToday0(); std::exchange(today_, today) != today) {
        info_.LotteryToday = 0;
        changes.report(Change::Lottery);
    }
    if (views().current() == CUR_PANEL_STATION) railway_.fillPlatform();
    // Any server answers this, so it tells one that has passed a request over from one that hangs.
    if (checkPatience())
        ask(CGPlayerHeadInfoListReq{.PlayerIdList = {{info.PlayerID}}}, [](auto&) {},
            {.wait = kNoWaitBox, .repeat = Repeat::Sent});
    refuseNextApplicant();
    if (!held_.empty() && !drawing()) OnRunLotteryOver();
    const bool awaited = std::exchange(nameAwaited_, false);
    CGPlayerHeadInfoListReq unknown;
    for (const int player : heads_.OnUpdate()) unknown.PlayerIdList.push_back({player});
    if (!unknown.PlayerIdList.empty()) {
        const auto nameless = std::exchange(nameless_, {});
        // What the player has asked for takes his touches until then, or a second one would ask for it again.
        ask(std::move(unknown),
            [this](const CGPlayerHeadInfoListRes& known) {
                const Weak<GamePlayer> self = this;
                for (const auto& player : known.PlayerHeadInfoList)
                    if (self) heads_.PushPhile(player);
            },
            {.wait = awaited ? text::working : kNoWaitBox, .repeat = Repeat::Sent, .always = [nameless] {
                 for (const auto& say : nameless) say();
             }});
    }
}

// --- The road, and the guide beside it

bool GamePlayer::hand(const Outgoing& out) {
    if (guidePassed() || out.as<CGPlayerHeadInfoListReq>()) return handToServer(out);
    return guide_.VirtualNetMessage(out.id, out.record);
}

void GamePlayer::showGuide(const StaticGuideBean&, int focusStation) {
    changes.report(Change::Guide);
    if (isId(focusStation)) views().focusStation(focusStation);
}

void GamePlayer::hideGuide() { changes.report(Change::Guide); }

void GamePlayer::ReqSynGuide(int step) { handToServer(outgoing(CGSynGuideReq{.GuideID = step})); }

void GamePlayer::answer(const AnyMessage& reply) { onAny(reply); }

// --- Requests and their errors

void GamePlayer::ShowError(int code) { showRefusal(code, {}, {}); }

void GamePlayer::showRefusal(int code, const std::string& pay, std::function<void()> otherwise) {
    const StaticErrorDefineBean* row = StaticMgr::GetError(code);
    if (!row) return ui::tell(text::failedWithCode(code));
    playSound(SND_ERROR);
    // Where the failure is clear, the store opens at once or a short line says enough.
    static const std::map<int, int> kStorePages = {{Error::tokens, BG_PANEL_TYPE_TOKEN},
                                                   {Error::crystals, BG_PANEL_TYPE_CAPTAIN}};
    static const ErrorTexts kLines = {
        {Error::goods_gone, text::goodsGone},     {Error::train_away, text::trainRunning},
        {Error::captain_busy, text::captainBusy}, {Error::skill_max, text::skillAtLimit},
        {Error::skill_failed, text::skillFailed}, {Error::material, text::tooLittleMaterial}};
    if (const auto page = kStorePages.find(code); page != kStorePages.end()) {
        openStore(page->second)();
        return director::interrupted();
    }
    if (const auto line = kLines.find(code); line != kLines.end()) return ui::notice(line->second());
    namespace word = texts::MyMsgBox;
    std::vector<MyMsgBox::Key> offers;
    if (code == Error::gems)
        offers.push_back({word::buyGems(), Look::Recharge, 22, openStore(BG_PANEL_TYPE_GEM)});
    if (code == Error::gold && otherwise) offers.push_back({pay, Look::WideBlue, 24, std::move(otherwise)});
    if (code == Error::gold)
        offers.push_back({word::buyGold(), Look::WideBlue, 22, openStore(BG_PANEL_TYPE_GOLD)});
    std::string notice = row->notice;  // without its full stop, save in some downloaded tables
    const auto ends = [&](const char* mark) { return notice.ends_with(mark); };
    if (!notice.empty() && std::ranges::none_of(std::array{"。", "！", "？"}, ends)) notice += "。";
    ui::box().ConTips(row->heading, notice, row->advice, offers);
}

void GamePlayer::ShowErrorFlyMsg(int code) {
    const StaticErrorDefineBean* row = StaticMgr::GetError(code);
    ui::notice(row ? row->notice : text::failedWithCode(code));
}

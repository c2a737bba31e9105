#include "shell/SocketGame.h"

#include <algorithm>

#include "base/Log.h"
#include "foundation/Func.h"
#include "host/Host.h"
#include "shell/Game.h"
#include "shell/MyMain.h"
#include "widgets/Ui.h"

/// The hub's requests know how to write themselves.
template <>
bool writeFrame(WireWriter& out, const Outgoing& request) {
    return request.write(out, request.record);
}

static Game* railway() { return g_pMain ? g_pMain->railway() : nullptr; }
static CGIMsgDispatch* receiver() { return railway() ? railway()->hub() : nullptr; }

SocketGame::SocketGame(CLUserLoginRes login) : login_(std::move(login)) {
    beginWaiting();
    Connect(login_.Ip, static_cast<uint16_t>(login_.Port));
}

void SocketGame::OnConnected() {
    if (login_.UserStatus == 1) return LoginToGame(0);
    endWaiting();  // the player takes as long as it takes
    g_pMain->ShowCreateUI();
}

/// By the login, or by whoever looks at a waiting box.
bool SocketGame::isAwaited() const { return ClientSocket::isAwaited() || ui::box().isWaiting(); }

void SocketGame::LoginToGame(int provinceId) {
    const Identity& who = g_pMain->identity();
    SendMsg(CGLoginToGameReq{.PlayerID = login_.PlayerID,
                             .UserStatus = login_.UserStatus,
                             .Token = login_.Token,
                             .Md5chk = login_.Md5chk,
                             .ProvinceID = provinceId,
                             .ThirdID = who.user,
                             .ThirdKey = who.token,
                             .ThirdExt = who.channel,
                             .ThirdExtKey = who.extensionKey,
                             .ThirdNickName = g_pMain->nickname()});
    beginWaiting();
}

static bool isAnswer(int id) {
    return std::ranges::any_of(allMessages(Protocol::Game),
                               [=](const MessageInfo& message) { return message.reply == id; });
}

/// Whatever doesn't steer the start is the hub's alone; before it exists, nobody's.
void SocketGame::DispatchMsg(int id, WireReader body) {
    if (isAnswer(id)) serverHeard();  // whoever waits may be behind the next box already
    const auto isFor = [&]<class M>(void (SocketGame::*step)(M&)) {
        if (id != M::kId) return false;
        M message;
        if (readBody(body, message)) (this->*step)(message);
        else log(std::string(M::kName) + " is cut short and was dropped");
        return true;
    };
    if (isFor(&SocketGame::loggedIn) || isFor(&SocketGame::playerKnown) || isFor(&SocketGame::guided) ||
        isFor(&SocketGame::announced) || isFor(&SocketGame::trainsSent))
        return;
    if (CGIMsgDispatch* to = receiver()) dispatch(*to, id, body);
}

void SocketGame::loggedIn(CGLoginToGameRes& answer) {
    if (answer.ErrorCode == 0) SendMsg(CGItemListReq{.Pages = 3});
    else g_pMain->stopLogin("登录失败，请稍候再试！", HOST_BOX_RETRY);
}

bool SocketGame::needsNewHub(bool hubStands, const CGPlayerInfoNotice* kept,
                             const CGPlayerInfoNotice& fresh) {
    return !hubStands || !kept || (kept->IsPassGuide != 1 && fresh.IsPassGuide == 1);
}

void SocketGame::connectHub() {
    Func::setServerClock(
        [self = Weak<SocketGame>(this)] { return self ? self->SvrTm() : Func::MillisecondNow(); });
    railway()->setLine(
        [self = Weak<SocketGame>(this)](const Outgoing& request) { return self && self->SendMsg(request); });
}

void SocketGame::playerKnown(CGPlayerInfoNotice& player) {
    if (!railway()) return;
    const bool isNew = needsNewHub(receiver(), player_ ? &*player_ : nullptr, player);
    if (isNew) railway()->newHub();
    else player.IsPassGuide |= player_->IsPassGuide;  // the server may not have heard of its end yet
    player_ = player;
    connectHub();
    receiver()->on(player);
    if (isNew || player.IsPassGuide) g_pMain->InitUI(false);  // else the first guide goes on where it is
}

void SocketGame::guided(CGGuideNotice& guide) {
    if (!receiver()) return;
    if (player_ && player_->IsPassGuide == 0) showGame();
    receiver()->on(guide);
}

void SocketGame::announced(CGSystemAnnounceNotice& news) {
    if (receiver() && player_ && player_->IsPassGuide == 1) receiver()->on(news);
}

void SocketGame::trainsSent(CGTrainDataFirstSendFinishNotice&) {
    if (receiver()) showGame();
}

void SocketGame::showGame() {
    endWaiting();
    g_pMain->ShowUI();
}

void SocketGame::RebuildPlayerSelf() {
    if (player_) player_->IsPassGuide = 1;
    g_pMain->rebuildUI();
}

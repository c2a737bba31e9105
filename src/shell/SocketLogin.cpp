#include "shell/SocketLogin.h"

#include "host/Host.h"
#include "net/Messages.h"
#include "shell/MyGate.h"
#include "shell/MyMain.h"
#include "shell/Preloader.h"
#include "shell/Resources.h"
#include "shell/SocketGame.h"

SocketLogin::SocketLogin(int rcFlag) : rcFlag_(rcFlag) {
    SetPImd(this);
    SetIsSyncTime(false);
    MyGate::Shared()->Login2Svr(this);
}

void SocketLogin::OnConnected() {
    if (!g_pPreloader) return;
    SendMsg(CLVersionBuildReq{.Ver = Resources::shared().GetLocalResVersionNumber(),
                              .Build = MyGate::GetBuild(),
                              .UrlTag = g_pPreloader->GetChannelSign()});
    beginWaiting();
}

void SocketLogin::logIn(const Identity& who) {
    SendMsg(CLUserLoginReq{
        .ThirdUserID = who.user, .ThirdKey = who.token, .ThirdExt = who.channel, .Rcflag = rcFlag_});
    beginWaiting();
}

void SocketLogin::on(CLResourceVerRes& update) {
    endWaiting();
    if (update.Bytes > 0 && update.Version != Resources::shared().incomplete())
        return g_pMain->GetMdl()->DoWork(update);
    if (update.Bytes >= 0) return g_pMain->DoReplaceLoadRes(false);
    g_pMain->endLogin();  // or the box of a lost line would cover the one that leads to the update
    MyGate::Shared()->TipsDownLoadFullClient(update.BaseUrl);
}

void SocketLogin::on(CLHBUserInfoNotice& user) { g_pMain->SetHbuin(std::move(user)); }

void SocketLogin::on(CLUserLoginRes& login) {
    endWaiting();
    if (g_pPreloader && g_pPreloader->GetChannelSign() == "opx")
        return g_pMain->stopLogin(login.ThirdMsg, HOST_BOX_PLAIN);
    enum {
        kAccepted = 0,
        kUnbound = 5,
        kOtherChannel = 100,
        kDeleted = 1000
    };  // the login server's own codes
    switch (login.ErrorCode) {
        case kAccepted:
            return g_pMain->SetSocketGame(std::make_unique<SocketGame>(std::move(login)));
        case kUnbound:
            return g_pMain->stopLogin("无法登录未绑定的账号！", HOST_BOX_REFUSED);
        case kOtherChannel:
            return g_pMain->stopLogin("账号无法登录Yd端，请换Mirel渠道客户端登录。", HOST_BOX_REFUSED);
        case kDeleted:
            return g_pMain->stopLogin("账号已注销！无法登录。", HOST_BOX_REFUSED);
        default:
            return g_pMain->stopLogin("登录失败，请稍候再试！", HOST_BOX_RETRY);
    }
}

#include "host/DesktopHost.h"

#include <SDL.h>

#include "base/Log.h"
#include "engine/Files.h"
#include "foundation/Format.h"
#include "host/Host.h"
#include "host/MyIapDelegate.h"

namespace {

constexpr const char* kAgreed = "AgreedZCXY";
std::string verifiedKey(const std::string& user) { return "ShiMing." + user; }

std::string titleOf(const std::string& productId) {
    for (const ProductInfo_t& product : MyIapDelegate::shared().products())
        if (product.productId == productId) return product.title;
    return productId;
}

/// None of them leaves the player before a screen on which nothing happens any more.
std::vector<HostQuestion::Answer> answers(int code) {
    const HostQuestion::Answer quit{"退出", [] { hostAnswers.Exit(); }};
    switch (code) {
        case HOST_BOX_RETRY:
            return {{"重试", [] { hostAnswers.ReTry(); }}};
        case HOST_BOX_REFUSED:
            return {{"重新登录", [] { host.OpenPelu(1); }}, quit};
        case HOST_BOX_OUTDATED:
            return {{"更新", [] { hostAnswers.OpenUpdateUrl(); }, true}, quit};
        case HOST_BOX_QUIT:
            return {quit, {"取消", {}}};
        default:
            return {{"确定", {}}};
    }
}

}  // namespace

bool openInBrowser(const std::string& url) {
    const bool page = url.starts_with("http://") || url.starts_with("https://");
    return page && SDL_OpenURL(url.c_str()) == 0;
}

void useDesktopHost(const Settings& settings, std::function<void(const HostQuestion&)> ask) {
    const std::string user = settings.user.empty() ? "local" : settings.user;
    host = {};
    host.OpenMsgBox = [ask](const std::string& text, int code) { ask({text, answers(code)}); };

    host.GetLocalInfo = [settings] {
        hostAnswers.SetLocalInfo(!settings.askAgreement || store::integer(kAgreed), settings.channel);
    };
    host.AgreeZCXY = [] { store::setInteger(kAgreed, 1); };
    host.RefuseZCXY = [] { store::setInteger(kAgreed, 0); };

    // A login server that knows no platform can read the name from here, and tell it to the game.
    const std::string token =
        settings.token.empty() && !settings.name.empty() ? "name:" + settings.name : settings.token;
    host.OpenPelu = [user, token](int) { hostAnswers.LoginSuccess(user, token, "", ""); };
    host.GetLocalShiMingStatus = [](const std::string& id) {
        hostAnswers.SetLocalShiMingState(store::integer(verifiedKey(id)) == 1);
    };
    host.SaveShiMingStatus = [](const std::string& id) { store::setInteger(verifiedKey(id), 1); };
    host.GetUserInfo = [settings](const std::string&, int) {
        hostAnswers.PutPeluUserInfo(0, settings.name, "", 0, 0, 0, "0", true);
    };
    host.Logout = [] { hostAnswers.Exit(); };

    host.Buy = [ask](const std::string& product, int64_t order, const std::string&) {
        const auto answer = [order](bool paid) { return [=] { hostAnswers.BuyProductResult(order, paid); }; };
        ask({fmt("购买%s（订单%d）？\n这里不会真的付款。", titleOf(product), order),
             {{"购买", answer(true)}, {"取消", answer(false)}}});
    };

    host.OpenUrl = [offscreen = settings.offscreen](const std::string& url, int) {
        if (offscreen || !openInBrowser(url)) log("Not opened in a browser: " + url);
    };
    host.SetClipboard = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
}

#include "ui/main/PolicySheet.h"

#include "engine/Director.h"
#include "host/Settings.h"
#include "host/WebView.h"

void layPolicy(Board on, Policy policy, bool inGame) {
    static constexpr struct {
        const char *title, *atStart, *inGame;  // the web host keeps two sets
    } kPages[] = {{"用户协议", "/zcxy/zcxy_xy.jsp", "/kxpeluweb/zcxy_xy.jsp"},
                  {"隐私保护指引", "/zcxy/zcxy_ysl.jsp", "/kxpeluweb/zcxy_ys_hb.jsp"},
                  {"儿童隐私", "/zcxy/zcxy_et.jsp", "/kxpeluweb/zcxy_et.jsp"},
                  {"适龄提示", "/zcxy/slts.jsp", ""}};
    const auto& page = kPages[static_cast<int>(policy)];
    on.ground({480, 330}, "pic/zcxy_bg.png");
    on.put(make<WebView>(currentSettings.webHost() + (inGame ? page.inGame : page.atStart), Size{830, 380}),
           {480, 285}, 10);
    on.title({478, 564}, page.title);
}

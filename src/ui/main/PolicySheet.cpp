#include "ui/main/PolicySheet.h"

#include "engine/Director.h"
#include "host/Settings.h"
#include "host/WebView.h"

void layPolicy(Board on, Policy policy) {
    static constexpr struct {
        const char *path, *title;
    } kPages[] = {{"/zcxy/zcxy_xy.jsp", "用户协议"},
                  {"/zcxy/zcxy_ysl.jsp", "隐私政策"},
                  {"/zcxy/zcxy_et.jsp", "儿童隐私"},
                  {"/zcxy/slts.jsp", "适龄提示"}};
    const auto& [path, title] = kPages[static_cast<int>(policy)];
    on.put(make<TouchShield>(Size{SCR_W, SCR_H} * 2), {480, 320}, 0);
    on.picture({480, 330}, "pic/zcxy_bg.png");
    on.put(make<WebView>(currentSettings.webHost() + path, Size{830, 380}), {480, 285}, 10);
    on.title({478, 564}, title);
}

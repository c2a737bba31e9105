#include "shell/LoadingScreen.h"

#include "engine/Action.h"
#include "engine/Director.h"
#include "foundation/Format.h"
#include "foundation/Func.h"
#include "shell/Relogin.h"
#include "widgets/Board.h"

static constexpr const char* kTips[] = {
    "长按旅客、货物可以让他们都同时上车哦",
    "有时无法发车，可能是因为火车距离不够哟，可通过升级火车来增加火车距离",
    "将行车路线设置成直线，可获得更多的收益",
    "适量关闭一些车站也是一种生财有道的经营策略",
    "固定两个终点城市往返运输客货有利于增加和集中客流",
    "车上客货都去往同一个城市时可获得25%的同城奖励",
    "1星车站属于小型车站，只为1星火车提供通过和停留服务",
    "2星车站可供1星、2星火车提供通过和停留服务",
    "3星车站可供所有类型火车提供服务",
    "车站升级可增加客流提高客货中转量",
    "车站升级不能改变车站的星级",
    "中转客货超过上限时，需要先将中转客货运出，车站才能正常运转哟",
    "使用司机自动发车时，发车距离越远收益越高",
    "使用司机自动发车时，发车距离太近有可能会赔本哦",
};

LoadingScreen::LoadingScreen() {
    const Vec2 middle{SCR_W2, SCR_H * 0.666f};
    Board on(static_cast<Node*>(this));
    on.picture(middle, "baiguang_danlanbeijing.png", {.z = 0});
    auto* bar = on.picture(middle - Vec2{0, 47}, "lvpi1_info.png");
    for (const float x : {96.f, 238.f}) {
        auto* lamp = make<Sprite>("lvpi_info_0001.png");
        lamp->setPosition(x, 6.5f);
        lamp->run(forever(blink(0.2f, 1)));
        bar->add(lamp);
    }
    status_ = on.label(middle - Vec2{0, 132}, "正在获取信息……", {.size = 24, .color = kWhite});
    tip_ = on.label(middle - Vec2{0, 172}, kTips[Func::RandRange(0, std::size(kTips) - 1)],
                    {.size = 24, .color = kWhite, .font = FN_HAIBAO});
    on.label({SCR_W2, 45},
             "《健康游戏忠告》\n抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防受骗上当。\n"
             "适度游戏益脑，沉迷游戏伤身。合理安排时间，享受健康生活。",
             {.size = 18, .color = kWhite});
}

void LoadingScreen::setStatus(const std::string& text) {
    if (status_->GetString() != text) status_->SetString(text);
}

void LoadingScreen::setTip(const std::string& text) { tip_->SetString(text); }

std::string downloadText(Progress progress) {
    const auto ms = static_cast<int64_t>(progress.seconds * 1000);
    const std::string minutes = ms > 60000 ? fmt("%d分", ms / 60000) : "";
    return fmt("正在更新资源完成%3.2f%%（预计剩余%s%d秒）", double(progress.percent), minutes,
               ms % 60000 / 1000);
}

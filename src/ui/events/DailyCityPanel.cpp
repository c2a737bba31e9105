#include "ui/events/DailyCityPanel.h"

#include "panel/DailyInvitePanel.h"
#include "panel/DailyNewsRule.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"
#include "text/DailyCityPanel.h"

namespace text = texts::DailyCityPanel;

namespace {

constexpr Color kSepia{87, 56, 39};
constexpr size_t kMates = 2;
constexpr struct {
    Vec2 at;
    float scale;
} kStamps[] = {
    {{246, 200}, 0.36f}, {{246, 130}, 0.36f}, {{394, 165}, 0.85f}, {{504, 165}, 0.85f}, {{660, 165}, 1}};

}  // namespace

void DailyCityPanel::build() {
    frame(text::title(), {.inner = ""});
    tabs(
        {{{240, 474}, text::oneCity()}, {{309, 474}, text::twoCities()}},
        [this](int tab) {
            kind_ = tab == 0 ? DAILY_CITY_TYPE1 : DAILY_CITY_TYPE2;
            refresh();
        },
        Look::Tab2Up, Look::Tab2Down);
    sheet_ = page(2).node();
    button({632, 274}, Look::Blue, text::invite(), [this] { panel::DailyInvitePanel::open({.kind = kind_}); },
           {.scale = 0.75f});
    button({608, 68}, Look::Blue, text::rules(), [] { panel::DailyNewsRule::open(); });
    take_ = button({722, 68}, Look::Blue, text::take(), [this] { hub().reqGetDailyCityAward(kind_); });
    refreshOn({Change::DailyCity});
}

void DailyCityPanel::refresh() {
    sheet_->removeAll();
    Board on(sheet_);
    on.picture({480, 265},
               kind_ == DAILY_CITY_TYPE1 ? "pic/dailynews_country.png" : "pic/dailynews_overseas.png");
    showGoal(on);
    showCrew(on);
    int number = 0;
    for (const auto& stamp : kStamps)
        if (hub().dailyNews.isAwardGetted(kind_, ++number))
            on.picture(stamp.at, "tuzhang.png", {.z = 5, .scale = stamp.scale});
    take_->setEnabled(hub().dailyNews.canGetAward(hub().info.PlayerID, kind_));
}

void DailyCityPanel::showGoal(Board& on) const {
    const DailyNewsData& news = hub().dailyNews;
    const int city = news.getStationId(kind_, 1), twin = news.getStationId(kind_, 0);
    on.label({435, 410}, orEmpty(StaticMgr::GetDailyCity(city, kind_)).text, {.size = 16, .box = {290, 68}});
    if (StaticMgr::GetStation(city))
        on.line({290, 335},
                kind_ == DAILY_CITY_TYPE1
                    ? text::goalCity(Func::stationName(city))
                    : text::goalCities(Func::stationName(city), Func::stationName(twin)),
                290, {.size = 18, .color = kSepia});

    const auto* steps = StaticMgr::getStaticDailyCityScoreVec(kind_);
    const int done = news.getProgress(hub().info.PlayerID, kind_);
    CounterBar* bar = on.counterBar({392, 274});
    bar->setScale(0.88f);
    bar->set(done, steps && !steps->empty() ? steps->back()->threshold : 0, text::myProgress(done));
}

void DailyCityPanel::showCrew(Board& on) const {
    const auto mates = hub().dailyNews.getTeammate(hub().info.PlayerID, kind_);
    for (size_t i = 0; i < kMates; ++i) {
        const float y = 404 - 62 * static_cast<float>(i);
        const bool there = i < mates.size();
        auto* name = on.line({648, y + 12}, text::waitingForMate(), 108, {.size = 18});
        on.line({648, y - 12}, there ? text::progress(mates[i].Num) : text::dash(), 108, {.size = 18});
        if (!there) continue;
        name->SetString(std::to_string(mates[i].PlayerID));
        on.head({620, y}, mates[i].PlayerID, name, {40, 40});
    }
    on.line({678, 274}, text::total(hub().dailyNews.getTotalPoint(kind_)), 82, {.size = 18, .color = kSepia});
}

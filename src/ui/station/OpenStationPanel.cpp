#include "ui/station/OpenStationPanel.h"

#include "data/FuncRailway.h"
#include "text/OpenStationPanel.h"

namespace {

constexpr float kStarWidth = 23;
constexpr Vec2 kIcon{281, 378};

namespace text = texts::OpenStationPanel;

}  // namespace

void OpenStationPanel::build() {
    frame(text::title(), {.innerAt = {480, 295}});
    picture(kIcon, "open_station_iconbg.png", {.z = 2, .scale = 1.2f});
    icon_ = picture(kIcon, "open_station_icon1.png", {.z = 3, .scale = 1.2f});

    float y = 439;
    for (const Phrase<>& caption : {text::station, text::stars, text::price, text::speciality})
        label({420, std::exchange(y, y - 33)}, caption(), {.size = 24, .font = FN_HAIBAO});
    name_ = label({565, 439}, "", {.size = 18, .box = {176, 20}});
    put(stars_ = make<Node>(), {489, 406});
    picture({489, 373}, "jingbidonghua.png", {.z = 2, .fit = {26, 26}});
    price_ = line({507, 373}, "", 176, {.size = 20, .color = kBrown, .font = FN_HAIBAO});
    feature_ = label({599, 330}, "", {.size = 18, .box = {242, 38}, .valign = VAlign::Top});
    label({275, 286}, text::aboutCity(), {.size = 24, .font = FN_HAIBAO});
    description_ = label({483, 216}, "", {.size = 18, .box = {521, 98}, .valign = VAlign::Top});

    promise_ = label({480, 158}, "", {.size = 18, .box = {518, 20}, .color = kBrown, .font = FN_HAIBAO});
    label({205, 88}, text::tip(), {.size = 18});
    hint_ = label({392, 65}, "", {.size = 18, .box = {296, 70}, .valign = VAlign::Top});
    button({722, 69}, Look::Blue, text::openWithGold(), [this] { buy(); });
    button({608, 69}, Look::Blue, text::openWithTokens(),
           [this] { hub().TipsOpenNewStationByToken(given().station); });
}

/// Tokens are asked about anyway.
void OpenStationPanel::buy() {
    const auto open = [station = given().station] { hub().ReqOpenNewStation(station, 0); };
    if (Func::isWithinReach(hub().railway, given().station)) return open();
    ui::ask(text::askOutOfReach(orEmpty(StaticMgr::GetStation(given().station)).name), open);
}

void OpenStationPanel::refresh() {
    const StaticStationBean* row = StaticMgr::GetStation(given().station);
    if (!row) return;
    name_->SetString(row->name);
    price_->SetString(std::to_string(Func::GetBuyStationGold(given().station)));
    feature_->SetString(row->famousFor);
    description_->SetString(row->description);
    const bool within = Func::isWithinReach(hub().railway, given().station);
    promise_->SetString(within ? text::explanation() : text::outOfReach());
    promise_->setColor(within ? kBrown : kRed);
    hint_->SetString(within ? text::hint() : text::howToReach());

    const int stars = row->size;
    icon_->setFrame("open_station_icon" + std::to_string(stars) + ".png");
    stars_->removeAll();
    for (int i = 0; i < stars; ++i) {
        auto* star = make<Sprite>("xing.png");
        star->setPosition(kStarWidth * static_cast<float>(i), 0);
        stars_->add(star);
    }
}

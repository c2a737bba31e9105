#include "ui/train/FriendGarage.h"

#include <algorithm>

#include "engine/Action.h"
#include "engine/Director.h"
#include "panel/AchieveTrainPanel.h"
#include "scenes/SceneTrain.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/FuncNames.h"
#include "text/FriendGarage.h"

namespace text = texts::FriendGarage;

namespace {
constexpr float kFirstX = 450, kSpacing = 720, kRailY = 236;
constexpr int kAhead = 3;  // trains from the chosen one on that reach into the widest screen
const Board::Text kLight{.color = kWhite};
}  // namespace

void FriendGarage::open() {
    OnShow();
    ShowTrainListPlayer(given().player);
}

void FriendGarage::build() {
    // A view of the whole screen, not a dialog in its middle.
    setScale(1);
    node()->setPosition({});
    setTouchMode(TouchMode::Cover);

    picture({SCR_W2, 99}, "friendbg1.jpg", {.z = 2});
    strip_ = page(3).node();
    info_ = page(5).node();
    Sprite* bar = picture({SCR_W2, SCR_H - 29}, "haoyou_dingbulan_3.png", {.z = 4});
    bar->setScale(SCR_W / bar->size().w, 1);
    picture({35, SCR_H - 37}, "haoyou_dingbulan_1.png", {.z = 6});
    owner_ = page(5).node();

    arrows_ = arrows({39, SCR_H2}, {SCR_W - 39, SCR_H2}, [this](int way) { step(way); }, "arrow1");
    button({SCR_W - 57, 57}, "btn_ico_return", "", [this] { close(); });
    achievements_ = button(
        {60, 60}, Look::Fang1, text::achievements(),
        [this] { panel::AchieveTrainPanel::open({.room = 0, .own = false, .others = garage_.AchieveList}); },
        {.size = 28});
}

void FriendGarage::ShowTrainListPlayer(int player) {
    const CGPlayerTrainListRes* known = hub().GetPlayerData(player);
    garage_ = known ? *known : CGPlayerTrainListRes{};
    auto& trains = garage_.PlayerTrainList;
    std::ranges::stable_sort(trains, std::greater(), &CGPlayerTrainListElement::TrainTypeID);
    const int count = static_cast<int>(trains.size());

    owner_->removeAll();
    Board owner(owner_);
    owner.head({35, SCR_H - 35}, player, owner.line({78, SCR_H - 25}, "……", 220, kLight));
    Board plate(owner.picture({SCR_W - 280, SCR_H - 25}, "haoyou_dingbulan_2.png"));
    plate.line({120, 23}, std::to_string(player), 130, kLight);
    if (known) plate.line({338, 23}, text::trainsAndStations(count, garage_.PlayerStationNum), 214, kLight);

    strip_->stopAllActions();
    strip_->removeAll();
    pictures_.clear();
    strip_->setPosition({});
    Board strip(strip_);
    for (float x = 0; x < kFirstX + SCR_W + kSpacing * static_cast<float>(count);) {
        Sprite* wall = strip.picture({x, 483}, "friendbg.jpg", {.z = 0});
        wall->setAnchor({0, 0.5f});
        x += std::max(wall->size().w - 1, kSpacing);
    }
    achievements_->setVisible(count > 0);
    ShowTrainInfo(0);
}

void FriendGarage::step(int way) {
    if (current_ + way < 0 || current_ + way >= std::ssize(garage_.PlayerTrainList)) return;
    strip_->run(moveBy(0.3f, {-kSpacing * static_cast<float>(way), 0}));
    ShowTrainInfo(current_ + way);
}

void FriendGarage::ShowTrainInfo(int index) {
    current_ = index;
    const int count = static_cast<int>(garage_.PlayerTrainList.size());
    arrows_.previous->setEnabled(index > 0);
    arrows_.next->setEnabled(index < count - 1);
    // Reading the pictures of a whole garage at once would take several frames.
    for (int i = static_cast<int>(pictures_.size()); i < std::min(count, index + kAhead); ++i) {
        const Vec2 at{kFirstX + kSpacing * static_cast<float>(i), kRailY};
        pictures_.push_back(Board(strip_).put(make<SceneTrain>(garage_.PlayerTrainList[i].TrainTypeID), at));
        pictures_.back()->SetCanTouch(false);
    }
    for (int i = 0; i < std::ssize(pictures_); ++i) {
        pictures_[i]->MySetOpacity(i == index ? 255 : 128);
        pictures_[i]->setZ(i == index ? 2 : 1);
    }

    info_->removeAll();
    if (index >= count) return;
    const CGPlayerTrainListElement& train = garage_.PlayerTrainList[index];
    const StaticTrainBean* type = StaticMgr::GetTrain(train.TrainTypeID);
    if (!type) return;
    Board info(info_);
    const auto write = [&](float x, float y, const std::string& words, float width = 170) {
        info.line({SCR_W2 + x, y}, words, width, kLight);
    };
    const auto fresh = [type](Func::TrainValue value) { return Func::GetTrainValue(type, value, 1); };
    write(-310, 145, type->name, 300);
    write(15, 145, text::groupLevel(train.CarriageAndGroup % 10), 95);
    write(115, 145, text::carriages(train.CarriageAndGroup / 10), 95);
    write(215, 145, text::evolution(train.JinhuaLv), 105);
    write(-310, 110, text::comfort(type->comfort));
    write(-100, 110, text::country(Func::getCountryStr(type->country)));
    write(115, 110, text::seats() + text::places(Func::getPersionSit(type), Func::getCargoSit(type)), 205);
    write(-310, 80, text::speed(fresh(Func::TrainValue::Speed)));
    write(-100, 80, text::power(fresh(Func::TrainValue::Power)));
    write(-310, 50, text::range(fresh(Func::TrainValue::Range)));
    write(-100, 50, text::weight(fresh(Func::TrainValue::Weight)));
}

#include "ui/train/TrainDetailPanel.h"

#include "panel/AchieveUpgradePanel.h"
#include "panel/CaptainGaragePanel.h"
#include "panel/RulePanel.h"
#include "panel/TrainUpgradePanel.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "text/TrainDetailPanel.h"
#include "ui/train/TrainZonePage.h"
#include "widgets/Icons.h"

namespace text = texts::TrainDetailPanel;

namespace {

constexpr Color kHeading{16, 76, 150};

// What tokens can raise. Less weight is better.
const struct Attribute {
    Vec2 at;
    Phrase<> word;
    int kind;
    int CGItemListElementTrain::* level;
    double (*base)(const TrainData&);
    double (*grown)(const TrainData&, const Railway&);
    double (*achieved)(const TrainData&, const Railway&);
} kAttributes[] = {
    {{480, 255},
     text::speed,
     TRAINUPDATE_SPEED,
     &CGItemListElementTrain::SpeedLevel,
     [](auto& train) { return train.GetTrainBaseSpeed(); },
     [](auto& train, auto&) { return train.GetTrainSpeedLv(); },
     [](auto& train, auto& with) { return train.GetTrainSpeedAchieve(with); }},
    {{480, 161},
     text::distance,
     TRAINUPDATE_RANGE,
     &CGItemListElementTrain::RangeLevel,
     [](auto& train) { return train.GetTrainBaseRange(); },
     [](auto& train, auto& with) { return train.GetTrainRangeLv(with); },
     [](auto& train, auto& with) { return train.GetTrainRangeAchieve(with); }},
    {{753, 255},
     text::power,
     TRAINUPDATE_POWER,
     &CGItemListElementTrain::PowerLevel,
     [](auto& train) { return train.GetTrainBasePower(); },
     [](auto& train, auto& with) { return train.GetTrainPowerLv(with); },
     [](auto& train, auto& with) { return train.GetTrainPowerAchieve(with); }},
    {{753, 161},
     text::weight,
     TRAINUPDATE_WEIGHT,
     &CGItemListElementTrain::WeightLevel,
     [](auto& train) { return train.GetTrainBaseWeight(); },
     [](auto& train, auto&) { return train.GetTrainWeightLv(); },
     [](auto& train, auto& with) { return train.GetTrainWeightAchieve(with); }},
};

std::string gain(double value, bool lowers = false) {
    return (lowers ? "-" : "+") + std::to_string(std::abs(static_cast<int64_t>(value)));
}

/// One line of numbers on a card: what the train has, and what was added to it.
void numbers(Board& on, Vec2 at, const std::string& own, const std::string& byLevel,
             const std::string& byAchievement) {
    on.line(at, own, 88, {.size = 18});
    on.line(at + Vec2{92, 0}, byLevel, 76, {.size = 18, .color = kGreen});
    on.line(at + Vec2{172, 0}, byAchievement, 68, {.size = 18, .color = kBrown});
}

}  // namespace

void TrainDetailPanel::open() {
    OnShow();
    name_->Reset();
}

void TrainDetailPanel::build() {
    frame(text::title(),
          {.background = kLargeFrame, .inner = "", .closeAt = {929, 541}, .titleAt = {478, 568}});
    Board info = page(), zone = page();
    tabs_ = tabs({{{80, 533}, text::title()}, {{176, 533}, text::equipment()}}, [this](int) {
        opened();
        refresh();
    });
    tabs_->setPages({info, zone});
    zone_ = zone.put(make<TrainZonePage>(), {});
    info.picture({480, 395}, "trains_function.png");
    for (const Vec2 card : {Vec2{207, 255}, Vec2{207, 161}}) info.picture(card, "rank_black_card.png");
    for (size_t i = 0; i < std::size(kAttributes); ++i) {
        info.picture(kAttributes[i].at, "rank_black_card.png");
        info.button(kAttributes[i].at + Vec2{78, 18}, "upgrade", text::upgrade(),
                    [this, i] { askForUpgrade(i); }, {.size = 26, .scale = 0.9f});
    }
    buildActions(info);
    info_ = info.page(20).node();
    refreshOn(
        {Change::Train, Change::Trains, Change::Captains, Change::Player, Change::Achieve, Change::Zone});
}

void TrainDetailPanel::buildActions(Board on) {
    on.button({108, 415}, "captain_bg.png", "", [this] { askForCaptain(); });
    choose_ = on.button({108, 335}, "sold", text::appoint(), [this] { askForCaptain(); }, {.size = 23});
    drop_ =
        on.button({108, 335}, "sold", text::relieve(),
                  [this] {
                      if (const CaptainData* captain = hub().railway.GetCaptainDataByTrainID(given().train))
                          hub().DispointCapReq(captain->id());
                  },
                  {.size = 23});
    name_ = on.input({828, 395}, {.fontSize = 18,
                                  .background = "shurukuang.jpg",
                                  .box = {160, 32},
                                  .charLimit = 10,
                                  .widthLimit = 150,
                                  .allowed = MyInput::Spec::Name});
    on.button({828, 345}, "sold", text::rename(), [this] { rename(); }, {.size = 23});

    on.picture({70, 84}, "dcl.png");
    battery_ = on.line({95, 84}, "", 100, {.size = 28, .font = FN_HAIBAO});
    recharges_ = on.checkBox({220, 84}, text::autoBattery(), false,
                             [this](bool on) { hub().reqTrainAutoRechange(given().train, on); });
    const auto key = [&on](float x, Phrase<> word, std::function<void()> action) {
        return on.button({x, 84}, Look::Blue, word(), std::move(action));
    };
    on.button({498, 84}, "guide_uip.png", "", [] { panel::RulePanel::open({.rule = 33}); });
    achieve_ = key(612, text::achievements, [this] {
        if (train()) panel::AchieveUpgradePanel::open({.trainType = train()->train.TrainTypeID, .own = true});
    });
    key(726, text::overloadAndEvolve, [this] { panel::TrainUpgradePanel::open({.train = given().train}); });
    retire_ = key(840, text::store, [this] { retire(); });
}

void TrainDetailPanel::opened() {
    if (train() && tabs_->current() == 1) zone_->askForLevel(train()->train.TrainTypeID);
}

void TrainDetailPanel::refresh() {
    const TrainData* shown = train();
    if (!shown) return gone();
    const bool knowsZone = shown->type().mostZoneCarriages > 0;
    tabs_->setVisible(knowsZone);
    if (!knowsZone) tabs_->show(0);
    tabs_->current() == 0 ? showInfo(*shown) : zone_->show(*shown);
}

void TrainDetailPanel::showInfo(const TrainData& train) {
    info_->removeAll();
    const Railway& railway = hub().railway;
    const CGItemListElementTrain& own = train.train;
    Board on(info_);

    float y = 460;
    const auto say = [&](const std::string& words) {
        return on.line({240, std::exchange(y, y - 22)}, words, 240, {.size = 18});
    };
    say(text::type(train.type().name));
    say(text::name(train.name()));
    say(text::country(Func::getCountryStr(train.type().country)));
    Func::setTrainGroupLevelOnPale(say(text::groupLevel(own.GroupNum)), own.GroupNum);
    say(text::carriages(own.CarriageNum));
    on.put(SceneTrain::icon(own.TrainTypeID, {370, 137}), {600, 346}, 5);
    on.picture({762, 455}, "trainlist_power_icon.png");
    on.line({780, 455}, fmt("%d/%d", own.TrainPower, static_cast<int64_t>(train.GetTrainPower(railway))), 130,
            {.size = 18});

    const Vec2 comfort{207, 255}, seats{207, 161};
    on.line(comfort + Vec2{-120, 20}, text::comfort(), 200, {.color = kHeading});
    numbers(on, comfort + Vec2{-120, -18}, std::to_string(train.type().comfort), "",
            gain(train.getTrainComfort(railway) - train.type().comfort));
    on.line(seats + Vec2{-120, 28}, text::seats(), 200, {.color = kHeading});
    numbers(on, seats + Vec2{-120, 3}, text::passengerSeats(Func::getPersionSit(train.GetStb())), "",
            gain(train.getPersonSitAchieve(railway)));
    numbers(on, seats + Vec2{-120, -21}, text::cargoSeats(Func::getCargoSit(train.GetStb())), "",
            gain(train.getCargoSitAchieve(railway)));
    for (const Attribute& attribute : kAttributes) {
        const bool lowers = attribute.kind == TRAINUPDATE_WEIGHT;
        const double base = attribute.base(train);
        on.line(attribute.at + Vec2{-120, 20}, attribute.word(), 60, {.color = kHeading});
        on.line(attribute.at + Vec2{-55, 20}, text::level(own.*attribute.level), 80, {.size = 18});
        numbers(on, attribute.at + Vec2{-120, -18}, std::to_string(static_cast<int64_t>(base)),
                gain(attribute.grown(train, railway) - base, lowers),
                gain(attribute.achieved(train, railway), lowers));
    }

    const CaptainData* captain = railway.GetCaptainDataByTrainID(given().train);
    if (captain) on.picture({108, 415}, Func::captainPicture(captain->captain.Looks), {.z = 5});
    choose_->setVisible(!captain);
    drop_->setVisible(captain);
    drop_->setEnabled(!train.IsRunning());
    retire_->setEnabled(views().current() != CUR_PANEL_RUN);
    achieve_->setVisible(StaticMgr::GetAchieveKv()->m_map.contains(own.TrainTypeID));
    battery_->SetString(std::to_string(hub().powerRecharge));
    recharges_->setIndex(own.IsAutoRecharge != 0);
}

void TrainDetailPanel::askForUpgrade(size_t attribute) {
    const auto question = [id = given().train, attribute]() -> std::string {
        const TrainData* train = hub().railway.GetTrainDataByID(id);
        const int level = train ? train->train.*kAttributes[attribute].level : 0;
        if (!train || !StaticMgr::GetTrainLevel(level)) return "";
        const int cost = Func::GetTrainLvUpCost(level, hub().IsInHalfActivityTm());
        const int price = std::max(cost - hub().railway.achieve.getTrainLvUpToken(level, cost, false), 0);
        return text::askUpgrade(kAttributes[attribute].word(), price);
    };
    ui::askPrice(question, [id = given().train, kind = kAttributes[attribute].kind] {
        hub().ReqUpgradeTrain(id, kind);
    });
}

void TrainDetailPanel::askForCaptain() {
    if (hub().railway.GetCaptainDataByTrainID(given().train)) return;
    const int train = given().train;
    close();
    panel::CaptainGaragePanel::open(
        {.choose = std::function<void(int)>([train](int captain) { hub().AppointCapReq(captain, train); })});
}

void TrainDetailPanel::rename() {
    const std::string name = name_->GetContentStr();
    if (name.size() < 3) ui::notice(text::nameTooShort());
    else if (!hub().ReqTrainRename(given().train, name)) ui::notice(text::nameTaken(name));
}

void TrainDetailPanel::retire() {
    const TrainData* shown = train();
    if (!shown) return;
    const int64_t trains = Func::trainsIn(shown->train.GroupNum, shown->train.CarriageNum);
    const int64_t price = Func::tokensToUseLater(shown->train.TrainTypeID, trains);
    ui::askGuarded(text::askStore(shown->name()) + "\n" + text::useAgain(price),
                   [id = given().train] { hub().ReqDisableTrain(id); });
}

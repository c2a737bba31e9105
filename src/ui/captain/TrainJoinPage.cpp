#include "ui/captain/TrainJoinPage.h"

#include "foundation/media/SoundFactory.h"
#include "panel/RulePanel.h"
#include "panel/TrainGarageListUI.h"
#include "panel/TrainListUI.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "scenes/SceneTrain.h"
#include "text/CaptainGaragePanel.h"
#include "widgets/Icons.h"
#include "widgets/Ui.h"

namespace {

constexpr int kShortRules = 12, kCoupleRules = 38, kStrengthenRules = 39;

namespace text = texts::CaptainGaragePanel;

TrainJoining joining(TrainJoining::Way way, int main, int second) {
    const Railway& railway = hub().railway;
    return {way, railway.GetTrainDataByID(main), railway.GetBackupTrainDataByID(second)};
}

}  // namespace

TrainJoinPage::TrainJoinPage(TrainJoining::Way way) : Board(static_cast<Node*>(this)), way_(way) {
    const bool couple = way == TrainJoining::Couple;
    for (const float x : {340.0f, 620.0f}) picture({x, 285}, "strengthen.png");
    mainSlot_ = put(make<Node>(), {340, 285}, 5);
    secondSlot_ = put(make<Node>(), {620, 285}, 5);
    hint_ = label({480, 432}, "", {.size = 18, .color = kBrown, .z = 15, .font = FN_HAIBAO, .fit = 540});
    button({340, 156}, Look::Blue, text::mainTrain(), [this] { chooseMain(); });
    chooseSecond_ = button({620, 156}, Look::Blue, text::secondTrain(), [this] { chooseSecond(); });

    const Text amount{.size = 24, .font = FN_HAIBAO};
    picture({215, 87}, couple ? "crystal.png" : "diangjuanicon.png", {.fit = {30, 30}});
    money_ = line({237, 87}, "", 120, amount);
    picture({215, 60}, "coupon.png", {.fit = {34, 30}});
    coupons_ = line({237, 60}, "", 120, amount);
    const auto* rule = StaticMgr::GetActiveRules(kShortRules);
    label({495, 70}, rule ? rule->text : "", {.size = 16, .box = {250, 70}});
    button({650, 70}, make<MyButton>("guide_uip.png", "guide_down.png", "", [couple] {
               SoundFactory::OnBtnClick();
               panel::RulePanel::open({.rule = couple ? kCoupleRules : kStrengthenRules});
           }));
    join_ = button({725, 70}, "restart", couple ? text::couple() : text::strengthen(), [this] { join(); },
                   {.scale = 1.3f});
}

void TrainJoinPage::clear() { main_ = second_ = InvalidID; }

void TrainJoinPage::refresh() {
    const TrainJoining trains = joining(way_, main_, second_);
    const auto& info = hub().info;
    money_->SetString(std::to_string(way_ == TrainJoining::Couple ? info.Crystal : info.Token));
    coupons_->SetString(std::to_string(info.LotteryCoupon));
    showSlot(mainSlot_, trains.main);
    showSlot(secondSlot_, trains.second);
    const auto [possible, hint] = trains.hint();
    hint_->SetString(hint);
    hint_->setVisible(trains.main);
    chooseSecond_->setEnabled(trains.main);
    join_->setEnabled(possible);
}

void TrainJoinPage::showSlot(Node* slot, const TrainData* train) {
    slot->removeAll();
    Board on(slot);
    if (!train) {
        on.picture({0, -20}, "composeTrain.png");
        return;
    }
    const StaticTrainBean* type = train->GetStb();
    Func::setTrainGroupLevelOnPale(on.line({-120, 92}, text::groupLevel(train->train.GroupNum), 115, {}),
                                   train->train.GroupNum);
    on.line({10, 92}, text::carriages(train->train.CarriageNum), 110, {});
    on.line({-120, 66}, type ? type->name : "", 240, {});
    on.line({-120, 40}, train->train.TrainName, 240, {.color = kGreen});
    on.put(SceneTrain::icon(train->train.TrainTypeID, {250, 78}), {0, -60});
}

void TrainJoinPage::chooseMain() {
    panel::TrainListUI::open({.choose = weakly(this, [this](int train) {
                                  main_ = train;
                                  refresh();
                              })});
}

void TrainJoinPage::chooseSecond() {
    panel::TrainGarageListUI::open({.mainTrain = main_, .choose = weakly(this, [this](int train) {
                                                            second_ = train;
                                                            refresh();
                                                        })});
}

void TrainJoinPage::join() {
    const auto chosen = [way = way_, main = main_, second = second_] { return joining(way, main, second); };
    if (!chosen().main) return;
    if (const int refusal = chosen().refusal()) return hub().ShowError(refusal);
    const auto done = weakly(this, [this] {
        clear();
        refresh();
    });
    ui::askPrice([=] { return chosen().main ? chosen().question() : ""; },
                 [=] {
                     const auto [way, main, second] = chosen();
                     const int other = second ? second->id() : 0;
                     way == TrainJoining::Couple ? hub().ReqTrainGroupCompose(main->id(), other, second, done)
                                                 : hub().ReqAddCarriage(main->id(), other, second, done);
                 });
}

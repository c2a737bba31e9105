#include "ui/captain/CaptainGaragePanel.h"

#include "panel/BuyGoldPanel.h"
#include "panel/CaptainRulePanel.h"
#include "panel/CaptainSetUpPanel.h"
#include "text/CaptainGaragePanel.h"
#include "ui/captain/CaptainCells.h"
#include "ui/captain/TrainJoinPage.h"
#include "ui/train/OptionsPanel.h"

namespace {

namespace text = texts::CaptainGaragePanel;

std::vector<WorkPlace> workPlaces(const GamePlayer& hub, bool withoutTrain, bool onTrain) {
    const std::vector<int> working = hub.railway.getCapWorkVec();
    std::vector<WorkPlace> places;
    for (int i = 0; i < hub.info.CapMaxNum; ++i) {
        if (i >= std::ssize(working)) {
            places.push_back({WorkPlace::Free});
            continue;
        }
        const int train = hub.railway.getCaptainDataByCapID(working[i])->captain.TrainID;
        if (hub.railway.GetTrainDataByID(train) ? onTrain : withoutTrain)
            places.push_back({WorkPlace::Captain, working[i]});
    }
    places.push_back({WorkPlace::New});
    return places;
}

/// Empty when nobody works.
std::string wagesQuestion() {
    int64_t wages = 0;
    int captains = 0;
    for (const int id : hub().railway.getCapWorkVec()) {
        const StaticCaptainBean* kind = hub().railway.getCaptainDataByCapID(id)->getScb();
        if (!kind) continue;
        wages += captainWage(kind);
        ++captains;
    }
    return captains ? text::askPayAll(wages) : "";
}

void payAll() {
    if (wagesQuestion().empty()) return ui::tell(text::nobodyWorks());
    ui::askPrice(wagesQuestion, [] { hub().reqCapCashAll(); });
}

}  // namespace

void CaptainGaragePanel::open() {
    OnShow();
    if (given().choose) work_->GotoPage(1);
}

void CaptainGaragePanel::OnHide() {
    for (TrainJoinPage* page : joining_)
        if (page) page->clear();
    GameDialog::OnHide();
}

void CaptainGaragePanel::build() {
    tabbedFrame(text::title());
    tabs_ = tabs({{{255, 477}, text::tabFree()},
                  {{349, 477}, text::tabWorking()},
                  {{443, 477}, text::tabCouple()},
                  {{537, 477}, text::strengthen()}},
                 [this](int) { changeTab(); });
    std::vector<Board> pages{page(), page(), page(), page()};

    const auto list = [&](Tab tab, auto cell) {
        return pages[tab].pagedList({482, 293}, 2, 2, {268, 147}, std::move(cell),
                                    {.previous = {181, 291.5f},
                                     .next = {780, 291.5f},
                                     .counter = {480, 119},
                                     .drawEmptyCells = true});
    };
    free_ = list(Free, freeCaptainCell);
    work_ = list(Work, [this] {
        return workPlaceCell(given().choose ? [this](int captain) { choose(captain); }
                                            : std::function<void(int)>());
    });
    for (const Tab tab : {Free, Work})
        pages[tab].label({317, 70}, text::hint(), {.size = 18, .box = {224, 70}});

    pages[Free].button({608, 69}, Look::Blue, text::buyCaptain(), [this] { buyCaptain(); });
    pages[Free].button({722, 69}, Look::Blue, text::rules(), [] { panel::CaptainRulePanel::open(); });
    filter_ = pages[Work].button(
        {480, 69}, "trainshopcard_garage_btn.png", text::filter(),
        [this] {
            panel::CaptainSetUpPanel::open(
                {.on = working_, .changed = weakly(this, [this](const std::vector<bool>& on) {
                                     working_ = on;
                                     refresh();
                                 })});
        },
        {.size = 16});
    pages[Work].button({722, 69}, Look::WideBlue, text::addSlot(), askForCaptainPlace);
    pages[Work].button({600, 69}, Look::Blue, text::payAll(), payAll);

    joining_[0] = pages[Couple].put(make<TrainJoinPage>(TrainJoining::Couple), {});
    joining_[1] = pages[Strengthen].put(make<TrainJoinPage>(TrainJoining::Strengthen), {});
    tabs_->setPages(pages);
    refreshOn(
        {Change::Captains, Change::Trains, Change::Train, Change::Player, Change::Money, Change::Achieve});
}

void CaptainGaragePanel::refresh() {
    tabs_->setVisible(!given().choose);
    filter_->setVisible(!given().choose);
    if (given().choose) tabs_->show(Work);
    switch (tabs_->current()) {
        case Free:
            return free_->SetDataCurPage(hub().railway.getCapWorkFree());
        case Work:
            return work_->SetDataCurPage(
                workPlaces(hub(), given().choose || working_[0], !given().choose && working_[1]));
        default:
            return joining_[tabs_->current() - Couple]->refresh();
    }
}

void CaptainGaragePanel::changeTab() {
    for (TrainJoinPage* page : joining_) page->clear();
    refresh();
}

void CaptainGaragePanel::buyCaptain() {
    close();
    panel::BuyGoldPanel::open({.page = BG_PANEL_TYPE_CAPTAIN});
}

void CaptainGaragePanel::choose(int captain) {
    const auto chosen = given().choose;
    close();
    chosen(captain);
}

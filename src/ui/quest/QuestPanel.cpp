#include "ui/quest/QuestPanel.h"

#include <algorithm>

#include "panel/QuestPanel.h"
#include "text/QuestListCellRenderer.h"
#include "text/QuestPanel.h"
#include "ui/main/AwardTipsListUI.h"

namespace {

constexpr float kLeft = 430, kButtons = 830;  // where the words about a quest begin, and its buttons stand
constexpr Color kCaption{122, 74, 28};

namespace text = texts::QuestPanel;
namespace word = texts::QuestListCellRenderer;

BigNum goal(const StaticQuestBean& quest) { return BigNum(quest.amount); }

bool canComplete(const StaticQuestBean& quest, const CGMissionListElement& mission) {
    return mission.State != QuestState_Complete && mission.Progress >= goal(quest);
}

void caption(Board& on, float y, Phrase<> words) {
    on.line({kLeft, y}, words(), 120, {.size = 24, .color = kCaption, .font = FN_HAIBAO});
}

/// Of the provinces beside the player's own, that of the nearest boss, at home before abroad.
void goToBoss() {
    std::vector<int> near = hub().getVecNearProvince();
    std::erase_if(near, [&provinces = hub().railway.provinces](int id) {
        const auto known = provinces.find(id);
        return !StaticMgr::GetProvinceNear(id) || (known != provinces.end() && known->second);
    });
    const std::vector<int>& stations = hub().railway.stations().ids();
    const int first = stations.empty() ? InvalidID : stations.front();
    const auto next = std::ranges::min_element(near, {}, [first](int id) {
        return std::pair(StaticMgr::GetProvinceNear(id)->foreign != 0, Func::GetWayToProvince(first, id));
    });
    if (next != near.end()) {
        views().showMap();
        views().focusBoss(*next);
    }
    panel::QuestPanel::close();
}

class QuestCell : public BoardCell<CGMissionListElement> {
 public:
    explicit QuestCell(std::function<void(int)> choose) : choose_(std::move(choose)) {}

    void show(int, const CGMissionListElement* mission) override {
        const StaticQuestBean* quest = mission ? StaticMgr::GetQuest(mission->MissionTypeID) : nullptr;
        if (!quest) return;
        id_ = mission->MissionTypeID;
        button({},
               make<MyButton>("companytask_blue_bar.png", "companytask_green_bar.png", "",
                              [this] {
                                  SoundFactory::OnBtnClick();
                                  SetSelected(true);
                              }),
               0);
        chosen_ = picture({}, "companytask_green_bar.png");
        const bool complete = mission->State == QuestState_Complete;
        line({-124, 18}, quest->title, complete ? 248 : 166, {.size = 22});
        line({124, -22}, complete ? word::finished() : progress(*quest, *mission), 248,
             {.size = 20, .align = Align::Right});
        if (complete) return;
        const Button small{.size = 20, .scale = 0.85f};
        if (canComplete(*quest, *mission))
            button({86, 16}, "upgrade", word::finish(), [id = id_] { hub().ReqMissionComplete(id); }, small);
        else button({86, 16}, "upgrade", word::howTo(), [hint = quest->hint] { ui::tell(hint); }, small);
    }
    void RefreshSelect(int selected) override {
        if (!chosen_) return;
        chosen_->setVisible(selected == index());
        if (selected == index()) choose_(id_);
    }

 private:
    static std::string progress(const StaticQuestBean& quest, const CGMissionListElement& mission) {
        const BigNum whole = goal(quest);
        return BigNum::toGameStr(BigNum::min(mission.Progress, whole)) + "/" + BigNum::toGameStr(whole);
    }

    std::function<void(int)> choose_;
    Sprite* chosen_ = nullptr;
    int id_ = InvalidID;
};

}  // namespace

void QuestPanel::open() {
    daily_ = given().daily;
    OnShow();
}

void QuestPanel::build() {
    frame(text::title(), {.background = kLargeFrame,
                          .inner = "pic/quest_background.png",
                          .innerAt = {480, 290},
                          .closeAt = {920, 540},
                          .titleAt = {478, 568}});
    line({40, 74}, text::tip(), 70, {.size = 18, .font = FN_HAIBAO});
    line({110, 74}, text::hint(), 780, {.size = 18});
    for (Kind& kind : kinds_) {
        Board on = page();
        kind.page = on.node();
        on.tabs({{{126, 504}, &kind == kinds_ ? text::tabNormal() : text::tabDaily()}}, {});
        kind.list = on.pagedList({211, 286}, 4, 1, {275, 88},
                                 [this] { return make<QuestCell>([this](int quest) { choose(quest); }); },
                                 {.previous = {54, 290}, .next = {368, 290}, .counter = {352, 494}});
    }
    details_ = page().node();
    refreshOn({Change::Missions, Change::Provinces, Change::Player});
}

void QuestPanel::refresh() {
    auto quests = daily_ ? hub().GetDailyQuestVec() : hub().GetNormalQuestVec();
    if (daily_ && quests.empty()) {
        daily_ = false;
        quests = hub().GetNormalQuestVec();
    }
    for (Kind& kind : kinds_) kind.page->setVisible(&kind == &kinds_[daily_]);

    Kind& kind = kinds_[daily_];
    const int chosen = daily_ ? std::max(kind.list->selectedIndex(), 0) : 0;
    std::vector<CGMissionListElement> rows;
    for (const auto* quest : quests) rows.push_back(*quest);
    kind.list->SetDataCurPage(rows);
    kind.list->SetSelectCellIndex(chosen, true);
    choose(rows.empty() ? InvalidID : kind.chosen);
}

void QuestPanel::choose(int id) {
    kinds_[daily_].chosen = id;
    details_->removeAll();
    Board on(details_);
    caption(on, 457, text::description);
    const auto mission = hub().missions.find(id);
    const StaticQuestBean* quest = mission == hub().missions.end() ? nullptr : StaticMgr::GetQuest(id);
    if (quest) showQuest(on, *quest, mission->second);
    else on.line({kLeft, 420}, "N/A", 200, {});
    if (!daily_) return;

    caption(on, 230, text::finalAward);
    caption(on, 130, text::doneToday);
    on.line({kLeft + 125, 130}, quest ? text::count(hub().GetFinishDailyQuestNumber()) : "0/10", 100, {});
    if (!quest) return;
    createAwardCards(on, {kLeft, 194}, hub().info.DailyQuestAward);
    on.button({kButtons, 130}, Look::Blue, text::takeFinalAward(), [] { hub().ReqDailyFinalReward(); },
              {.size = 20});
}

/// What it asks for and what it brings, with the way there.
void QuestPanel::showQuest(Board& on, const StaticQuestBean& quest, const CGMissionListElement& mission) {
    const bool findBoss = quest.goal == QuestSubType_Boss && mission.State == QuestState_Processing &&
                          mission.Progress < goal(quest) && !hub().info.AllStationOpen &&
                          !hub().waitOpenProvince;
    on.label({kLeft + 230, 406}, findBoss ? text::bossHint() : quest.description,
             {.size = 20, .box = {460, 60}, .valign = VAlign::Top});
    if (findBoss) on.button({kButtons, 300}, Look::Blue, text::challenge(), [] { goToBoss(); });

    const float top = daily_ ? 355 : 230;
    caption(on, top, text::awards);
    createAwardCards(on, {kLeft, top - 36}, quest.award);
    on.button({kButtons, daily_ ? 300.f : 130}, Look::Blue, text::finish(), [id = mission.MissionTypeID] {
          hub().ReqMissionComplete(id);
      })->setEnabled(canComplete(quest, mission));
}

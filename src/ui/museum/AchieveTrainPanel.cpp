#include "ui/museum/AchieveTrainPanel.h"

#include "panel/AchieveUpgradePanel.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "text/AchieveTrainCellRenderer.h"
#include "text/AchieveTrainPanel.h"
#include "ui/main/SearchField.h"
#include "widgets/TrainPopup.h"

struct AchieveTrainPanel::Row {
    int trainType, level;
    bool own, followed;
};

namespace {

using Row = AchieveTrainPanel::Row;

std::string nameOf(int trainType) {
    const StaticTrainBean* type = StaticMgr::GetTrain(trainType);
    return type ? type->name : "";
}

struct AchievementCell : BoardCell<Row> {
    explicit AchievementCell(Popup* sheet) : sheet_(sheet) {}
    Popup* sheet_;

    void show(int, const Row* row) override {
        const char* ground = "traingaragecellmarket1.png";
        if (!row) return void(picture({}, ground, {.z = 0}));
        button({},
               make<MyButton>(ground, ground, "",
                              [this, type = row->trainType] {
                                  Func::createTranInfoPop(sheet_, StaticMgr::GetTrain(type));
                                  sheet_->showBeside(this);
                              }),
               0);
        namespace text = texts::AchieveTrainCellRenderer;
        const Button small{.scale = 0.6f};
        label({0, 53}, nameOf(row->trainType), {.size = 18, .font = FN_HAIBAO, .fit = 240});
        put(SceneTrain::icon(row->trainType, {230, 60}), {0, -12}, 5);
        for (int star = 0; star < row->level; ++star)
            picture({23 * (star - (row->level - 1) / 2.0f), -17}, "xing.png", {.z = 8});
        button(
            {92, -50}, Look::Blue, text::view(),
            [row = *row] {
                panel::AchieveUpgradePanel::open(
                    {.trainType = row.trainType, .own = row.own, .level = row.own ? 0 : row.level});
            },
            small);
        if (!row->own) return;
        picture({0, -48}, row->followed ? "shoucang_1.png" : "shoucang_2.png", {.z = 8, .scale = 0.8f});
        button(
            {-92, -50}, row->followed ? Look::Recharge : Look::WideBlue,
            row->followed ? text::unfollow() : text::follow(),
            [type = row->trainType] { hub().reqAchieveAttention(type); }, small);
    }
};

}  // namespace

void AchieveTrainPanel::open() {
    OnShow();
    list_->GotoPage(1);
}

void AchieveTrainPanel::build() {
    namespace text = texts::AchieveTrainPanel;
    frame(text::title());
    auto* sheet = put(make<Popup>("shuxing.png"), {}, 50);
    list_ = pagedList(
        {482, 305}, 2, 2, {268, 147}, [sheet] { return make<AchievementCell>(sheet); },
        {.previous = {170, 305}, .next = {792, 305}, .counter = {480, 140}, .drawEmptyCells = true});
    Board bar = page(10);
    searchBar_ = bar.node();
    searchField(bar, {320, 69}, 250, {text::searchHint(), text::search()}, search_, [this] { refresh(); });
    bar.checkBox({590, 69}, text::followedOnly(), onlyFollowed_, [this](bool on) {
        onlyFollowed_ = on;
        search_.clear();
        refresh();
        list_->GotoPage(1);
    });
    refreshOn({Change::Achieve});
}

/// A search looks through the whole room, whatever is followed.
void AchieveTrainPanel::refresh() {
    searchBar_->setVisible(given().own);
    std::vector<Row> rows;
    for (const auto& other : given().others) rows.push_back({other.TrainTypeID, other.Lv, false, false});
    const auto& known = Func::achieve().getAchieveMap();
    int levels = 0;
    if (known)
        for (const auto& [type, achievement] : *known) levels += achievement.Lv;
    if (given().own)
        for (const auto* row : StaticMgr::GetAchieveKv()->m_vec) {
            if (row->room != given().room) continue;
            Row shown{row->train, 0, true, false};
            if (known)
                if (const auto mine = known->find(shown.trainType); mine != known->end())
                    shown.level = mine->second.Lv, shown.followed = mine->second.IsAttention;
            if (search_.empty() ? !onlyFollowed_ || shown.followed
                                : matches(nameOf(shown.trainType), search_))
                rows.push_back(shown);
        }
    list_->SetDataCurPage(rows, search_);
    if (std::exchange(levels_, levels) != levels) list_->GotoPage(1);
}

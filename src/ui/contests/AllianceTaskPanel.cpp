#include "ui/contests/AllianceTaskPanel.h"

#include <algorithm>

#include "foundation/Func.h"
#include "panel/AllianceTaskRulePanel.h"
#include "panel/AllianceTaskTopListAwardPanel.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceTaskCellRenderer.h"
#include "text/AllianceTaskPanel.h"
#include "ui/ranking/TopListCell.h"

namespace text = texts::AllianceTaskPanel;

namespace {

constexpr int kRanksOfPage = 7;  // the eighth place is the player's own
constexpr Vec2 kPicture{480, 280}, kStamps{480, 295}, kSummary{196, 76};
constexpr float kButtons = 66;
const Board::Button kSmall{.scale = 0.8f};

}  // namespace

void AllianceTaskPanel::build() {
    frame(text::title(), {.inner = ""});
    line({196, 55}, text::hint(), 290, {.size = 15});
    button(
        {722, kButtons}, Look::Blue, text::rules(),
        [this] { panel::AllianceTaskRulePanel::open({.tab = tabs_->current()}); }, kSmall);

    constexpr struct {
        Phrase<> name;
        const char* picture;
    } kPages[kTabs] = {{text::trainTask, "pic/LM_bless.png"},
                       {text::trainAwards, "pic/LM_bless_award.png"},
                       {text::allianceRanking, nullptr},
                       {text::tokenEvent, "pic/LM_token_activity.png"},
                       {text::crystalEvent, "pic/LM_crytal_activity.png"}};
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> pages;
    for (int tab = 0; tab < kTabs; ++tab) {
        faces.push_back({{255.f + 94.f * static_cast<float>(tab), 488}, kPages[tab].name()});
        pages.push_back(page());
        if (kPages[tab].picture) pages.back().picture(kPicture, kPages[tab].picture);
        figures_[tab] = pages.back().page().node();
    }
    pages[TrainAwards].button(
        {631, kButtons}, Look::Blue, text::trainShop(), [] { hub().reqAllianceTaskTrainShopNum(); }, kSmall);
    buildRanking(pages[Ranking]);
    tabs_ = tabs(faces, [this](int tab) {
        if (tab == Ranking) reqAllianceTaskTopList(1);
    });
    tabs_->setPages(pages);
}

void AllianceTaskPanel::buildRanking(Board& on) {
    on.panel(kPicture, "background_bg.png", {576, 382}, {16, 16, 28, 28});
    list_ = on.pagedList({480, 280}, 4, 2, PlayerCard::kSize, [] { return make<PlayerCardCell>(); },
                         {.previous = {175, 291.5f}, .next = {786, 291.5f}, .drawEmptyCells = true});
    list_->askForPages([this](int page) { reqAllianceTaskTopList(page); });
    own_ = on.put(make<OwnRankCard>(), {614, 143.5f}, 20);
    on.button(
        {631, kButtons}, Look::Blue, text::rankAwards(), [] { panel::AllianceTaskTopListAwardPanel::open(); },
        kSmall);
    on.button(
        {540, kButtons}, Look::Blue, text::trainShop(), [] { hub().reqAllianceTaskTrainShopTlsNum(); },
        kSmall);
}

void AllianceTaskPanel::opened() {
    // A decimal digit says of each part whether it is open.
    const bool trains = given().task.OpenSt / 100 == 1, tokens = given().task.OpenSt / 10 % 10 == 1,
               crystals = given().task.OpenSt % 10 == 1;
    const bool isOpen[kTabs] = {trains, trains, trains, tokens, crystals};
    for (int tab = 0; tab < kTabs; ++tab) tabs_->item(tab)->setVisible(isOpen[tab]);
    if (!isOpen[tabs_->current()]) tabs_->show(trains ? Lines : tokens ? Tokens : Crystals);
}

void AllianceTaskPanel::reqAllianceTaskTopList(int page) {
    if (!hub().alliance.ain) return;
    request(CGAllianceTaskTopListReq{.Page = page - 1, .MyAlliedID = hub().alliance.ownId()},
            [=, this](const CGAllianceTaskTopListRes& reply) { ranking_ = reply, rankingPage_ = page; },
            {.settlementWindow = true});
}

/// The slowest line's; a line that isn't named hasn't begun.
BigNum AllianceTaskPanel::progress() const {
    if (given().task.AttList.empty() ||
        given().task.AttList.size() < StaticMgr::GetAllianceTasklineVec()->size())
        return {};
    return std::ranges::min(given().task.AttList, {}, &CGAllianceTaskTrainInfoElement::Score).Score;
}

void AllianceTaskPanel::refresh() {
    for (Node* figures : figures_) figures->removeAll();
    showLines(Board(figures_[Lines]));
    for (const Tab tab : {TrainAwards, Tokens, Crystals}) showStamps(Board(figures_[tab]), tab);

    std::vector<PlayerCard> cards;
    for (const auto& row : ranking_.List)
        cards.push_back({.corner = std::to_string(row.Rank),
                         .player = row.Leaderid,
                         .lines = {{texts::AllianceTaskCellRenderer::alliance()},
                                   {row.Raname, kBrown},
                                   {text::progress(BigNum::toGameStr(row.Score))}}});
    list_->SetServerPage(cards, rankingPage_, (ranking_.Allnum - 1) / kRanksOfPage + 1);
    own_->show({.rank = ranking_.MyRank < 1 ? text::unranked() : std::to_string(ranking_.MyRank),
                .heading = text::myAlliance(),
                .who = hub().alliance.ain ? hub().alliance.ain->AlliedName : "",
                .caption = text::rank(),
                .value = text::progress(BigNum::toGameStr(progress()))});
}

void AllianceTaskPanel::showLines(Board on) {
    on.label({520, 322}, BigNum::toGameStr(progress()), {.size = 24, .fit = 158});
    int line = 0;
    for (const float x : {292.f, 431.f, 570.f, 709.f}) {
        const auto found =
            std::ranges::find(given().task.AttList, ++line, &CGAllianceTaskTrainInfoElement::Lineid);
        on.label({x - 18, 132}, found == given().task.AttList.end() ? "0" : BigNum::toGameStr(found->Score),
                 {.fit = 110});
    }
}

void AllianceTaskPanel::showStamps(Board on, Tab tab) {
    const auto* places = StaticMgr::GetPosAllianceTaskTrain();
    int reached = given().task.TrainSt;
    std::string summary = text::progress(BigNum::toGameStr(progress()));
    if (tab != TrainAwards) {
        const bool tokens = tab == Tokens;
        const int group = tokens ? BagType_Token : BagType_Crystal0;
        places = tokens ? StaticMgr::GetPosAllianceTaskToken() : StaticMgr::GetPosAllianceTaskCrystal();
        reached = 0;
        summary = tokens ? text::noTokenScore() : text::noCrystalScore();
        for (const auto& own : given().task.AtpbList)
            if (own.Groupid == group) reached |= own.St;
        for (const auto& all : given().task.AtbList)
            if (all.Groupid == group)
                summary = (tokens ? text::tokenScore : text::crystalScore)(BigNum::toGameStr(all.Score));
    }
    on.line(kSummary, summary, 380, {.font = FN_HAIBAO});
    int step = 0;
    for (const StaticPosBean* place : *places)
        if (Func::checkBet(reached, step++))
            on.picture(kStamps + Vec2{static_cast<float>(place->x), static_cast<float>(place->y)},
                       "tuzhang.png", {.scale = 0.5f});
}

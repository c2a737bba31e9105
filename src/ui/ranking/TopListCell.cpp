#include "ui/ranking/TopListCell.h"

#include "foundation/Func.h"
#include "panel/AllianceStationFightTeamPanel.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "text/TopListCell.h"

namespace text = texts::TopListCell;

namespace {

constexpr int kLeftRows = 3;

PlayerCard player(int rank, int id, const std::string& caption, const std::string& value,
                  const std::string& title = "") {
    return {.corner = std::to_string(rank),
            .player = id,
            .lines = {{title}, PlayerCard::name(id), PlayerCard::id(id), {caption}, {value, kBrown}},
            .action = {{text::visit(), [id] { hub().ShowPlayerGarage(id); }}}};
}

PlayerCard alliance(int rank, int leader, const std::string& name, const std::string& caption,
                    const std::string& value) {
    return {.corner = std::to_string(rank),
            .player = leader,
            .lines = {{text::alliance()}, {name}, {caption}, {value, kBrown}}};
}

}  // namespace

std::string TopListCell::whole(double amount) {
    constexpr double kMost = 9e18;  // what 64 bits hold; no number at all counts as none
    return Func::formatToE(static_cast<int64_t>(amount > 0 ? std::min(amount, kMost) : 0));
}

PlayerCard TopListCell::of(const CGWeeklyIncomeToplistElement& row) {
    return player(row.WeekRank, row.PlayerID, text::weekIncome(), BigNum::toGameStr(row.WeekIncome));
}
PlayerCard TopListCell::of(const CGWeeklyIncomePerDepartToplistElement& row) {
    return player(row.WeekRank, row.PlayerID, text::runIncome(), BigNum::toGameStr(row.MaxIncomePerDepart));
}
PlayerCard TopListCell::of(const CGWeeklyCashToplistElement& row) {
    return player(row.WeekRank, row.PlayerID, text::cash(), BigNum::toGameStr(row.Gold));
}
PlayerCard TopListCell::of(const CGTaskTlsListElement& row) {
    return player(row.Rank, row.PlayerID, text::amount(), whole(row.Num));
}
PlayerCard TopListCell::of(const CGTaskAllianceTlsListElement& row) {
    return alliance(row.Rank, row.Leader, row.Raname, text::result(), whole(row.Score));
}
PlayerCard TopListCell::of(const CGAllianceStationFightMainTlsElement& row,
                           std::vector<CGAsfHelperElement> helpers) {
    PlayerCard card =
        alliance(row.Rank, row.LeaderID, row.AlliedName, text::score(), BigNum::toGameStr(row.Score));
    std::erase_if(helpers, [&](const auto& helper) { return helper.MainAlliedId != row.AlliedId; });
    if (!helpers.empty())
        card.action = {text::ally(),
                       [helpers] { panel::AllianceStationFightTeamPanel::open({.helpers = helpers}); }};
    return card;
}
PlayerCard TopListCell::of(const CGAllianceStationFightHelpTlsElement& row) {
    return alliance(row.Rank, row.LeaderID, row.AlliedName, text::score(), BigNum::toGameStr(row.Score));
}
PlayerCard TopListCell::of(const CGAllianceStationFightAllPlayerElement& row) {
    return player(row.Rank, row.PlayerID, text::score(), BigNum::toGameStr(row.Score), row.RaName);
}
PlayerCard TopListCell::of(const CGAllianceGroupGoodsNamelistListElement& row, int rank) {
    return player(rank, row.Playerid, text::purchases(row.Times), "");
}
PlayerCard TopListCell::of(const CGAllianceGroupCostListListElement& row, int rank) {
    return player(rank, row.Playerid, text::purchases(row.Times), text::tokensSpent(row.Cost));
}

void TopListCell::show(int index, const PlayerCard* card) {
    if (index % kPerPage >= kLeftRows)
        setPosition(position() + Vec2{PlayerCard::kSize.w, kLeftRows * PlayerCard::kSize.h});
    PlayerCardCell::show(index, card);
}

MyPageList<PlayerCard>* topList(Board& board) {
    return board.pagedList(
        {348, 218}, TopListCell::kPerPage, 1, PlayerCard::kSize, [] { return make<TopListCell>(); },
        {.previous = {170, 300}, .next = {792, 300}, .counter = {480, 153}, .drawEmptyCells = true});
}

void OwnRankCard::show(const Place& place) {
    removeAll();
    Board board(this);
    board.picture({}, "rank_card.png", {.z = 0});
    const Board::Text bold{.size = 18, .font = FN_HAIBAO, .fit = 62};
    board.label({-97, 26}, place.rank, bold);
    board.label({-97, -24}, place.caption, bold);
    board.line({-58, 26}, place.heading, 180, bold);
    board.line({-58, 1}, place.who, 180, {.size = 16});
    board.line({-58, -24}, place.value + " " + place.unit, 180, {.size = 16});
}

#include "ui/alliance/AllianceShopPermissionPanel.h"

#include <algorithm>

#include "staticdata/StaticMgr.h"
#include "text/AlliancePermissionCellRenderer.h"
#include "text/AllianceShopPermissionPanel.h"
#include "ui/main/SearchField.h"

namespace text = texts::AllianceShopPermissionPanel;
namespace card = texts::AlliancePermissionCellRenderer;
using namespace alliance;

namespace AlliancePermissionCellRenderer {
static PlayerCard of(int goodsId, int player) {
    const bool has = hub().alliance.store.hasRight(goodsId, player);
    PlayerCard made{
        .player = player,
        .lines = {{has ? card::permitted() : "", kGreen}, PlayerCard::name(player), PlayerCard::id(player)}};
    if (hub().alliance.isLeader)
        made.action = {.text = has ? card::revoke() : card::permit(),
                       .run = [=] { hub().reqAllianceStoreRight(goodsId, player, !has); },
                       .look = has ? Look::Fang5 : Look::Fang3};
    return made;
}
}  // namespace AlliancePermissionCellRenderer

void AllianceShopPermissionPanel::open() {
    hadHolders_ = hub().alliance.store.GetRightVecByGoodsId(given().goods);
    OnShow();
}

void AllianceShopPermissionPanel::build() {
    frame(text::title(), {.innerAt = {480, 292}});
    list_ = playerCards(*this, {480, 294},
                        {.previous = {175, 280.5f}, .next = {786, 280.5f}, .counter = {480, 134}});
    goods_ = label({480, 452}, "", {.size = 22, .font = FN_HAIBAO});
    field_ = field(*this, {325, 69}, 250, 10, text::playerIdHint(), MyInput::Spec::Number);
    button({520, 69}, Look::WideBlue, text::search(), [this] {
        search_ = field_->GetContentStr();
        refresh();
    });
    refreshOn({Change::Alliance});
}

std::vector<int> AllianceShopPermissionPanel::listed() const {
    std::vector<int> players = hadHolders_ ? holders_ : std::vector<int>{};
    const AllianceMgr& own = hub().alliance;
    for (const int member : own.isLeader ? own.store.allMembers : std::vector<int>{})
        if (!std::ranges::count(players, member)) players.push_back(member);
    std::erase_if(players, [this](int id) { return !matches(std::to_string(id), search_); });
    return players;
}

void AllianceShopPermissionPanel::refresh() {
    goods_->SetString(
        orEmpty(trainOfAward(orEmpty(StaticMgr::GetAllianceStoreGoods(given().goods)).award)).name);
    const std::vector<int> before =
        std::exchange(holders_, orEmpty(hub().alliance.store.GetRightVecByGoodsId(given().goods)));
    std::vector<PlayerCard> cards;
    for (const int player : listed())
        cards.push_back(AlliancePermissionCellRenderer::of(given().goods, player));
    if (holders_ == before) list_->SetDataCurPage(cards, search_);
    else list_->SetData(cards);
}

#include "ui/alliance/AllianceGroupBuyNamelistPanel.h"

#include <algorithm>

#include "text/AllianceGroupBuyNamelistPanel.h"
#include "ui/ranking/TopListCell.h"

template <class Row>
static std::vector<PlayerCard> leastFirst(std::vector<Row> rows, int Row::* figure) {
    std::ranges::stable_sort(rows, {}, figure);
    return TopListCell::all(rows);
}

void AllianceGroupBuyNamelistPanel::build() {
    frame(texts::AllianceGroupBuyNamelistPanel::title());
    list_ = playerCards(*this, {480, 312},
                        {.previous = {175, 291.5f}, .next = {786, 291.5f}, .counter = {480, 150}});
}

void AllianceGroupBuyNamelistPanel::open() {
    OnShow();
    if (given().costs.empty())
        list_->SetData(leastFirst(given().buyers, &CGAllianceGroupGoodsNamelistListElement::Times));
    else list_->SetData(leastFirst(given().costs, &CGAllianceGroupCostListListElement::Cost));
}

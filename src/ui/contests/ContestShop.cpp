#include "ui/contests/ContestShop.h"

Title* ContestShop::buildShop(const std::string& title, const SearchWords& words) {
    Title* heading = frame(title);
    auto* sheet = put(make<Popup>("shuxing.png"), {}, 70);
    list_ = pagedList(
        {482, 305}, 2, 2, {268, 147}, [sheet] { return make<GiftCard>(sheet); },
        {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 139}, .drawEmptyCells = true});
    searchField(*this, {295, 69}, 200, words, search_, [this] { refresh(); });
    return heading;
}

void ContestShop::startOver() {
    refresh();
    list_->GotoPage(1);
}

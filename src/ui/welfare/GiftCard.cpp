#include "ui/welfare/GiftCard.h"

#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "text/GiftShopCellRenderer.h"
#include "ui/shop/GoodsCard.h"
#include "widgets/Icons.h"

namespace {

namespace text = texts::GiftShopCellRenderer;

/// Only a train or a part is shown as itself; a drawing has the row's picture, like all else.
Offer shownOf(int awardGroup) {
    const auto& awards = StaticMgr::GetAwardVecByGroupId(awardGroup)->m_vec;
    return awards.empty() ? Offer{} : Offer::ofTrainOrPart(awards[0]->itemType, awards[0]->item);
}

}  // namespace

void GiftCard::show(int, const Gift* gift) {
    const char* ground = "traingaragecellmarket1.png";
    const Offer offer = gift ? shownOf(gift->award) : Offer{};
    const StaticTrainBean* train = StaticMgr::GetTrain(offer.train);
    if (train) {
        button({},
               make<MyButton>(ground, ground, "",
                              [this, type = train->id] {
                                  Func::createTranInfoPop(sheet_, StaticMgr::GetTrain(type));
                                  sheet_->showBeside(this);
                              }),
               0);
        line({122, -20}, text::hint(), 90, {.size = 14, .align = Align::Right, .color = kCardNote});
    } else {
        picture({}, ground, {.z = 0});
    }
    if (!gift) return;

    if (offer.part) picture({78, 14}, Func::GetPartRes(offer.part), {.z = 5, .fit = {80, 56}});
    else if (train && !gift->left && gift->condition.empty())
        put(SceneTrain::icon(train->id, {236, 52}), {0, -10}, 5);
    else if (train) put(SceneTrain::icon(train->id, {150, 48}), {46, -7}, 5);
    else if (!gift->picture.empty()) picture({78, 12}, gift->picture, {.z = 5, .fit = {80, 56}});
    picture({0, 56}, "traingaragecellmarket1_slip.png", {.z = 3});
    line({-112, 56}, gift->name, 224, {.size = 20, .color = kGold, .stroke = 2, .font = FN_HAIBAO});
    if (gift->left) line({-118, 28}, text::left(std::max(*gift->left, 0)), 140, {.size = 18});
    line({-118, -20}, gift->condition, 160, {.size = 16});
    const float room = gift->buy && gift->send ? 84 : 150;
    if (gift->secondPrice.empty()) {
        line({-118, -49}, gift->price, room, {.size = 18});
    } else {
        line({-118, -41}, gift->price, room, {.size = 16});
        line({-118, -58}, gift->secondPrice, room, {.size = 16});
    }

    const bool enabled = gift->allowed && gift->left.value_or(1) > 0;
    const Button small{.size = 22, .scale = 0.85f};
    if (gift->buy)
        button({88, -49}, "restart", gift->buyWord.empty() ? text::buy() : gift->buyWord, gift->buy, small)
            ->setEnabled(enabled);
    if (gift->send)
        button({gift->buy ? 10.f : 88, -49}, "a_goumai", text::send(), gift->send, small)
            ->setEnabled(enabled);
}

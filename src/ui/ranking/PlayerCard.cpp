#include "ui/ranking/PlayerCard.h"

#include <algorithm>
#include <cmath>

#include "player/GamePlayer.h"
#include "text/TopListCell.h"

namespace {

constexpr Vec2 kCorner{-99, 31}, kHead{-99, -9}, kButton{90, 0};
constexpr Size kHeadSize{60, 60};
constexpr float kTextLeft = -62, kTextHeight = 78;

bool isOther(int player) { return player >= 1 && player != hub().info.PlayerID; }

}  // namespace

PlayerCard::Line PlayerCard::id(int player) {
    return {texts::TopListCell::playerId() + std::to_string(player)};
}

PlayerCard::Action PlayerCard::visit(const std::string& text, int player) {
    return {text, [player] { hub().ShowPlayerGarage(player); }, isOther(player)};
}

void PlayerCardCell::show(int index, const PlayerCard* card) {
    auto* ground = picture({}, "rank_black_card.png", {.z = 0});
    if (!card) return ground->setOpacity(110);
    label(kCorner, card->numbered ? std::to_string(index + 1) : card->corner,
          {.size = 18, .color = card->cornerColor, .font = FN_HAIBAO, .fit = 62});

    auto lines = card->lines;
    std::erase_if(lines, [](const PlayerCard::Line& line) { return line.text.empty(); });
    const float count = static_cast<float>(lines.size()), pitch = std::min(21.0f, kTextHeight / count);
    MyLabelTTF* name = nullptr;
    float y = pitch * (count - 1) / 2;
    for (const PlayerCard::Line& text : lines) {
        const bool besideButton = card->action && std::abs(y) < 26;
        auto* made = line({kTextLeft, y}, text.text, besideButton ? 112 : 186,
                          {.size = count > 4 ? 14.0f : 17.0f, .color = text.color});
        if (text.isName) name = made;
        y -= pitch;
    }

    if (card->player >= 1) head(kHead, card->player, name, kHeadSize);
    if (card->headVisits) {
        const auto visit = PlayerCard::visit("", card->player);
        auto* area = make<Node>();
        area->setSize(kHeadSize);
        button(kHead, make<MyButton>(area, nullptr, nullptr,
                                     [run = visit.run] { SoundFactory::OnBtnClick(), run(); }))
            ->setEnabled(visit.enabled);
    }
    if (const auto& action = card->action)
        (action->look ? button(kButton, *action->look, action->text, action->run, {.size = 20})
                      : button(kButton, "upgrade", action->text, action->run, {.size = 25, .scale = 0.78f}))
            ->setEnabled(action->enabled);
}

MyPageList<PlayerCard>* playerCards(Board& board, Vec2 at, Board::Pager pager) {
    pager.drawEmptyCells = true;
    return board.pagedList(at, 3, 2, PlayerCard::kSize, [] { return make<PlayerCardCell>(); }, pager);
}

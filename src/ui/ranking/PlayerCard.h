// The small card that stands for a player or an alliance in rankings and member lists: a rank over a head, a
// few lines, perhaps one button. A list holds the cards themselves: `playerCards(…)->SetData(cards)`.
#pragma once

#include <optional>

#include "widgets/Dialog.h"

struct PlayerCard {
    static constexpr Size kSize{268, 91};

    struct Line {
        std::string text;
        Color color = kInk;
        bool isName = false;  // `text` only stands in until the player's name is known
    };
    struct Action {
        std::string text;
        std::function<void()> run;  // captures ids, not rows
        bool enabled = true;
        std::optional<Look> look{};  // not given: the card's usual button
    };

    std::string corner{};       // over the head: mostly the rank
    int player = 0;             // whose head it shows; an alliance's leader
    std::vector<Line> lines{};  // up to five, from the top; empty ones take no room
    std::optional<Action> action{};
    bool headVisits = false;  // a tap on the head opens the garage, unless it is the player's own
    bool numbered = false;    // its place in the whole list stands in the corner
    Color cornerColor = kInk;

    static Line name(int player, Color color = kInk) { return {std::to_string(player), color, true}; }
    static Line id(int player);  // what invitations, gifts and awards ask for
    /// The button to somebody's garage; gray for oneself.
    static Action visit(const std::string& text, int player);
};

class PlayerCardCell : public BoardCell<PlayerCard> {
 public:
    void show(int index, const PlayerCard* card) override;
};

/// Six cards a page in two columns, empty ones included.
MyPageList<PlayerCard>* playerCards(Board& board, Vec2 at, Board::Pager pager);

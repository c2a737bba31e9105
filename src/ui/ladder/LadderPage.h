// What the pages of the ladder share: the week's dates above, the player's score below, the track of classes.
#pragma once

#include "player/GameDialog.h"

/// Where the classes 1 to 10 stand on "match_bg.png".
inline constexpr Vec2 kLadderSteps[] = {{53, 121},  {103, 130}, {153, 140}, {203, 151}, {253, 168},
                                        {307, 181}, {359, 188}, {413, 202}, {471, 212}, {533, 236}};

/// The head and the name of a player, or those made up for the robot of a round.
Node* ladderHead(Board& board, Vec2 at, int player, int round, MyLabelTTF* name);

/// For what is brown on paper, where it stands on the frame itself.
Board::Text onLadderBlue(float size);

class LadderPage : public GameDialog {
 protected:
    struct Words {
        std::string title, tip, hint, thisWeek, besideScore;
        Phrase<'d'> score;
    };
    void page(const Words& words, const std::string& inner = "background_1.png");
    void refresh() override;

 private:
    MyLabelTTF *dates_ = nullptr, *score_ = nullptr;
    Phrase<'d'> scoreText_{};
};

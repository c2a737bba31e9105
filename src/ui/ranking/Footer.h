// The tip at the foot of the pages of rankings, ladder and alliances.
#pragma once

#include "widgets/Board.h"

inline void footer(Board& board, const std::string& caption, const std::string& tip) {
    board.line({185, 99}, caption, 120, {.size = 18, .font = FN_HAIBAO});
    board.label({305, caption.empty() ? 72.0f : 66.0f}, tip,
                {.size = 16, .box = {239, 46}, .valign = VAlign::Top});
}

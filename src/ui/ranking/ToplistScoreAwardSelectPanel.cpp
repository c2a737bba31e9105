#include "ui/ranking/ToplistScoreAwardSelectPanel.h"

#include "panel/ToplistScoreAwardPanel.h"
#include "text/ToplistScoreAwardSelectPanel.h"

void ToplistScoreAwardSelectPanel::build() {
    using namespace texts::ToplistScoreAwardSelectPanel;
    struct Column {
        int board;
        std::string heading;
        std::vector<std::pair<std::string, std::string>> tables;
    };
    const Column columns[] = {
        {3,
         highBoard(),
         {{group1(), ranks1()},
          {group2(), ranks2()},
          {group3(), ranks3()},
          {group4(), ranks4()},
          {lastGroup(), lastRanks()}}},
        {2,
         middleBoard(),
         {{group1(), middleRanks1()},
          {group2(), middleRanks2()},
          {middleGroup3(), middleRanks3()},
          {lastGroup(), middleRanks4()}}},
        {1,
         lowBoard(),
         {{group1(), lowRanks1()}, {group2(), lowRanks2()}, {lowLastGroup(), lowLastRanks()}}}};

    largeFrame(texts::ToplistScoreAwardSelectPanel::title(), "");
    float x = 212;
    for (const Column& column : columns) {
        panel({x, 285}, "background_bg.png", {260, 380}, {16, 16, 28, 28});
        label({x, 445}, column.heading, {.size = 24, .font = FN_HAIBAO, .fit = 236});
        int table = 0;
        for (const auto& [group, ranks] : column.tables) {
            const float y = 400 - 65 * static_cast<float>(table++);
            line({x - 110, y}, group, 150, {.size = 22});
            line({x - 110, y - 24}, ranks, 150, {.size = 20});
            button({x + 80, y - 12}, "upgrade", view(),
                   [board = column.board, table] {
                       panel::ToplistScoreAwardPanel::open({.board = board, .table = table});
                   },
                   {.size = 26, .scale = 0.8f});
        }
        x += 268;
    }
}

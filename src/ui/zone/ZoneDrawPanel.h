// What the design office and the institute share: two tabs of draws, a counter, and the building's level.
#pragma once

#include "player/GameDialog.h"

class ZoneDrawPanel : public GameDialog {
 protected:
    struct Words {
        std::string firstTab, secondTab, rules, upgrade;
    };
    /// Gives the pages of the two tabs, each with its picture.
    std::array<Board, 2> drawFrame(int building, int rule, const Words& words, const std::string& pictures);
    void showLevel(const std::string& heading, int level);
    /// Asks how many, and for the price; nothing when none is left.
    static void askHowMany(int inputType, int lottery, int most);

    Tabs* tabs_ = nullptr;
    CounterBar* counter_ = nullptr;

 private:
    Title* title_ = nullptr;
    MyButton* upgrade_ = nullptr;
};

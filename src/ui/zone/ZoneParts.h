// What several of the zone's dialogs are made of: the bar of a list, the slot of a cargo, the card of a
// thing.
#pragma once

#include "widgets/Dialog.h"

/// A cell's whole face, 274 × 87: green while it is the chosen one.
void barButton(Board& on, bool chosen, std::function<void()> action = {});

/// 100 × 100.
struct CargoSlot {
    int cargo;
    std::string figure;
    std::function<void()> action;
};
struct CargoSlotCell : BoardCell<CargoSlot> {
    void show(int, const CargoSlot* slot) override;
};

/// 187 × 194. A tap on a building's or a train's card shows its sheet.
struct ZoneCard {
    int building = 0, train = 0, equipSlot = 0;  // what it shows, or else
    std::string picture;
    std::string name, topLeft, topRight;
    struct Button {
        Look look;
        std::string text;
        std::function<void()> action;  // none: gray
    };
    std::vector<Button> buttons;  // up to two
};
/// Two rows of four, with arrows, page counter and the sheets.
MyPageList<ZoneCard>* zoneCards(Board& on, int counterDigits, bool trainSheets);
Tabs* zoneCardTabs(Board& on, const std::vector<std::string>& names,
                   std::function<void(int)> chosen);  // above them

/// Arrows and page counter of a list that fills the large frame.
inline Board::Pager widePager(int digits = 2) {
    return {.previous = {58, 280},
            .next = {902, 280},
            .counter = {480, 66},
            .digits = digits,
            .drawEmptyCells = true};
}

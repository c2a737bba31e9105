// What fight groups win: by level, by rank and in each round.
#pragma once

#include "text/FightGroupAwardPanel.h"
#include "ui/main/PictureBook.h"

class FightGroupAwardPanel : public PictureBook {
    Book book() const override {
        return {.title = texts::FightGroupAwardPanel::title(),
                .pictures = {"pic/paiweisai_award_1.png", "pic/paiweisai_award_2.png",
                             "pic/paiweisai_award_3.png"},
                .at = {480, 295},
                .counterAt = {480, 90},
                .style = {.innerAt = {480, 295}}};
    }
};

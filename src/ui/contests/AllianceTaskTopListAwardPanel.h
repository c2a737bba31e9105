// What the members of an alliance get for its rank in the task.
#pragma once

#include "text/AllianceTaskTopListAwardPanel.h"
#include "ui/main/PictureBook.h"

class AllianceTaskTopListAwardPanel : public PictureBook {
    Book book() const override {
        return {.title = texts::AllianceTaskTopListAwardPanel::title(),
                .pictures = {"pic/LM_BlessRankingAward1.png", "pic/LM_BlessRankingAward2.png"},
                .at = {480, 268},
                .style = {.innerAt = {480, 268}, .innerSize = {576, 391}}};
    }
};

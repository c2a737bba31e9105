// What an alliance wins in a season: the rule, then three pictures.
#pragma once

#include "text/AllianceReawardPanel.h"
#include "ui/main/PictureBook.h"

class AllianceReawardPanel : public PictureBook {
    static constexpr int kRule = 42;

    Book book() const override {
        return {.title = texts::AllianceReawardPanel::title(),
                .pictures = {"pic/lianmengjiangli01.png", "pic/lianmengjiangli02.png",
                             "pic/lianmengjiangli03.png"},
                .note = texts::AllianceReawardPanel::hint(),
                .rule = kRule};
    }
};

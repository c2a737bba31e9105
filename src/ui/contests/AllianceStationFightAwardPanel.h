// What can be won at each station, and at last how.
#pragma once

#include "text/AllianceStationFightAwardPanel.h"
#include "ui/main/PictureBook.h"

class AllianceStationFightAwardPanel : public PictureBook {
    static constexpr int kPictures = 7;

    Book book() const override {
        namespace text = texts::AllianceStationFightAwardPanel;
        Book book{.title = text::title(), .pictures = {}, .note = text::hint()};
        for (int i = 1; i <= kPictures; ++i)
            book.pictures.push_back("pic/zhengduosai_award_" + std::to_string(i) + ".png");
        return book;
    }
};

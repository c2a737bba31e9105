// What a full room of the museum brings.
#pragma once

#include "panel/MuseumAwardPanel.h"
#include "text/MuseumAwardPanel.h"
#include "ui/main/PictureBook.h"

class MuseumAwardPanel : public GameDialogWith<panel::MuseumAwardPanel, PictureBook> {
    Book book() const override {
        const int room = given().room >= 1 && given().room <= 3 ? given().room : 4;
        return {texts::MuseumAwardPanel::title(), {fmt("pic/museumaward%d.png", room)}};
    }
};

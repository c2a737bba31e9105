// What a full room of the museum brings.
#pragma once

#include "text/MuseumAwardPanel.h"
#include "ui/main/PictureBook.h"

class MuseumAwardPanel : public PictureBook {
 public:
    void open(const PanelArgs& args) override {
        room_ = args[0] >= 1 && args[0] <= 3 ? static_cast<int>(args[0]) : 4;
        OnShow();
    }

 private:
    Book book() const override {
        return {texts::MuseumAwardPanel::title(), {fmt("pic/museumaward%d.png", room_)}};
    }

    int room_ = 1;
};

#include "ui/museum/MuseumAwardPanel.h"

void MuseumAwardPanel::open(const PanelArgs& args) {
    room_ = static_cast<int>(args[0]);
    OnShow();
}

void MuseumAwardPanel::build() {
    frame(lang("MuseumAwardPanel", 0));
    awards_ = picture({480, 305}, "pic/museumaward1.png", {.z = 5});
}

void MuseumAwardPanel::refresh() {
    awards_->setFrame(fmt("pic/museumaward%d.png", room_ >= 1 && room_ <= 3 ? room_ : 4));
}

#include "ui/main/ZcxyPanel.h"

#include "host/Settings.h"
#include "text/ZcxyPanel.h"

namespace text = texts::ZcxyPanel;

void ZcxyPanel::open() {
    policy_ = given().policy == 0   ? Policy::UserAgreement
              : given().policy == 1 ? Policy::Privacy
                                    : Policy::Children;
    OnShow();
}

void ZcxyPanel::build() {
    sheet_ = page().node();
    label({480, 72}, text::developerAndApp(currentSettings.developer, currentSettings.application),
          {.size = 16, .box = {830, 50}, .z = 30});
    button({830, 71}, Look::WideBlue, text::close(), [this] { close(); }, {.scale = 0.8f, .z = 20});
}

void ZcxyPanel::refresh() {
    sheet_->removeAll();
    layPolicy(Board(sheet_), policy_, true);
}

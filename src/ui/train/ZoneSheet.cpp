#include "ui/train/ZoneSheet.h"

void ZoneSheet::build() {
    const Vec2 middle{480, 320};
    ground(middle, "pic/na_tip_bg.png");
    button({700, 445}, Look::Close, "", [this] { close(); });
    button_ = button({480, 222}, Look::WideBlue, buttonWord_(), [this] { act(); }, {.size = 20});
    words_ = page().node();
    refreshOn({Change::Train, Change::Trains, Change::Zone});
}

void ZoneSheet::write(const std::string& heading, const std::vector<std::string>& lines) {
    words_->removeAll();
    Board on(words_);
    on.line({350, 410}, heading, 320, {.size = 24, .font = FN_HAIBAO});
    float y = 382;
    for (const std::string& line : lines) on.line({350, std::exchange(y, y - 22)}, line, 320, {.size = 18});
}

#include "ui/main/SysAnnouncePanel.h"

#include <algorithm>

#include "engine/Action.h"
#include "engine/Director.h"
#include "player/GamePlayer.h"

namespace {
constexpr float kFade = 0.5f, kSpeed = 50, kTitleRoom = 50, kHornRoom = 38;
// Between the quest line and the badges of the upper right
constexpr float kLeft = 388, kRight = 226;
}  // namespace

SysAnnouncePanel::SysAnnouncePanel(const Style& style) : ofSystem_(style.ofSystem) {
    const float width = std::min(640.f, SCR_W - kLeft - kRight);
    setPosition(kLeft + (SCR_W - kLeft - kRight) / 2, SCR_H - style.fromTop);
    add(bar_ = make<NineSlice>("gonggaobg.png", Rect{20, 2, 560, 34}, Size{width, 38}), 5);
    bar_->setOpacityInherited(true);
    const Size bar = bar_->size();
    Board on(bar_);

    const Board::Text look{.size = 18, .color = kWhite, .stroke = 1, .strokeColor = style.outline};
    auto* title = on.label({}, style.title(), look);
    title->SetFontSize(20);
    title->SetStoke0(style.outline, 1, style.outlineAlpha);
    title->setPosition(title->size().w / 2 + 5, bar.h / 2);

    auto* window = on.put(make<ClipBox>(Size{bar.w - kTitleRoom - kHornRoom, bar.h}), {kTitleRoom, 0}, 10);
    message_ = Board(window).label({}, "", look);
    message_->SetStoke0(style.outline, 1, style.outlineAlpha);
    setVisible(false);
    scheduleUpdate();
}

void SysAnnouncePanel::update(float seconds) {
    elapsed_ += seconds;
    if (nextCheck_ >= elapsed_) return;
    nextCheck_ = elapsed_ + 1;
    if (isVisible() || !hasHub() || !parent()->isShown()) return;
    const std::string text = hub().nextAnnouncement(ofSystem_);
    if (!text.empty()) run(text);
}

void SysAnnouncePanel::run(const std::string& text) {
    setVisible(true);
    bar_->setOpacity(0);
    bar_->run(fadeIn(kFade));
    message_->SetString(text);
    const float bar = bar_->size().w - kHornRoom, width = message_->size().w, way = bar + width - 30;
    message_->setPosition(bar - kTitleRoom + width / 2, bar_->size().h / 2);
    message_->run(sequence({moveBy(way / kSpeed, {-way, 0}), call([this] { FlyEndHandler(); })}));
}

void SysAnnouncePanel::FlyEndHandler() {
    bar_->run(sequence({fadeOut(kFade), call([this] { setVisible(false); })}));
}

#include "ui/welfare/GiftSendPanel.h"

#include <climits>

#include "foundation/Func.h"

namespace {

constexpr Texts text{"GiftSendPanel"};

}  // namespace

void GiftSendPanel::open(const PanelArgs& args) {
    if (const auto* present = args.as<Present>()) present_ = *present;
    OnShow();
}

void GiftSendPanel::build() {
    const Vec2 middle{480, 370};
    put(make<TouchShield>(picture(middle, "msgboxbg.png", {.z = 0})->size()), middle, -1);
    receiver_ = input(middle + Vec2{0, 20}, {.placeholder = text(0),
                                             .fontSize = 20,
                                             .background = "shurukuang.jpg",
                                             .box = {300, 30},
                                             .charLimit = 10,
                                             .allowed = MyInput::Spec::Number});
    button(middle + Vec2{0, -92}, Look::Blue, text(1), [this] { ask(); }, {.scale = 0.83f});
    button(middle + Vec2{228, 100}, Look::Close, "", [this] { close(); }, {.scale = 1.2f});
}

void GiftSendPanel::ask() {
    const std::string typed = receiver_->GetContentStr();
    if (typed.empty()) return ui::notice(text(2));
    const int receiver = Func::myStoi(typed);
    if (receiver < 0 || receiver == INT_MAX)
        return ui::notice(text(3));  // nobody has a number as long as that
    const bool oneself = receiver == hub().info.PlayerID;
    if (oneself && present_.onlyForOthers) return ui::notice(text(4));
    ui::askGuarded(
        oneself ? text(8, present_.name, present_.price) : text(9, present_.name, receiver, present_.price),
        [send = present_.send, receiver] {
            panels().close(Panel::GiftSendPanel);
            send(receiver);
        });
    receiver_->Reset();
}

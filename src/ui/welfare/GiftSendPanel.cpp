#include "ui/welfare/GiftSendPanel.h"

#include <climits>

#include "foundation/Func.h"
#include "text/GiftSendPanel.h"

namespace {

namespace text = texts::GiftSendPanel;

std::string question(const Present& present, int receiver, bool oneself) {
    if (present.price.empty())
        return oneself ? text::askBuy(present.name) : text::askSend(present.name, receiver);
    return oneself ? text::askBuyPriced(present.name, present.price)
                   : text::askSendPriced(present.name, receiver, present.price);
}

}  // namespace

void GiftSendPanel::open(const PanelArgs& args) {
    if (const auto* present = args.as<Present>()) present_ = *present;
    OnShow();
}

void GiftSendPanel::build() {
    const Vec2 middle{480, 370};
    put(make<TouchShield>(picture(middle, "msgboxbg.png", {.z = 0})->size()), middle, -1);
    receiver_ = input(middle + Vec2{0, 20}, {.placeholder = text::playerIdHint(),
                                             .fontSize = 20,
                                             .background = "shurukuang.jpg",
                                             .box = {300, 30},
                                             .charLimit = 10,
                                             .allowed = MyInput::Spec::Number});
    button(middle + Vec2{0, -92}, Look::Blue, text::send(), [this] { ask(); }, {.scale = 0.83f});
    button(middle + Vec2{228, 100}, Look::Close, "", [this] { close(); }, {.scale = 1.2f});
}

void GiftSendPanel::ask() {
    const std::string typed = receiver_->GetContentStr();
    if (typed.empty()) return ui::notice(text::idMissing());
    const int receiver = Func::myStoi(typed);
    if (receiver < 0 || receiver == INT_MAX)
        return ui::notice(text::idNotNumber());  // nobody has a number as long as that
    const bool oneself = receiver == hub().info.PlayerID;
    if (oneself && present_.onlyForOthers) return ui::notice(text::notYourself());
    ui::askGuarded(question(present_, receiver, oneself), [send = present_.send, receiver] {
        panels().close(Panel::GiftSendPanel);
        send(receiver);
    });
    receiver_->Reset();
}

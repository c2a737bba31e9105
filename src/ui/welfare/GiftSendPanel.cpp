#include "ui/welfare/GiftSendPanel.h"

#include "panel/GiftSendPanel.h"
#include "text/GiftSendPanel.h"

namespace {

namespace text = texts::GiftSendPanel;

std::string question(const panel::GiftSendPanel& present, const std::string& receiver, bool oneself) {
    if (present.price.empty())
        return oneself ? text::askBuy(present.name) : text::askSend(present.name, receiver);
    return oneself ? text::askBuyPriced(present.name, present.price)
                   : text::askSendPriced(present.name, receiver, present.price);
}

}  // namespace

GiftSendPanel::GiftSendPanel()
    : GameDialogWith(Entry::Appears, {text::playerIdHint, text::send, text::idMissing, text::idNotNumber}) {}

void GiftSendPanel::take(int receiver) {
    const bool oneself = receiver == hub().info.PlayerID;
    if (oneself && given().onlyForOthers) return ui::notice(text::notYourself());
    const auto send = [send = given().send, receiver] {
        panel::GiftSendPanel::close();
        send(receiver);
    };
    // The box for the secure pass stands in the same place.
    const auto doHide = weakly(this, [this] { setVisible(false); });
    const auto doShow = weakly(this, [this] { setVisible(true); });
    hub().byName(receiver, [=, present = given()](const std::string& name) {
        ui::ask(question(present, name, oneself), [=] { hub().tryDoUnlock(send, doHide, doShow); });
    });
    field_->Reset();
}

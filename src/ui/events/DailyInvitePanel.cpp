#include "ui/events/DailyInvitePanel.h"

#include "text/DailyInvitePanel.h"

namespace text = texts::DailyInvitePanel;

DailyInvitePanel::DailyInvitePanel()
    : GameDialogWith(Entry::Flies, {text::playerIdHint, text::invite, text::idMissing, text::idNotNumber}) {}

void DailyInvitePanel::open() {
    kind_ = given().kind == DAILY_CITY_TYPE2 ? DAILY_CITY_TYPE2 : DAILY_CITY_TYPE1;
    OnShow();
}

void DailyInvitePanel::take(int playerId) {
    if (playerId == hub().info.PlayerID) return ui::notice(text::notYourself());
    hub().reqDailyInvite(playerId, kind_);
    close();
}

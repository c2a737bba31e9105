#include "player/GameDialog.h"

void GameDialog::OnShow() {
    if (heard_.get() != g_pGamePlayer) {
        heard_ = g_pGamePlayer;
        hub().changes.listen(
            this, [this](const Change& change) { stale_ = stale_ || refreshOn_.contains(change.what); });
    }
    Dialog::OnShow();
    stale_ = false;
}

void GameDialog::update(float seconds) {
    Dialog::update(seconds);
    if (stale_ && IsShow()) refresh();
    stale_ = false;
}

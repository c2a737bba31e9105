// Base of the dialogs that show the player's things: the hub at hand, opened with arguments, and fresh
// whenever what it shows has changed. File and class have the name that panels.def gives.
#pragma once

#include <initializer_list>
#include <set>

#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "widgets/Dialog.h"

class GameDialog : public Dialog {
 public:
    using Dialog::Dialog;

    /// How the main screen opens it. A dialog that opens for something keeps that first, then calls OnShow().
    virtual void open(const PanelArgs&) { OnShow(); }
    void OnShow() override;

 protected:
    static GamePlayer& hub() { return *g_pGamePlayer; }
    /// In `build`: while the dialog is open, `refresh` follows these changes, once a frame at most.
    void refreshOn(std::initializer_list<Change::What> what) {
        refreshOn_.insert(what);
        scheduleUpdate();
    }
    void update(float seconds) override;

 private:
    std::set<Change::What> refreshOn_;
    bool stale_ = false;
    Weak<GamePlayer> heard_;  // whose changes it hears
};

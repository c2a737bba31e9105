// What changed of the player's things since the last look, for views that outlive a hub. With a new hub,
// and at the end of the forced guide, everything has.
#pragma once

#include <bitset>

#include "player/GamePlayer.h"

class HubWatch : public Tracked {
 public:
    struct News : std::bitset<64> {
        bool any(std::initializer_list<Change::What> kinds) const {
            for (const Change::What kind : kinds)
                if (test(kind)) return true;
            return false;
        }
    };

    News take() {
        if (heard_.get() != g_pGamePlayer) {
            heard_ = g_pGamePlayer;
            news_.set();
            if (heard_)
                heard_->changes.listen(this, [this](const Change& change) { news_.set(change.what); });
        }
        if (heard_ && std::exchange(guidePassed_, heard_->guidePassed()) != heard_->guidePassed())
            news_.set();
        return std::exchange(news_, {});
    }

 private:
    Weak<GamePlayer> heard_;
    News news_;
    bool guidePassed_ = false;
};

// The small box that asks for another player's id.
#pragma once

#include <optional>

#include "foundation/Phrase.h"
#include "player/GameDialog.h"

class PlayerIdBox : public GameDialog {
 protected:
    struct Words {
        Phrase<> hint, button, missing, notNumber;
    };
    PlayerIdBox(Entry entry, const Words& words) : GameDialog(entry), words_(words) {}
    /// The button was tapped with this id in the field.
    virtual void take(int playerId) = 0;
    MyInput* field_ = nullptr;

 private:
    void build() override;
    Words words_;
};

/// The id that a text begins with; none for a number that is too long to be anybody's.
std::optional<int> playerIdIn(const std::string& typed);

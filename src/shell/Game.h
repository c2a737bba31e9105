// The game behind the shell: the player hub and the screens that live on it. The shell says when; what
// happens then is theirs. Without one, the way ends at the loading screen.
#pragma once

#include <functional>
#include <memory>

#include "engine/Node.h"
#include "foundation/media/SoundFactory.h"
#include "net/Handlers.h"
#include "player/RequestRoad.h"

class Game {
 public:
    virtual ~Game() = default;

    /// Receives every message of the game server; null before the first player information.
    virtual CGIMsgDispatch* hub() = 0;
    virtual void newHub() = 0;  // an empty one in place of the old one
    /// How requests leave; empty while no connection stands.
    virtual void setLine(RequestRoad::Line line) = 0;
    virtual void update() {}  // once a frame, after the messages

    /// Makes the views and the dialogs below the root layer, hidden; what is there already stays.
    virtual void build(Node& root) = 0;
    /// The player is known (again): on to the map. `rebuild`: after the newbie guide, without a fresh start.
    virtual void enter(bool rebuild) = 0;
    virtual void show() = 0;  // the first data have come: main screen, and what opens at login
    virtual void setVisible(bool visible) = 0;  // behind the loading screen, the role dialog
    virtual void clear() = 0;                   // other files: all screens go
    /// What the music follows.
    virtual SoundFactory::View view() const { return SoundFactory::View::Other; }
};

/// Made for each player; empty while there is no railway yet.
extern std::function<std::unique_ptr<Game>()> makeGame;

// Names and heads of other players. Whoever shows one asks here; what is missing goes to the server in one
// request a frame.
#pragma once

#include <functional>
#include <list>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "net/Messages.h"

/// What the publishing platform knows about a player.
struct PeluUserInfo_t {
    std::string name, head;
    int extra[3] = {};
    std::string distance;
};

struct PHIData {
    std::optional<CGPlayerHeadInfoListElement> phile;  // the server's record; a platform may be faster
    PeluUserInfo_t pui;
};

class PHIManager : public Tracked {
 public:
    using Callback = std::function<void(const PHIData&)>;

    /// Runs the callback at once for a known player, else when the answer is there, unless the owner is gone.
    /// False when nothing is awaited.
    bool OptPhile(int playerId, const Tracked* owner = nullptr, Callback callback = {});
    void RemoveCb(int playerId, const Tracked* owner);

    /// Once a frame: the players to ask the server for.
    std::vector<int> OnUpdate() { return std::exchange(batch_, {}); }
    void PushPhile(const CGPlayerHeadInfoListElement& element);
    /// `distance` is a number of metres, "-1" or "-2".
    void PutPeluUserInfo(int playerId, PeluUserInfo_t info);

    const PHIData* find(int playerId) const;
    const CGPlayerHeadInfoListElement* GetPhile(int playerId) const;
    PeluUserInfo_t self;  // the player's own, from the platform

 private:
    struct Waiting {
        Weak<const Tracked> owner;
        Callback callback;
    };
    struct Entry : PHIData {
        bool ready = false;
        std::list<Waiting> waiting;
    };
    std::map<int, Entry> players_;
    std::vector<int> batch_;
};

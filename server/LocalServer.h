// The whole server in one object: HTTP gate, login server and game server on ports of this machine. Its owner
// steps it, the game in its own frame step, the program `railway-server` in a loop.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "server/WorldFile.h"

class LocalServer {
 public:
    struct Options {
        std::string world;                                   // SQLite file; empty: nothing is kept
        bool newGame = false;                                // set the old world aside
        uint16_t gatePort = 0, loginPort = 0, gamePort = 0;  // 0: the system chooses
        int passGuide =
            0;  // 0: new players choose a province and play the guide; 1: they have; 2: the bare map
        bool askRealName = false;
        std::string pages;         // folder of the policy pages
        std::string updateFolder;  // its files are offered to clients with resources older than updateVersion
        int updateVersion = 10427;
        unsigned seed = 0;    // of a new world's residents; 0: any
        std::string beginAs;  // prepared starts for new players, with commas between them
        bool log = false;     // every message, without its secrets
    };
    explicit LocalServer(const Options& options);
    ~LocalServer();

    bool ok() const;  // false, after a log line, when a port or the world file can't be had
    std::string gateUrl() const;
    void step();
    std::vector<WorldNews> takeNews();  // since the last time; the log has them too

 private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

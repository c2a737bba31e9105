// The built-in server with all residents: a step takes at most 0.2 ms in the median, and a login after a year
// away at most 100 ms.
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "bench/Targets.h"
#include "server/GameServer.h"
#include "server/HttpGate.h"
#include "staticdata/StaticMgr.h"

namespace {

constexpr int kPlayer = 1001;
constexpr int64_t kFrameMs = 30;

using Ms = std::chrono::duration<double, std::milli>;
using RealClock = std::chrono::steady_clock;

/// As the game has it: on a file, with a rich player's line.
struct Served {
    explicit Served(const std::string& file) : store(file) {
        int ends[2];
        // Both ends stay in this process, one for the server's line and one for the client. They
        // do not block, so a step never waits for data.
        socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends);
        line.emplace(Socket(ends[0]));
        client = FrameStream(Socket(ends[1]));
    }
    void logIn() {
        game.world.savedOrUndone([this] {
            game.world.logIn(kPlayer, *line, {.passGuide = 1, .beginnings = {"rich"}}).act(CGItemListReq{});
        });
    }
    void step() {
        gate.step();
        login.step();
        game.step();
        // Messages from the client are read and ignored. The flush comes last, so that what the
        // game's step has put on the line goes out within the same step.
        line->step([](int, WireReader) {});
        line->flush();
    }

    // The order matters: gate, login and game are built with the store, and game also with login,
    // so those come first and are destroyed last.
    Store store;
    std::optional<ServerConnection> line;
    FrameStream client;
    HttpGate gate{0, store};
    LoginServer login{0, store};
    GameServer game{0, store, login, 1};
};

struct Folder {
    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("railway-bench-" + std::to_string(getpid()));
    // Built from `path`, which must therefore stay declared above it.
    const std::string world = path / "world.db";
    ~Folder() { std::filesystem::remove_all(path); }
};

void measureSteps() {
    // Declared before Served, so the files are removed only after the store on them is gone.
    const Folder folder;
    Served served(folder.world);
    served.logIn();
    std::vector<double> times;
    for (int i = 0; i < 20'000; ++i) {
        // The game's clock moves by hand, 20,000 times 30 ms or ten minutes in all, while the real
        // clock does the timing.
        Clock::advance(kFrameMs);
        const auto start = RealClock::now();
        served.step();
        times.push_back(Ms(RealClock::now() - start).count());
        // The client's end is emptied outside the timing; left unread, the socket's buffer would
        // fill up.
        while (served.client.next()) {
        }
    }
    std::printf("99 steps of 100 take at most %.3f ms\n", at(0.99, times));
    judge("a step, in the median", at(0.5, times), "ms", 0.2);
}

void measureLoginsAfterAYear() {
    std::vector<double> openings, logins;
    for (int i = 0; i < 5; ++i) {
        const Folder folder;
        // This temporary is gone at the end of the statement, so the world lies closed in its file
        // before the year passes and `served` opens it again.
        Served(folder.world).logIn();
        Clock::advance(static_cast<int64_t>(365 * kDayMs));
        const auto opening = RealClock::now();
        Served served(folder.world);
        const auto start = RealClock::now();
        served.logIn();
        openings.push_back(Ms(start - opening).count());
        logins.push_back(Ms(RealClock::now() - start).count());
    }
    std::printf("checking and copying the world takes %.1f ms\n", at(0.5, openings));
    judge("a login after a year away", at(0.5, logins), "ms", 100);
}

}  // namespace

int main(int count, char** words) {
    if (!knows(count, words, std::vector<std::string>{})) return 1;
    StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
    StaticMgr::init();
    // The clock must be manual for the measurements to advance it themselves.
    Clock::setManual(0);
    Clock::setDate("2027-01-06T12:00");
    measureSteps();
    measureLoginsAfterAYear();
    return missed;
}

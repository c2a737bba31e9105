// The local server as a program of its own, for clients on this machine.
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <thread>

#include "base/Clock.h"
#include "base/Log.h"
#include "foundation/Func.h"
#include "server/LocalServer.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr const char* kHelp =
    "usage: railway-server --assets FOLDER [options]\n"
    "  --world FILE       keeps the world there (default: nowhere)\n"
    "  --new-game         begins a new world, and keeps the old one beside it\n"
    "  --gate-port N      HTTP gate (default 8080); --login-port N (9001); --game-port N (9002); 0: any\n"
    "  --skip-guide       new players have a role and have played the first guide\n"
    "  --begin-as NAME[,NAME]  new players get these prepared starts, such as rich\n"
    "  --date 2027-01-06T12:00  begins at this time of the game's zone\n"
    "  --seed N           the same residents and the same luck every time\n"
    "  --ask-real-name    clients have to check the player's name and age\n"
    "  --log              shows every message\n"
    "  --update FOLDER VERSION  offers these files to clients with older resources: all that the updates\n"
    "                     since the release have changed, not only the latest\n";

volatile std::sig_atomic_t stopped = 0;
}  // namespace

int main(int count, char** arguments) {
    LocalServer::Options options{.gatePort = 8080, .loginPort = 9001, .gamePort = 9002};
    std::string assets;
    for (int i = 1; i < count; ++i) {
        const std::string option = arguments[i];
        auto value = [&] { return i + 1 < count ? arguments[++i] : ""; };
        auto port = [&] { return static_cast<uint16_t>(std::atoi(value())); };
        if (option == "--assets") assets = value();
        else if (option == "--world") options.world = value();
        else if (option == "--new-game") options.newGame = true;
        else if (option == "--gate-port") options.gatePort = port();
        else if (option == "--login-port") options.loginPort = port();
        else if (option == "--game-port") options.gamePort = port();
        else if (option == "--skip-guide") options.passGuide = 1;
        else if (option == "--begin-as") options.beginAs = value();
        else if (option == "--seed") options.seed = static_cast<unsigned>(std::atoi(value()));
        else if (option == "--date" && Clock::setDate(value())) continue;
        else if (option == "--log") options.log = true;
        else if (option == "--ask-real-name") options.askRealName = true;
        else if (option == "--update")
            options.updateFolder = value(), options.updateVersion = std::atoi(value());
        else return std::fputs(kHelp, option == "--help" ? stdout : stderr), option != "--help";
    }
    if (assets.empty()) return std::fputs(kHelp, stderr), 1;
    StaticMgr::setReader(StaticMgr::readBelow(assets));
    StaticMgr::init();
    if (StaticMgr::GetTrainVec()->m_vec.empty()) {  // no world can do without them
        log("--assets can't be " + assets +
            "; it needs the folder that the build has made: build/play/assets");
        return 1;
    }
    options.pages = assets + "/pages";

    if (options.seed) Func::seedRandom(options.seed);
    std::signal(SIGXFSZ, SIG_IGN);  // a file that may not grow is an error to tell of, not the end
    LocalServer server(options);
    if (!server.ok()) return 1;
    std::printf("%s\n", server.gateUrl().c_str());  // what a game takes for --gate
    std::fflush(stdout);
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { stopped = 1; });
    while (!stopped) {
        server.step();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

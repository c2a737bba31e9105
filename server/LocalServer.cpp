#include "server/LocalServer.h"

#include <filesystem>
#include <sstream>

#include "base/Log.h"
#include "server/GameServer.h"
#include "server/HttpGate.h"

namespace fs = std::filesystem;

namespace {
Update findUpdate(const LocalServer::Options& options, const std::string& gateUrl) {
    Update update{.baseUrl = gateUrl + "/res", .version = options.updateVersion};
    std::error_code error;
    if (options.updateFolder.empty()) return update;
    for (const auto& entry : fs::recursive_directory_iterator(options.updateFolder, error)) {
        if (!entry.is_regular_file()) continue;
        const std::string name = "/" + fs::relative(entry.path(), options.updateFolder).generic_string();
        const std::string atlas = name.substr(0, name.find('.', name.rfind('/')));  // without the page
        if (name.starts_with("/ui/") && name.ends_with(".png") &&
            !fs::exists(options.updateFolder + atlas + ".plist")) {
            log("The update leaves out " + name +
                ": put its list beside it, or who has an older one sees rubbish");
            continue;
        }
        update.files.push_back(name);
        update.bytes += static_cast<int>(entry.file_size());
    }
    return update;
}
}  // namespace

struct LocalServer::Parts {
    Store store;
    HttpGate gate;
    LoginServer login;
    GameServer game;
    bool knowsBeginnings = true;

    explicit Parts(const Options& options)
        : store(options.world, options.newGame),
          gate(options.gatePort, store),
          login(options.loginPort, store),
          game(options.gamePort, store, login, options.seed) {
        gate.loginPort = login.port();
        gate.files = options.updateFolder;
        gate.pages = options.pages;
        gate.askRealName = options.askRealName;
        login.gamePort = game.port();
        login.update = findUpdate(options, gate.url());
        game.passGuide = options.beginAs.empty() ? options.passGuide : 1;
        login.everyoneHasARole = game.passGuide != 0;
        std::istringstream names(options.beginAs);
        for (std::string name; std::getline(names, name, ',');) {
            game.beginnings.push_back(name);
            if (game.world.rules.hasBeginning(name)) continue;
            log("There is no prepared start \"" + name + "\"; docs/server.md tells of them");
            knowsBeginnings = false;
        }
        if (options.log) login.logged = Protocol::Login, game.logged = Protocol::Game;
        if (!gate.ok() || !login.ok() || !game.ok()) log("The local server's ports are taken: choose others");
    }
};

LocalServer::LocalServer(const Options& options) : parts_(std::make_unique<Parts>(options)) {}

LocalServer::~LocalServer() = default;

bool LocalServer::ok() const {
    return parts_->store.ok() && parts_->gate.ok() && parts_->login.ok() && parts_->game.ok() &&
           parts_->knowsBeginnings;
}

std::string LocalServer::gateUrl() const { return parts_->gate.url(); }

void LocalServer::step() {
    if (!ok()) return;
    parts_->gate.step();
    parts_->login.step();
    parts_->game.step();
}

std::vector<WorldNews> LocalServer::takeNews() { return parts_->store.takeNews(); }

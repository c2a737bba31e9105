#include "server/GameServer.h"

#include "base/Clock.h"

namespace {
constexpr int64_t kRegularMs = 250;
constexpr int kWrongTicket = 1;

/// The name that the platform knows, as far as other players' screens have room for it.
std::string fittingName(const std::string& wanted, int id) {
    constexpr int kLongest = 12;  // characters
    std::string name;
    int characters = 0;
    for (const char byte : wanted) {
        if (static_cast<unsigned char>(byte) < ' ') continue;
        if (((byte & 0xC0) != 0x80 && ++characters > kLongest) || name.size() == kLongest * 4) break;
        name += byte;
    }
    return name.empty() ? "玩家" + std::to_string(id) : name;
}
}  // namespace

void GameServer::step() {
    while (Socket socket = listener_.accept()) join(std::move(socket));

    // The world waits for somebody: inside the game it steps before the tables are read.
    if (!clients_.empty() && Clock::steadyMs() >= nextRegular_) {
        nextRegular_ = Clock::steadyMs() + kRegularMs;
        world.savedOrUndone([this] {
            world.advance();
            for (Player* player : world.present()) world.rules.regular(*player);
        });
    }
    for (Client& client : clients_) {
        client.connection.step([&](int id, WireReader body) { receive(client, id, body); });
    }
    clients_.remove_if([](const Client& client) {
        if (client.connection.open()) return false;
        if (client.player && client.player->isOn(client.connection)) client.player->logOut();
        return true;
    });
}

void GameServer::receive(Client& client, int id, WireReader body) {
    const bool saved = world.savedOrUndone([&] {
        world.advance();
        answer(client, id, body);
    });
    if (!saved) client.connection.close();
}

void GameServer::answer(Client& client, int id, WireReader body) {
    if (!client.player) {
        CGLoginToGameReq request;
        if (id == CGLoginToGameReq::kId && readBody(body, request)) logIn(client, request);
        return;
    }
    if (!world.rules.handle(*client.player, id, body)) ServerConnection::refuse(Protocol::Game, id);
}

void GameServer::logIn(Client& client, const CGLoginToGameReq& request) {
    const int id = request.PlayerID;
    if (!login_.redeem(id, request.Token, request.Md5chk)) {
        client.connection.send(CGLoginToGameRes{.ErrorCode = kWrongTicket});
        return;
    }
    client.player = &world.logIn(id, client.connection, {passGuide, request.ProvinceID, beginnings});
    client.player->my<PlayerName>().NickName = fittingName(request.ThirdNickName, id);
}

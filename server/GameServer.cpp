#include "server/GameServer.h"

#include <exception>

#include "base/Clock.h"
#include "base/Log.h"

namespace {
constexpr int64_t kRegularMs = 250;
constexpr int kWrongTicket = 1;
}  // namespace

void GameServer::step() {
    while (Socket socket = listener_.accept()) join(std::move(socket));

    const int64_t now = Clock::steadyMs();
    const bool regular = now >= nextRegular_;
    if (regular) nextRegular_ = now + kRegularMs;
    for (Client& client : clients_) {
        if (regular && client.player) savedOrUndone(client, [&] { rules_.regular(*client.player); });
        client.connection.step([&](int id, WireReader body) { receive(client, id, body); });
    }
    clients_.remove_if([](const Client& client) { return !client.connection.open(); });
}

/// The client may only hear of what will still be true after a crash.
template <class F>
void GameServer::savedOrUndone(Client& client, F&& work) {
    try {
        work();
        if (store_.save()) return;
    } catch (const std::exception& error) {
        log(std::string("A rule failed: ") + error.what());
    }
    store_.revert();
    client.connection.close();
}

void GameServer::receive(Client& client, int id, WireReader body) {
    savedOrUndone(client, [&] { answer(client, id, body); });
}

void GameServer::answer(Client& client, int id, WireReader body) {
    if (!client.player) {
        CGLoginToGameReq request;
        if (id == CGLoginToGameReq::kId && readBody(body, request)) logIn(client, request);
        return;
    }
    if (rules_.handle(*client.player, id, body)) return;
    const MessageInfo* request = messageInfo(Protocol::Game, id);
    if (request && request->reply) client.connection.sendEmpty(*messageInfo(Protocol::Game, request->reply));
}

void GameServer::logIn(Client& client, const CGLoginToGameReq& request) {
    const int id = request.PlayerID;
    if (!login_.redeem(id, request.Token, request.Md5chk)) {
        client.connection.send(CGLoginToGameRes{.ErrorCode = kWrongTicket});
        return;
    }
    for (Client& other : clients_) {
        if (other.player && other.player->id == id) other.connection.close();  // the newer one plays
    }
    client.player = std::make_unique<Player>(id, store_, client.connection);
    Player& player = *client.player;
    if (player.info().PlayerID == 0) {
        player.info().PlayerID = id;
        player.info().IsPassGuide = passGuide;
        player.my<PlayerStations>().Provinces.List = {{std::max(request.ProvinceID, 1), 1}};
        rules_.newPlayer(player);
    }
    rules_.returns(player);
    player.listens = true;
    player.push(CGLoginToGameRes{});
    player.push(player.info());  // the client hears nothing that comes before its own record
    rules_.enter(player);
}

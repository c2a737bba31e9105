#include "server/GameServer.h"

#include "base/Clock.h"
#include "server/Texts.h"

namespace {
constexpr int64_t kRegularMs = 250;
constexpr int kWrongTicket = 1;
constexpr int kLongestName = 12;  // that other players' screens have room for
}  // namespace

/// Clients ask for the time at their login only. So a clock that was put forward counts when nobody is there.
/// One that stays an hour ahead sends all to their login, or for them the day would stand still.
void GameServer::followClock() {
    const int64_t steady = Clock::steadyMs();
    if (static_cast<double>(Clock::wallMs()) < now() + kHourMs) agreedAt_ = steady;
    if (static_cast<double>(steady - agreedAt_) > kMinuteMs) lines_.clear();
    if (lines_.empty()) world.setClock();
}

void GameServer::step() {
    followClock();
    // The world waits for somebody: inside the game it steps before the tables are read.
    if (!lines_.empty() && Clock::steadyMs() >= nextRegular_) {
        nextRegular_ = Clock::steadyMs() + kRegularMs;
        world.savedOrUndone([this] {
            world.advance();
            for (Player* player : world.present()) world.rules.regular(*player);
        });
    }
    lines_.step(
        [this](Client& client) {
            return client.step([&](int id, WireReader body) { receive(client, id, body); });
        },
        logged);
}

void GameServer::receive(Client& client, int id, WireReader body) {
    const bool saved = world.savedOrUndone([&] {
        world.advance();
        answer(client, id, body);
    });
    if (!saved) client.close();
}

void GameServer::answer(Client& client, int id, WireReader body) {
    if (!client.player) {
        CGLoginToGameReq request;
        if (id == CGLoginToGameReq::kId && readBody(body, request)) logIn(client, request);
        return;
    }
    if (!client.player->isOn(client)) return client.close();  // the account has ended
    if (!world.rules.handle(*client.player, id, body)) ServerConnection::refuse(Protocol::Game, id);
}

void GameServer::logIn(Client& client, const CGLoginToGameReq& request) {
    const int id = request.PlayerID;
    if (!login_.redeem(id, request.Token, request.Md5chk)) {
        client.send(CGLoginToGameRes{.ErrorCode = kWrongTicket});
        return;
    }
    const std::string name = writtenPart(request.ThirdNickName, kLongestName);
    if (std::string& known = world.record<PlayerName>(id).NickName; !name.empty()) known = name;
    else if (known.empty()) known = "玩家" + std::to_string(id);
    client.player = &world.logIn(id, client, {passGuide, request.ProvinceID, beginnings});
}

// The two servers, and a hub's lines to them, for robots that move every byte themselves.
#pragma once

#include <cstdlib>

#include "foundation/Func.h"
#include "net/ClientSocket.h"
#include "player/GamePlayer.h"
#include "server/GameServer.h"
#include "tests/robot/BadLine.h"

/// The connection to the game server, as the shell steers it.
struct GameLine : CGMsgDispatchSocket {
    GameLine(std::unique_ptr<GamePlayer>& hub, CLUserLoginRes ticket, Socket socket)
        : hub(hub), ticket(std::move(ticket)), socket(std::move(socket)) {}
    ~GameLine() override { Func::setServerClock({}); }
    void start() { begin(std::move(socket)); }

    void OnConnected() override {
        SendMsg(CGLoginToGameReq{.PlayerID = ticket.PlayerID,
                                 .UserStatus = ticket.UserStatus,
                                 .Token = ticket.Token,
                                 .Md5chk = ticket.Md5chk,
                                 .ProvinceID = 1});
    }
    void DispatchMsg(int id, WireReader body) override {
        ++heard;
        if (id == CGLoginToGameRes::kId) SendMsg(CGItemListReq{.Pages = 3});
        if (id == CGPlayerInfoNotice::kId && !ready) {  // later ones only bring it up to date
            hub = std::make_unique<GamePlayer>();
            Func::setServerClock([this] { return SvrTm(); });
            hub->setLine([this](const Outgoing& out) { return SendMsg(out); });
        }
        if (id == CGTrainDataFirstSendFinishNotice::kId) ready = true;
        if (CGArrivalNotice arrival; id == CGArrivalNotice::kId && readBody(body, arrival))
            income[arrival.TrainID] += arrival.Gold;
        if (hub) dispatch(*hub, id, body);
    }

    std::unique_ptr<GamePlayer>& hub;
    CLUserLoginRes ticket;
    Socket socket;
    int heard = 0;
    bool ready = false;
    std::map<int, BigNum> income;  // by train, since its last departure
};

struct LoginLine : CLMsgDispatchSocket, CLIMsgDispatch {
    LoginLine(Socket socket, std::string user) : user(std::move(user)) {
        SetPImd(this);
        SetIsSyncTime(false);
        begin(std::move(socket));
    }
    void OnConnected() override { SendMsg(CLUserLoginReq{.ThirdUserID = user}); }
    using CLIMsgDispatch::on;
    void on(CLUserLoginRes& message) override { ticket = message; }
    std::string user;
    CLUserLoginRes ticket;
};

/// Login and game server on one world file, which outlives them.
struct Servers {
    Servers(const std::string& world, unsigned seed) : store(world), game(0, store, login, seed) {
        game.passGuide = 1;
        if (std::getenv("ROBOT_LOG")) game.logged = Protocol::Game;
    }
    CLUserLoginRes ticketOf(const std::string& user) {
        BadLine wire;
        LoginLine line(wire.takeClient(), user);
        login.join(wire.takeServer());
        while (line.ticket.Token.empty()) {
            wire.carry();
            login.step();
            wire.carry();
            line.Update();
        }
        return line.ticket;
    }

    Store store;
    LoginServer login{0, store};
    GameServer game;
};

template <>
inline bool writeFrame(WireWriter& out, const Outgoing& request) {
    return request.write(out, request.record);
}

/// Those of ROBOT_SEEDS, or the first three.
inline std::vector<unsigned> seeds() {
    const char* wanted = std::getenv("ROBOT_SEEDS");
    unsigned first = 1, last = 3;
    if (wanted && std::sscanf(wanted, "%u-%u", &first, &last) == 1) last = first;
    std::vector<unsigned> all;
    for (unsigned seed = first; seed <= last; ++seed) all.push_back(seed);
    return all;
}

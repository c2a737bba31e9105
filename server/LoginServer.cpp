#include "server/LoginServer.h"

#include <cstdio>
#include <random>

#include "foundation/Errors.h"
#include "server/Accounts.h"
#include "server/State.h"

namespace {
constexpr int kFirstPlayer = 1001;
constexpr int kNoUser = 1, kNotSaved = 2;

std::string secret() {
    std::random_device random;
    char text[33];
    std::snprintf(text, sizeof text, "%08x%08x%08x%08x", random(), random(), random(), random());
    return text;
}
}  // namespace

void LoginServer::step() {
    while (Socket socket = listener_.accept()) join(std::move(socket));
    for (ServerConnection& connection : connections_) {
        connection.step([&](int id, WireReader body) { answer(connection, id, body); });
    }
    connections_.remove_if([](const ServerConnection& connection) { return !connection.open(); });
}

bool LoginServer::redeem(int playerId, const std::string& token, const std::string& check) {
    const auto ticket = tickets_.find(playerId);
    if (ticket == tickets_.end() || ticket->second.token != token || ticket->second.check != check)
        return false;
    tickets_.erase(ticket);
    return true;
}

int LoginServer::playerOf(const std::string& userId) {
    auto& accounts = store_.get<Accounts>(0).List;
    for (const Account& account : accounts) {
        if (account.UserID == userId) return account.PlayerID;
    }
    accounts.push_back({userId, kFirstPlayer + static_cast<int>(accounts.size())});
    return accounts.back().PlayerID;
}

void LoginServer::answer(ServerConnection& connection, int id, WireReader body) {
    CLVersionBuildReq version;
    CLUserLoginReq user;
    CLAccountPwdCheckReq check;
    if (id == CLVersionBuildReq::kId && readBody(body, version)) {
        CLResourceVerRes answer{.Version = update.version};
        if (version.Ver < update.version && update.bytes > 0) {
            answer.BaseUrl = update.baseUrl;
            answer.Bytes = update.bytes;
            for (const std::string& file : update.files) answer.FileList.push_back({file});
        }
        connection.send(answer);
    } else if (id == CLUserLoginReq::kId && readBody(body, user)) {
        CLUserLoginRes answer;
        if (user.ThirdUserID.empty()) {
            answer.ErrorCode = kNoUser;
        } else {
            answer.PlayerID = playerOf(user.ThirdUserID);
            if (store_.save()) {
                const Ticket& ticket = tickets_[answer.PlayerID] = {secret(), secret()};
                const bool hasRole = store_.get<PlayerProfile>(answer.PlayerID).Info.PlayerID != 0;
                answer.UserStatus = hasRole || everyoneHasARole;
                answer.Ip = "127.0.0.1";
                answer.Port = gamePort;
                answer.Token = ticket.token;
                answer.Md5chk = ticket.check;
            } else {
                store_.revert();
                answer = {.ErrorCode = kNotSaved};
            }
        }
        connection.send(answer);
    } else if (id == CLAccountPwdCheckReq::kId && readBody(body, check)) {
        const std::string found = userOf(store_, check.Acc, check.Pwd);
        connection.send(
            CLAccountPwdCheckRes{.Res = found.empty() ? int{Error::pass_wrong} : 0, .Thirdid = found});
    } else {
        ServerConnection::refuse(Protocol::Login, id);
    }
}

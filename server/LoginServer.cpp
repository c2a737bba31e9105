#include "server/LoginServer.h"

#include <algorithm>
#include <cstdio>
#include <random>

#include "foundation/Errors.h"
#include "server/Accounts.h"
#include "server/State.h"

namespace {
constexpr int kFirstPlayer = 1001;
constexpr int kNoUser = 1, kNotSaved = 2;
constexpr size_t kLongestUser = 255;
constexpr std::string_view kNameToken = "name:";  // as DesktopHost.cpp has it

std::string secret() {
    std::random_device random;
    char text[33];
    std::snprintf(text, sizeof text, "%08x%08x%08x%08x", random(), random(), random(), random());
    return text;
}
}  // namespace

void LoginServer::step() {
    lines_.step(
        [this](ServerConnection& line) {
            return line.step([&](int id, WireReader body) { answer(line, id, body); });
        },
        logged);
}

bool LoginServer::redeem(int playerId, const std::string& token, const std::string& check) {
    const auto ticket = tickets_.find(playerId);
    if (ticket == tickets_.end() || ticket->second.token != token || ticket->second.check != check)
        return false;
    tickets_.erase(ticket);
    const auto& accounts = store_.peek<Accounts>(0).List;  // this one may have ended since
    const auto account = std::ranges::find(accounts, playerId, &Account::PlayerID);
    return account != accounts.end() && !account->UserID.empty();
}

int LoginServer::playerOf(const std::string& userId) {
    auto& accounts = store_.get<Accounts>(0).List;
    for (const Account& account : accounts) {
        if (account.UserID == userId) return account.PlayerID;
    }
    accounts.push_back({userId, kFirstPlayer + static_cast<int>(accounts.size())});
    return accounts.back().PlayerID;
}

CLUserLoginRes LoginServer::logIn(const CLUserLoginReq& user) {
    if (user.ThirdUserID.empty() || user.ThirdUserID.size() > kLongestUser) return {.ErrorCode = kNoUser};
    const int id = playerOf(user.ThirdUserID);
    if (!store_.save()) {
        store_.revert();
        return {.ErrorCode = kNotSaved};
    }
    const Ticket& ticket = tickets_[id] = {secret(), secret()};
    const bool hasRole = store_.get<PlayerProfile>(id).Info.PlayerID != 0;
    return {.PlayerID = id,
            .UserStatus = hasRole || everyoneHasARole,
            .Ip = "127.0.0.1",
            .Port = gamePort,
            .Token = ticket.token,
            .Md5chk = ticket.check};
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
        // The platform that --name speaks for has no other way to tell its players' names.
        if (user.ThirdKey.starts_with(kNameToken))
            connection.send(CLHBUserInfoNotice{.Nickname = user.ThirdKey.substr(kNameToken.size())});
        connection.send(logIn(user));
    } else if (id == CLAccountPwdCheckReq::kId && readBody(body, check)) {
        const std::string found = userOf(store_, check.Acc, check.Pwd);
        connection.send(
            CLAccountPwdCheckRes{.Res = found.empty() ? int{Error::pass_wrong} : 0, .Thirdid = found});
    } else {
        ServerConnection::refuse(Protocol::Login, id);
    }
}

#include "server/Accounts.h"

#include <crypt.h>

#include <algorithm>
#include <memory>

#include "server/Texts.h"
#include "server/World.h"

namespace {
constexpr int kLongestName = 8;
constexpr size_t kShortestPassword = 4, kLongestPassword = 10;

bool isPlain(const std::string& text) {
    return std::ranges::none_of(text, [](unsigned char byte) { return byte <= ' '; });
}

bool isPassword(const std::string& text) {
    return text.size() >= kShortestPassword && text.size() <= kLongestPassword && isPlain(text);
}

/// With the method and the salt of an earlier hash, or with the library's best method and a new salt.
std::string hashOf(const std::string& password, const char* like = nullptr) {
    char salt[CRYPT_GENSALT_OUTPUT_SIZE];
    if (!like) like = crypt_gensalt_rn(nullptr, 0, nullptr, 0, salt, sizeof salt);
    const auto room = std::make_unique<crypt_data>();
    const char* hash = like ? crypt_rn(password.c_str(), like, room.get(), sizeof *room) : nullptr;
    return hash ? hash : "";
}

int create(Player& player, const CGCreateAccountPwdReq& request) {
    auto& all = player.world().record<Passwords>().List;
    if (std::ranges::count(all, player.id, &Password::PlayerID)) return Error::done_already;
    const std::string& name = request.Acc;
    if (name.empty() || !isWritten(name, kLongestName) || !isPlain(name)) return Error::name_bad;
    if (!isPassword(request.Pwd)) return Error::bad_request;
    if (std::ranges::count(all, name, &Password::Name)) return Error::name_taken;
    const std::string hash = hashOf(request.Pwd);
    if (hash.empty()) return Error::busy;
    all.push_back({.PlayerID = player.id, .Name = name, .Hash = hash});
    player.info().Account = name;
    return 0;
}

int changePassword(Player& player, const CGChgLoginPwdReq& request) {
    auto& all = player.world().record<Passwords>().List;
    const auto mine = std::ranges::find(all, player.id, &Password::PlayerID);
    if (mine == all.end()) return Error::not_now;
    if (!isPassword(request.Pwd)) return Error::bad_request;
    const std::string hash = hashOf(request.Pwd);
    if (hash.empty()) return Error::busy;
    mine->Hash = hash;
    return 0;
}
}  // namespace

std::string userOf(Store& store, const std::string& name, const std::string& password) {
    const auto& all = store.peek<Passwords>(0).List;
    const auto known = std::ranges::find(all, name, &Password::Name);
    if (known == all.end() || !isPassword(password) || hashOf(password, known->Hash.c_str()) != known->Hash)
        return {};
    const auto& accounts = store.peek<Accounts>(0).List;
    const auto account = std::ranges::find(accounts, known->PlayerID, &Account::PlayerID);
    return account == accounts.end() ? "" : account->UserID;
}

void addAccountsRules(Rules& rules) {
    rules.on<CGCreateAccountPwdReq>(create);
    rules.on<CGChgLoginPwdReq>(changePassword);
}

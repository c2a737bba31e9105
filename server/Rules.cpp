#include "server/Rules.h"

#include "base/Log.h"

void Rules::add(int id, const char* name, Handler handler) {
    if (!handlers_.emplace(id, std::move(handler)).second) log(std::string("Two rules answer ") + name);
}

bool Rules::handle(Player& player, int id, WireReader body) const {
    const auto rule = handlers_.find(id);
    return rule != handlers_.end() && rule->second(player, body);
}

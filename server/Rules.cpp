/*
 * Registers handlers and hooks and finds them again by request ID or name, keeping the calendar's
 * turns sorted as they come in.
 */
#include "server/Rules.h"

#include <algorithm>

#include "base/Log.h"

void Rules::add(int id, const char* name, Handler handler) {
    // The first handler stays in force; a second one for the same ID is only logged.
    if (!handlers_.emplace(id, std::move(handler)).second) log(std::string("Two rules answer ") + name);
}

bool Rules::handle(Player& player, int id, WireReader body) const {
    const auto rule = handlers_.find(id);
    return rule != handlers_.end() && rule->second(player, body);
}

void Rules::onEnd(const Cycle& cycle, decltype(Turn::hook) hook) {
    ends_.push_back({cycle, std::move(hook)});
    std::ranges::stable_sort(ends_, {}, [](const Turn& turn) { return turn.cycle.length; });
}

void Rules::onStart(const Cycle& cycle, decltype(Turn::hook) hook) {
    starts_.push_back({cycle, std::move(hook)});
    // Negated for the longest first; equal lengths keep their order of registration.
    std::ranges::stable_sort(starts_, {}, [](const Turn& turn) { return -turn.cycle.length; });
}

void Rules::begin(const std::string& name, Player& player) const {
    for (auto [hook, end] = beginnings_.equal_range(name); hook != end; ++hook) hook->second(player);
}

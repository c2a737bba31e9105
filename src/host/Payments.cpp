#include "host/Payments.h"

#include <algorithm>
#include <mutex>
#include <sstream>
#include <utility>

#include "engine/Files.h"

namespace payments {

namespace {

constexpr int kAnybody = 0;  // begun on another phone, say: its game server knows whose it is
struct Payment {
    int64_t order;
    int player;
    bool unconfirmed;  // paid, and its server hasn't spoken of it yet

    bool isOf(int who) const { return player == who || player == kAnybody; }
};
constexpr size_t kRemembered = 100;  // some are never paid, and go first; of others a server may never speak

std::mutex lock;
std::string file;
std::vector<Payment> all;  // the last one begun at the end

void keep() {
    if (file.empty()) return;
    std::ostringstream lines;
    for (const auto& [order, player, unconfirmed] : all)
        lines << order << ' ' << player << ' ' << unconfirmed << '\n';
    files::writeWhole(file, lines.str());
}

/// The platform knows only the number, and an older order may have the same.
Payment* find(int64_t order) {
    const auto latest = std::ranges::find(all.rbegin(), all.rend(), order, &Payment::order);
    return latest == all.rend() ? nullptr : &*latest;
}

Payment& add(const Payment& payment) {
    if (all.size() >= kRemembered) all.erase(std::ranges::min_element(all, {}, &Payment::unconfirmed));
    return all.emplace_back(payment);
}

void note(int64_t order) {
    Payment* known = find(order);
    Payment& payment = known ? *known : add({order, kAnybody, false});
    if (!std::exchange(payment.unconfirmed, true)) keep();
}

}  // namespace

void open() {
    const std::lock_guard guard(lock);
    if (!file.empty() || files::writablePath().empty()) return;
    file = files::writablePath() + "payments";
    const std::vector<Payment> early = std::exchange(all, {});
    std::istringstream lines(files::readPath(file));
    for (Payment payment; lines >> payment.order >> payment.player >> payment.unconfirmed;)
        all.push_back(payment);
    for (const Payment& payment : early) note(payment.order);
}

void begun(int player, int64_t order) {
    const std::lock_guard guard(lock);
    std::erase_if(all, [=](const Payment& p) { return p.order == order && p.isOf(player); });
    add({order, player, false});
    keep();
}

void paid(int64_t order) {
    const std::lock_guard guard(lock);
    note(order);
}

bool isOf(int player, int64_t order) {
    const std::lock_guard guard(lock);
    const Payment* payment = find(order);
    return !payment || payment->isOf(player);
}

std::vector<int64_t> unconfirmed(int player) {
    const std::lock_guard guard(lock);
    std::vector<int64_t> orders;
    for (const Payment& payment : all)
        if (payment.unconfirmed && payment.isOf(player)) orders.push_back(payment.order);
    return orders;
}

void confirmed(int player, int64_t order) {
    const std::lock_guard guard(lock);
    for (Payment& payment : all)
        if (payment.order == order && payment.isOf(player)) payment.unconfirmed = false;
    keep();
}

}  // namespace payments

#include "host/Payments.h"

#include <algorithm>
#include <mutex>
#include <set>
#include <sstream>
#include <utility>

#include "engine/Files.h"

namespace payments {

namespace {

struct Payment {
    int64_t order;
    int player;
    bool paid;  // and not confirmed
    std::string gate;
};
constexpr size_t kRemembered = 100;  // some are never paid, and of others a server may never speak

std::mutex lock;
std::string file, ownGate;
std::vector<Payment> all;  // the last one begun at the end
std::set<int64_t> early;   // reported before a game has read the file

void read() {
    all.clear();
    std::istringstream lines(files::readPath(file));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        Payment payment;
        if (words >> payment.order >> payment.player >> payment.paid && words.get() == ' ') {
            std::getline(words, payment.gate);
            all.push_back(payment);
        }
    }
}

void keep() {
    if (file.empty()) return;
    std::ostringstream lines;
    for (const Payment& payment : all)
        lines << payment.order << ' ' << payment.player << ' ' << payment.paid << ' ' << payment.gate << '\n';
    files::writeWhole(file, lines.str());
}

/// The platform knows only the number, and an older order may have the same.
Payment* find(int64_t order) {
    const auto latest = std::ranges::find(all.rbegin(), all.rend(), order, &Payment::order);
    return latest == all.rend() ? nullptr : &*latest;
}

void note(int64_t order) {
    Payment* payment = find(order);
    if (!payment || std::exchange(payment->paid, true)) return;
    keep();
}

bool isHere(const Payment& payment, int player) {
    return payment.player == player && payment.gate == ownGate;
}

}  // namespace

void open(const std::string& gate) {
    const std::lock_guard guard(lock);
    ownGate = gate;
    file = files::writablePath().empty() ? "" : files::writablePath() + "payments";
    read();
    for (const int64_t order : std::exchange(early, {})) note(order);
}

void begun(int player, int64_t order) {
    const std::lock_guard guard(lock);
    std::erase_if(all, [=](const Payment& p) { return p.order == order && isHere(p, player); });
    if (all.size() >= kRemembered) all.erase(all.begin());
    all.push_back({order, player, false, ownGate});
    keep();
}

void paid(int64_t order) {
    const std::lock_guard guard(lock);
    file.empty() ? void(early.insert(order)) : note(order);
}

bool isOf(int player, int64_t order) {
    const std::lock_guard guard(lock);
    const Payment* payment = find(order);
    return !payment || isHere(*payment, player);
}

std::vector<int64_t> unconfirmed(int player) {
    const std::lock_guard guard(lock);
    std::vector<int64_t> orders;
    for (const Payment& payment : all)
        if (payment.paid && isHere(payment, player)) orders.push_back(payment.order);
    return orders;
}

void confirmed(int player, int64_t order) {
    const std::lock_guard guard(lock);
    for (Payment& payment : all)
        if (payment.order == order && isHere(payment, player)) payment.paid = false;
    keep();
}

}  // namespace payments

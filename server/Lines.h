// The lines of one server. None can keep the others waiting, whatever it sends: each gets its turn, rests
// after hard work, and is sent away when it comes and says nothing.
#pragma once

#include <algorithm>
#include <list>
#include <utility>
#include <vector>

#include "base/Clock.h"
#include "net/Socket.h"

/// A Client is made of its socket, and has open(), close(), flush() and hasSpoken().
template <class Client>
class Lines {
 public:
    explicit Lines(uint16_t port) : listener_(port) {}

    bool ok() const { return static_cast<bool>(listener_); }
    uint16_t port() const { return listener_.port(); }
    bool empty() const { return lines_.empty(); }
    void clear() { lines_.clear(); }

    template <class... More>
    void join(Socket socket, const More&... more) {
        lines_.emplace_back(std::move(socket), more...);
    }

    /// `serve` does one piece of work for a client, and says whether there was any. `more` goes to new
    /// clients.
    template <class F, class... More>
    void step(F&& serve, const More&... more) {
        for (int i = 0; i < kMostSilent; ++i) {
            Socket socket = listener_.accept();
            if (!socket) break;
            join(std::move(socket), more...);
        }
        const int64_t start = Clock::awakeMs();
        for (size_t left = lines_.size(); left > 0 && Clock::awakeMs() < start + kStepMs; --left) {
            lines_.splice(lines_.end(), lines_, lines_.begin());
            Line& line = lines_.back();
            const int64_t begin = Clock::awakeMs();
            if (begin < line.restsUntil) continue;
            while (serve(line.client) && Clock::awakeMs() < begin + kTurnMs) {
            }
            line.client.flush();
            const int64_t end = Clock::awakeMs();
            if (end - begin > kHardMs) line.restsUntil = end + std::min(4 * (end - begin), kLongestRestMs);
        }
        sendAwaySilent(start);
        lines_.remove_if([](const Line& line) { return !line.client.open(); });
    }

 private:
    static constexpr int64_t kTurnMs = 5, kHardMs = 20, kStepMs = 20, kPatienceMs = 60'000;
    static constexpr int64_t kLongestRestMs = 1000;  // or a client takes it for a lost line
    static constexpr int kMostSilent = 32;           // a fraction of the files that a process may open

    struct Line {
        template <class... Args>
        explicit Line(Args&&... args) : client(std::forward<Args>(args)...) {}
        Client client;
        int64_t since = Clock::awakeMs(), restsUntil = 0;
    };

    void sendAwaySilent(int64_t now) {
        std::vector<Line*> silent;
        for (Line& line : lines_)
            if (line.client.open() && !line.client.hasSpoken()) silent.push_back(&line);
        std::ranges::stable_sort(silent, std::ranges::greater(), &Line::since);
        for (size_t i = 0; i < silent.size(); ++i)
            if (i >= kMostSilent || now - silent[i]->since > kPatienceMs) silent[i]->client.close();
    }

    Listener listener_;
    std::list<Line> lines_;
};

// The game server's time, estimated from a few questions and answers; the quickest exchange counts.
#pragma once

#include <cstdint>
#include <limits>
#include <optional>

class ServerClock {
 public:
    void ask();  // a question goes out now

    enum class Next { Ignore, AskAgain, Done };
    Next answer(double serverMs);

    int64_t now() const;  // this machine's clock until the first answer

 private:
    std::optional<int64_t> askedAt_;
    int answers_ = 0;
    int64_t bestDelay_ = std::numeric_limits<int64_t>::max();
    double ahead_ = 0;  // of the steady clock, which doesn't jump when the user sets the time
};

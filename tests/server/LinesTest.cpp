#include <gtest/gtest.h>

#include "server/Lines.h"

namespace {
/// Has always something to say.
struct Talker {
    explicit Talker(Socket /*none*/) {}
    static bool open() { return true; }
    static bool hasSpoken() { return true; }
    static void flush() {}
    static void close() {}
};

/// A machine that was stuck isn't the client's fault.
TEST(Lines, WhoeverWasServedForLongIsSoonServedAgain) {
    Clock::setManual(1'700'000'000'000);
    Lines<Talker> lines(0);
    lines.join(Socket());
    int served = 0;
    const auto serve = [&](Talker&) { return ++served, Clock::advance(20'000), true; };
    lines.step(serve);
    Clock::advance(2000);
    lines.step(serve);
    EXPECT_EQ(served, 2);
    Clock::setReal();
}
}  // namespace

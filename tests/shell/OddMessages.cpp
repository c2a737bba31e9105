#include "tests/shell/OddMessages.h"

#include <climits>
#include <limits>
#include <map>
#include <utility>

#include "foundation/Func.h"
#include "net/MessageFields.h"

namespace {

template <class T, size_t N>
const T& oneOf(const T (&values)[N]) {
    return values[below(N)];
}

/// Reads a body by its fields and writes it again, some of them with odd values. Where there is nothing to
/// read, the others get small numbers, which are the ids of something.
struct OddTeller {
    WireReader in;
    WireWriter& out;
    unsigned rarity;  // of odd values
    bool madeUp;

    bool odd() const { return dice() % rarity == 0; }
    static int small() { return below(below(8) ? 8 : 60); }
    void u8(const char*, int) {
        const int value = madeUp ? small() : in.u8();
        out.u8(odd() ? oneOf({0, 1, 100, 127, 128, 255}) : value);
    }
    void u16(const char*, int) {
        const int value = madeUp ? small() : in.u16();
        out.u16(odd() ? oneOf({0, 1, 1000, 32766, 32767, -32768, -2, -1}) : value);
    }
    void i32(const char*, int) {
        const int value = madeUp ? small() : in.i32();
        out.i32(odd() ? oneOf({0, 1, -1, 65536, 1 << 30, INT_MAX - 1, INT_MAX, INT_MIN, INT_MIN + 1})
                      : value);
    }
    void f64(const char*, double) {
        using Range = std::numeric_limits<double>;
        const double time = static_cast<double>(Func::GetServerTm()) + (below(200) - 100) * 1e6;
        const double value = !madeUp ? in.f64() : below(2) ? small() : time;
        out.f64(odd()
                    ? oneOf({Range::quiet_NaN(), Range::infinity(), -Range::infinity(), Range::max(),
                             Range::lowest(), Range::denorm_min(), 0., -1., 0.5, 5e9, -5e9, 9.3e18, -9.3e18})
                    : value);
    }
    void text(std::initializer_list<std::string> strange, std::string usual) {
        if (!madeUp) in.text(usual);
        out.text(odd() ? strange.begin()[below(strange.size())] : usual);
    }
    void str(const char*, const std::string&) {
        text({"", "\xe4\xb8", "\xff\xfe\x80", "%s%d{0}{9}", "1,2;3|4", std::string("a\0b\n\tc", 6),
              std::string(300, 'W'), std::string(5000, '\x80'), std::string(20'000, '9')},
             std::to_string(below(100)));
    }
    void big(const char*, const BigNum&) {
        text({"", "-", ".", "1e999999999", "nan", "-0.0", "-1", "7ZZ", "-9CV", "--5..5", "\xff",
              "9223372036854775808", std::string(1100, '9'), '-' + std::string(400, '9'),
              std::string(20'000, '0')},
             std::to_string(below(100'000)));
    }
    template <class R>
    void one(const char*, R& record) {
        Fields<R>::each(*this, record);
    }
    template <class R>
    void list(const char*, const std::vector<R>&) {
        R element;
        const int read = madeUp ? 0 : static_cast<int>(in.count(Fields<R>::kLeast));
        const int more = madeUp ? below(6) : odd() ? below(40) : read ? 0 : below(3);
        out.count(static_cast<size_t>(read + more));
        for (int i = 0; i < read + more; ++i) {
            const bool before = std::exchange(madeUp, madeUp || i >= read);
            out.room();
            Fields<R>::each(*this, element);
            madeUp = before;
        }
        out.room();
    }
};

/// An empty `told` makes one up.
template <class M>
std::string tellOddly(std::string_view told) {
    WireWriter out;
    out.beginRecord();
    M message;
    OddTeller io{WireReader(told), out, oneOf({2u, 3u, 20u}), told.empty()};
    Fields<M>::each(io, message);
    return std::string(out.bytes());
}

template <class... M>
auto tellers(RecordTypes<M...>) {
    return std::map<std::string_view, std::string (*)(std::string_view)>{{M::kName, tellOddly<M>}...};
}

}  // namespace

std::mt19937 dice;
int below(size_t n) { return static_cast<int>(dice() % n); }

std::string oddBody(const MessageInfo& message, std::string_view told) {
    static const auto all = tellers(ServerMessages{});
    return all.at(message.name)(told);
}

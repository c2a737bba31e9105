/*
 * Turns a text with placeholders and a list of typed values into the finished string. fmtArgs
 * walks the text once: it copies plain stretches, has parse read a placeholder, has write turn the
 * next value into characters and has pad add sign and width. The values come from data and code
 * that may not match, so the type stored in FmtArg decides how a value is read, not the letter in
 * the text. fillIn is a separate, simpler path for numbered braces.
 */
#include "foundation/Format.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <optional>

namespace {

// Data files may ask for any width; nothing on a screen is wider.
constexpr int kMaxWidth = 200;
constexpr std::string_view kFlags = "-+ 0#";
constexpr std::string_view kLengthMarks = "hlqjzt";

// The text is a view into the caller's string, so a Placeholder must not outlive it. A precision
// of -1 means none was given, which differs from 0.
struct Placeholder {
    std::string_view text;  // as it stands, with the %
    bool left = false, plus = false, space = false, zero = false;
    int width = 0;
    int precision = -1;
    char type = 0;  // 0: no placeholder at all
};

// Expects rest to begin with the percent sign, hence the start at 1. "%-5.2f" gives left, width 5,
// precision 2 and type f. "%5x" gives type 0 and the text "%5", and the x is then read as plain
// text.
Placeholder parse(std::string_view rest) {
    Placeholder p;
    size_t i = 1;
    // Yields a zero character at the end, which stops every loop below without its own bounds
    // check.
    const auto peek = [&] { return i < rest.size() ? rest[i] : '\0'; };
    const auto number = [&] {
        int value = 0;
        // Capping after each digit also prevents overflow: the value before the next digit is at
        // most 200, so it reaches 2009 at most.
        for (; peek() >= '0' && peek() <= '9'; ++i) value = std::min(value * 10 + (peek() - '0'), kMaxWidth);
        return value;
    };
    // A leading 0 is taken here as a flag, so "%05d" has the zero flag and width 5.
    for (; peek() && kFlags.find(peek()) != kFlags.npos; ++i) {
        p.left |= peek() == '-';
        p.plus |= peek() == '+';
        p.space |= peek() == ' ';
        p.zero |= peek() == '0';
    }
    p.width = number();
    // A point without digits means precision 0.
    if (peek() == '.') {
        ++i;
        p.precision = number();
    }
    while (peek() && kLengthMarks.find(peek()) != kLengthMarks.npos) ++i;
    if (peek() && std::string_view("diusf%").find(peek()) != std::string_view::npos) p.type = rest[i++];
    p.text = rest.substr(0, i);
    return p;
}

// A missing precision becomes 6, as in printf.
std::string fixed(double value, int precision) {
    std::array<char, 600> buffer;  // 309 digits, the point and kMaxWidth decimals at most
    const int length =
        std::snprintf(buffer.data(), buffer.size(), "%.*f", precision < 0 ? 6 : precision, value);
    return {buffer.data(), static_cast<size_t>(length)};
}

// Cuts a text to so many bytes, but never through a character.
std::string_view cut(std::string_view text, int precision) {
    // After this test text[end] below is a valid index.
    if (precision < 0 || text.size() <= static_cast<size_t>(precision)) return text;
    // Steps back while the first dropped byte is a continuation byte. Cutting a three-byte
    // character at 2 goes back to 0 and leaves nothing of it.
    size_t end = static_cast<size_t>(precision);
    while (end > 0 && (text[end] & 0xC0) == 0x80) --end;
    return text.substr(0, end);
}

template <class T>
constexpr bool kIsText = std::is_same_v<T, std::string_view>;
template <class T>
constexpr bool kIsBigNum = std::is_same_v<T, std::string>;

// Returns nothing when %f meets a text, which leaves the placeholder visible. The digits of a
// BigNum pass through unchanged whatever the precision.
template <class T>
std::optional<std::string> write(const Placeholder& p, const T& value) {
    if constexpr (kIsText<T>) {
        if (p.type == 'f') return std::nullopt;
        return std::string(cut(value, p.precision));
    } else if constexpr (kIsBigNum<T>) {
        return value;
    } else if constexpr (std::is_same_v<T, double>) {
        // For %d a double is rounded to no decimals, so 2.7 becomes "3"; %s without a precision
        // gives "2.700000".
        return fixed(value, p.type == 'f' || p.type == 's' ? p.precision : 0);
    } else {
        return p.type == 'f' ? fixed(static_cast<double>(value), p.precision) : std::to_string(value);
    }
}

// The sign goes in first so that it counts towards the width.
void pad(std::string& field, const Placeholder& p) {
    if (p.type != 's' && !field.starts_with('-') && (p.plus || p.space))
        field.insert(field.begin(), p.plus ? '+' : ' ');
    const auto width = static_cast<size_t>(p.width);
    if (field.size() >= width) return;
    const size_t missing = width - field.size();
    // Zeros must go behind a sign: -42 in "%05d" becomes "-0042", not "00-42". Left alignment wins
    // over the zero flag.
    const bool sign = !field.empty() && std::string_view("+- ").find(field[0]) != std::string_view::npos;
    if (p.left) field.append(missing, ' ');
    else if (p.zero && p.type != 's') field.insert(sign ? 1 : 0, missing, '0');
    else field.insert(0, missing, ' ');
}

}  // namespace

FmtArg::FmtArg(int64_t value) : value_(value) {}
FmtArg::FmtArg(uint64_t value) : value_(value) {}
FmtArg::FmtArg(double value) : value_(value) {}
// Keeps only a view, as do the next two constructors, so the text must live until fmtArgs returns.
FmtArg::FmtArg(std::string_view value) : value_(value) {}
FmtArg::FmtArg(const std::string& value) : value_(std::string_view(value)) {}
// A null pointer counts as an empty text.
FmtArg::FmtArg(const char* value) : value_(std::string_view(value ? value : "")) {}
FmtArg::FmtArg(const BigNum& value) : value_(value.toBigIntStr()) {}
FmtArg::FmtArg(const FmtArg& other) = default;
FmtArg::~FmtArg() = default;

// Inserted values are not scanned again, so a percent sign in a player's name stays as it is.
std::string fmtArgs(std::string_view text, std::span<const FmtArg> args) {
    std::string out;
    out.reserve(text.size() + 16 * args.size());
    while (!text.empty()) {
        const size_t plain = std::min(text.find('%'), text.size());
        out += text.substr(0, plain);
        text.remove_prefix(plain);
        if (text.empty()) break;

        const Placeholder p = parse(text);
        text.remove_prefix(p.text.size());
        std::optional<std::string> field;
        if (p.type == '%') {
            out += '%';
            continue;
        }
        // A value is used up even if it does not fit, so later placeholders keep their own values:
        // "%f %d" with a name and 5 gives "%f 5". "%%" takes none.
        if (p.type && !args.empty()) {
            field = std::visit([&](const auto& value) { return write(p, value); }, args.front().value_);
            args = args.subspan(1);
        }
        if (field) pad(*field, p);
        out += field ? *field : p.text;
    }
    return out;
}

// The index is a single digit, so "{10}" stays as text. A character below '0' turns into a huge
// unsigned index and fails the same range check as a number that is too high.
std::string fillIn(std::string_view text, std::initializer_list<std::string_view> values) {
    std::string result;
    for (size_t at = 0; at < text.size(); ++at) {
        const bool braces = text[at] == '{' && at + 2 < text.size() && text[at + 2] == '}';
        const size_t index = braces ? static_cast<size_t>(text[at + 1] - '0') : values.size();
        if (index >= values.size()) {
            result += text[at];
            continue;
        }
        result += values.begin()[index];
        // Skips the digit and the closing brace; the loop itself steps over the opening one.
        at += 2;
    }
    return result;
}

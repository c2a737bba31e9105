/*
 * Cuts UTF-8 text into the characters a reader sees, and tells where lines may break between them.
 * nextCharacter() takes one cluster off the front of the text at each call: a first code and the
 * marks that cling to it.
 */
#include "engine/Characters.h"

#include <glib.h>

namespace {

constexpr char32_t kBroken = 0xfffd, kJoiner = 0x200d;
constexpr int kLongestCluster = 12;  // codes; more are noise stacked on one letter

char32_t decode(std::string_view text, size_t& length) {
    // Stays 1 for broken bytes, so the caller drops one byte and tries again from the next. The
    // text must not be empty.
    length = 1;
    const auto first = static_cast<unsigned char>(text[0]);
    if (first < 0x80) return first;
    const gunichar code = g_utf8_get_char_validated(text.data(), gssize(text.size()));
    // GLib reports invalid and cut-off sequences as -1 and -2, which are huge when unsigned.
    if (code >= 0x80000000u) return kBroken;
    length = size_t(g_utf8_next_char(text.data()) - text.data());
    return code;
}

bool clings(char32_t code) {
    return code >= 0x300 &&
           (code == kJoiner || (code >= 0x1f3fb && code <= 0x1f3ff) || g_unichar_ismark(code));
}

}  // namespace

bool nextCharacter(std::string_view& text, Character& out) {
    while (!text.empty()) {
        size_t length;
        out.code = decode(text, length);
        if (out.code == kBroken) {
            out.bytes = "\ufffd";
            text.remove_prefix(length);
            return true;
        }
        if (out.code == '\t') out.code = ' ';
        const bool control = out.code != '\n' && (out.code < 0x20 || (out.code >= 0x7f && out.code < 0xa0));
        if (control) {
            text.remove_prefix(length);
            continue;
        }
        size_t end = length;
        bool joined = false;
        for (int codes = 1; codes < kLongestCluster && end < text.size() && out.code != '\n'; ++codes) {
            const char32_t next = decode(text.substr(end), length);
            // After a joiner the next code belongs to the cluster whatever it is, which keeps
            // joined emoji whole. An "e" with a combining accent gives the code of "e" and the
            // bytes of both.
            if (next == kBroken || next < 0x20 || !(joined || clings(next))) break;
            joined = next == kJoiner;
            end += length;
        }
        out.bytes = text[0] == '\t' ? " " : text.substr(0, end);
        text.remove_prefix(end);
        return true;
    }
    return false;
}

bool mayBreakBetween(char32_t before, char32_t after) {
    constexpr std::u32string_view kNotFirst = U",.!?:;)]}%，。！？：；、）】》」』”’…·",
                                  kNotLast = U"([{（【《「『“‘￥";
    // Pairs with both codes below 0x2e80, such as two Latin letters, get no break here. Otherwise
    // punctuation decides: "中" and "A" may part, "好" and "。" may not.
    if (before < 0x2e80 && after < 0x2e80) return false;
    return kNotFirst.find(after) == kNotFirst.npos && kNotLast.find(before) == kNotLast.npos;
}

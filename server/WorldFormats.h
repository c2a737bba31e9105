// Which worlds this game can read. The others, of a newer game or another branch, it leaves alone instead of
// taking them for damaged.
#pragma once

#include <iterator>

/// Its own at the end; the others stay, or their worlds couldn't be played any more. After 2 a format is the
/// sum of all saved records' fields, and the build asks for the new one when any of them has changed.
inline constexpr int kFormats[] = {0, 1, 2, 0x10d5553a, 0x0f3995b9, 0x753fa21d};  // 0 and 1 had no seal
inline constexpr int kFormat = *std::rbegin(kFormats);

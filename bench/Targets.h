// For measurements that have targets: each figure gets a line, and main returns `missed`.
#pragma once

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

inline bool missed = false;

inline void judge(const std::string& what, double value, const char* unit, double target) {
    const bool holds = value <= target;  // false also without a figure
    std::printf("  %-58s %8.2f %s, target %g: %s\n", what.c_str(), value, unit, target,
                holds ? "holds" : "MISSED");
    missed |= !holds;
}

/// What stands at this share of the sorted figures: 0.5 is the median.
inline double at(double share, std::vector<double> figures) {
    std::ranges::sort(figures);
    return figures[static_cast<size_t>(share * static_cast<double>(figures.size()))];
}

/// A word that nobody knows would measure nothing: it ends the program.
template <class Words>
bool knows(int count, char** words, const Words& known) {
    for (int i = 1; i < count; ++i) {
        if (std::ranges::find(known, std::string(words[i])) != std::end(known)) continue;
        std::fprintf(stderr, "There is no \"%s\" to measure; the head of the source names what there is\n",
                     words[i]);
        return false;
    }
    return true;
}

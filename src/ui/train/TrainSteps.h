// What several levels at once would cost, before the server is asked for them.
#pragma once

#include <vector>

#include "data/Railway.h"

inline constexpr int kEvolutionCrystals = 50;  // a level

/// As things stand: after its days, overload begins anew.
CGTrainChaoZaiListElement overloadOf(const Railway& railway, int train, int64_t now);

struct OverloadRise {
    int kind, from, to;  // 0 to 3
    BigNum gold;
};
/// The chosen kinds, one after the other, each up to `steps` levels as far as the gold lasts.
std::vector<OverloadRise> planOverload(const CGTrainChaoZaiListElement& overload, int seats, int most,
                                       int steps, const BigNum& gold);

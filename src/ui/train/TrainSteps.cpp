#include "ui/train/TrainSteps.h"

#include <algorithm>

#include "staticdata/FuncFormulas.h"

CGTrainChaoZaiListElement overloadOf(const Railway& railway, int train, int64_t now) {
    const auto found = railway.chaoZai.find(train);
    if (found == railway.chaoZai.end()) return {};
    CGTrainChaoZaiListElement overload = found->second;
    if (overload.EndDt <= static_cast<double>(now))
        overload.Lv1 = overload.Lv2 = overload.Lv3 = overload.Lv4 = 0;
    return overload;
}

std::vector<OverloadRise> planOverload(const CGTrainChaoZaiListElement& overload, int seats, int most,
                                       int steps, const BigNum& gold) {
    const std::pair<int, int> kinds[] = {{overload.Auto1, overload.Lv1},
                                         {overload.Auto2, overload.Lv2},
                                         {overload.Auto3, overload.Lv3},
                                         {overload.Auto4, overload.Lv4}};
    std::vector<OverloadRise> rises;
    BigNum left = gold;
    for (int kind = 0; kind < 4; ++kind) {
        const auto [chosen, level] = kinds[kind];
        OverloadRise rise{kind, level, level, {}};
        while (chosen && rise.to < std::min(most, level + steps)) {
            const BigNum cost = Func::getChaoZaiCost(seats, rise.to + 1);
            if (left < cost) break;
            left -= cost;
            rise.gold += cost;
            ++rise.to;
        }
        if (rise.to > level) rises.push_back(rise);
    }
    return rises;
}

// Two ways to make one train of two: coupling raises the group level, strengthening adds carriages. What
// either asks of the trains, and its price. The second train may be replaced by material of the same type.
#pragma once

#include <string>

#include "data/TrainData.h"

struct TrainJoining {
    enum Way { Couple, Strengthen } way;
    const TrainData* main;
    const TrainData* second;  // null: with material

    /// Why not, or what it takes.
    struct Hint {
        bool possible;
        std::string text;
    };
    Hint hint() const;

    int refusal() const;  // an error code, or 0
    std::string question() const;

 private:
    int material() const;
    int mostCarriages() const { return main->type().mostCarriages; }
    std::string cost() const;
};

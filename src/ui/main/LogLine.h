// A line of a log about what a player did.
#pragma once

#include "player/GameDialog.h"
#include "text/PHIManager.h"

struct LogLine {
    int player;
    std::function<std::string(const std::string& name)> text;
};

struct LogCell : BoardCell<LogLine> {
    void show(int, const LogLine* log) override {
        if (!log) return;
        auto* label = line({-264, 0}, log->text(texts::PHIManager::player(log->player)), 528, {.size = 18});
        lookUpPlayer(log->player, weakly(label, [label, text = log->text](const std::string& name, int) {
                         label->SetString(text(name));
                     }));
    }
};

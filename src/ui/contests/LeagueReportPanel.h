// The matches of a league, one at a time: the player's side to the left, the opponent to the right. The two
// leagues' dialogs say their words, and turn their replies into reports.
#pragma once

#include "foundation/Phrase.h"
#include "player/GameDialog.h"

class LeagueReportPanel : public GameDialog {
 protected:
    struct Words {
        Phrase<> title, count, score, noReport, noResult;
        Phrase<'s', 'd'> running, round;
        Phrase<> results[3];  // lost, drawn, won
    };
    struct Side {
        int player = 0;      // whose head it shows; none: the name is all that is left of it
        std::string name{};  // not given: the player's
        std::string id{};
        std::string count{};  // shown while the match runs
        BigNum score{};
    };
    struct Report {
        int round, result;
        Side own;
        std::optional<Side> opponent{};
    };

    explicit LeagueReportPanel(const Words& words) : GameDialog(Entry::Appears), words_(words) {}
    void show(std::vector<Report> reports);

 private:
    void build() override;
    void refresh() override;
    void showSide(Board& on, float x, const Side& side, bool running);

    Words words_;
    std::vector<Report> reports_;
    int index_ = 0;
    Node* sheet_ = nullptr;
    Arrows arrows_{};
};

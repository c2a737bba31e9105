// The row of every ranking of players or alliances, and the page on which five of them stand beside the
// player's own place.
#pragma once

#include "net/Messages.h"
#include "ui/ranking/PlayerCard.h"

/// On a page of five: three to the left, two to the right.
class TopListCell : public PlayerCardCell {
 public:
    static constexpr int kPerPage = 5;

    /// What the row of each ranking shows. Any list of player cards takes them.
    static PlayerCard of(const CGWeeklyIncomeToplistElement& row);
    static PlayerCard of(const CGWeeklyIncomePerDepartToplistElement& row);
    static PlayerCard of(const CGWeeklyCashToplistElement& row);
    static PlayerCard of(const CGTaskTlsListElement& row);
    static PlayerCard of(const CGTaskAllianceTlsListElement& row);
    /// `helpers`: of all alliances; those of this one are behind its button.
    static PlayerCard of(const CGAllianceStationFightMainTlsElement& row,
                         std::vector<CGAsfHelperElement> helpers);
    static PlayerCard of(const CGAllianceStationFightHelpTlsElement& row);
    static PlayerCard of(const CGAllianceStationFightAllPlayerElement& row);
    static PlayerCard of(const CGAllianceGroupGoodsNamelistListElement& row, int rank);
    static PlayerCard of(const CGAllianceGroupCostListListElement& row, int rank);

    /// A figure that came as a real number.
    static std::string whole(double amount);

    /// A whole list; rows that bring no rank get their place in it.
    template <class Row>
    static std::vector<PlayerCard> all(const std::vector<Row>& rows) {
        std::vector<PlayerCard> cards;
        for (const Row& row : rows) {
            if constexpr (requires { of(row); }) cards.push_back(of(row));
            else cards.push_back(of(row, static_cast<int>(cards.size()) + 1));
        }
        return cards;
    }

    void show(int index, const PlayerCard* card) override;
};

/// The list of five in the middle of a dialog, with its arrows and counter.
MyPageList<PlayerCard>* topList(Board& board);

/// The golden card in the sixth place of that page.
class OwnRankCard : public Node {
 public:
    struct Place {
        std::string rank, heading, who, caption, value, unit{};
    };
    static constexpr Vec2 kAt{616, 218};

    OwnRankCard() { show({}); }
    void show(const Place& place);
};

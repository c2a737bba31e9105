// What several alliance dialogs are made of.
#pragma once

#include "data/AllianceMgr.h"
#include "staticdata/StaticTables.h"
#include "ui/ranking/Footer.h"
#include "ui/ranking/PlayerCard.h"

namespace alliance {

/// The main button of a dialog, at its bottom right; others stand to its left.
inline constexpr Vec2 kMainButton{722, 69}, kNextButton{-115, 0};

/// Of the lists on the tabs.
inline constexpr Board::Pager kTabPager{
    .previous = {175, 280.5f}, .next = {786, 280.5f}, .counter = {480, 130}};

inline constexpr size_t kShortestName = 2;  // bytes: two letters, or one Chinese character

MyLabelTTF* caption(Board& on, Vec2 left, const std::string& text, float width = 200);
MyInput* field(Board& on, Vec2 at, float width, int charLimit, const std::string& placeholder,
               MyInput::Spec::Allowed allowed = MyInput::Spec::Name);
/// The number that a typed text begins with; 0 without one, and for one that no player can have.
int typedId(const std::string& text);

/// Six cards of a list whose pages the server keeps.
MyPageList<PlayerCard>* serverCards(Board& on, float y, std::function<void(int page)> ask);
template <class Pages, class Rows, class Card>
std::vector<PlayerCard> cardsOf(const Pages& pages, Rows rows, Card card) {
    std::vector<PlayerCard> cards;
    if (pages.reply)
        for (const auto& row : (*pages.reply).*rows) cards.push_back(card(row));
    return cards;
}

/// The train that an award group begins with; null when it doesn't.
const StaticTrainBean* trainOfAward(int group);

/// The ten sizes of an alliance in two rows, of which one is chosen.
class SizeChoice {
 public:
    static constexpr int kStep = 10, kMost = 100;

    void build(Board& on, Vec2 middle, const std::vector<std::string>& names,
               std::function<void(int members)> chosen);
    void show(int members) { tabs_->show(members / kStep - 1); }  // none is lit for another number
    void enableAbove(int members);

 private:
    Tabs* tabs_ = nullptr;
    std::vector<ToggleItem*> keys_;
};

}  // namespace alliance

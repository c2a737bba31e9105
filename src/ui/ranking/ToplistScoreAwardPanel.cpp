#include "ui/ranking/ToplistScoreAwardPanel.h"

#include "text/ToplistScoreAwardPanel.h"

namespace text = texts::ToplistScoreAwardPanel;

namespace {

float rowY(int row) { return 395 - 52 * static_cast<float>(row); }

/// The first award that the row has; tokens may come with gold.
void showAward(Board& board, float y, const StaticToplistPrize& award) {
    const auto item = [&](float x, const char* icon, const std::string& amount) {
        board.picture({x, y}, icon, {.fit = {36, 36}});
        board.line({x + 24, y}, amount, 340, {.size = 20, .font = FN_HAIBAO});
    };
    const auto gold = [&](float x) { item(x, "jingbidonghua.png", award.gold); };
    if (!award.part.empty()) {
        item(365, "trainpart_icon.png", award.part);
    } else if (!award.tokens.empty()) {
        item(365, "diangjuanicon.png", award.tokens);
        if (!award.gold.empty()) gold(485);
    } else if (!award.gold.empty()) {
        gold(365);
    } else if (!award.exp.empty()) {
        item(365, "experience_star.png", award.exp);
    }
}

}  // namespace

void ToplistScoreAwardPanel::open() {
    OnShow();
    SetAward(given().board, given().table);
}

void ToplistScoreAwardPanel::build() {
    frame(text::title(), {.innerAt = {480, 292}});
    header_ = line({222, 438}, "", 516, {.font = FN_HAIBAO});
    int row = 0;
    for (const std::string& caption :
         {text::award1(), text::award2(), text::award3(), text::award4(), text::award5()})
        line({222, rowY(row++)}, caption, 116, {.size = 18});
    rows_ = page(8).node();
}

void ToplistScoreAwardPanel::SetAward(int board, int table) {
    rows_->removeAll();
    const auto& tables = *StaticMgr::GetToplistScoreAwardMap();
    const auto found = tables.find(fmt("%d_%d", board, table));
    if (found == tables.end()) return header_->SetString("");
    const auto& awards = *found->second;
    header_->SetString(text::board(awards.kind, awards.name, awards.ranks));
    Board rows(rows_);
    int row = 0;
    for (const StaticToplistPrize& award : awards.prizes) showAward(rows, rowY(row++), award);
}

#include "player/GameDialog.h"

void GameDialog::OnShow() {
    follow();
    Dialog::OnShow();
    if (IsShow()) opened();
}

void GameDialog::gone() {
    ui::box().closeQuestions();
    close();
}

void GameDialog::update(float seconds) {
    Dialog::update(seconds);
    if (IsShow()) catchUp();
}

Tabs* GameDialog::tabPages(const std::vector<std::pair<Vec2, std::string>>& faces,
                           const std::vector<TabPage*>& pages, Look up, Look down) {
    std::vector<Board> boards;
    for (TabPage* page : pages) boards.push_back(put(page, {}, 20)->board());
    Tabs* made = tabs(faces, [pages](int tab) { pages[static_cast<size_t>(tab)]->open(); }, up, down);
    made->setPages(boards);
    return made;
}

void TabPage::ready() {
    follow();
    if (!std::exchange(built_, true)) build();
}

void TabPage::onEnter() {
    Node::onEnter();
    ready();
}

void TabPage::open() {
    ready();
    refresh();
    opened();
}

void TabPage::update(float) {
    if (isShown()) catchUp();
}

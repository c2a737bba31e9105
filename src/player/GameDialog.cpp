#include "player/GameDialog.h"

void GameDialog::OnShow() {
    follow();
    Dialog::OnShow();
    if (IsShow()) opened();
}

void GameDialog::update(float seconds) {
    Dialog::update(seconds);
    if (IsShow()) catchUp();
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

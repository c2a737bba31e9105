// What the shops of the league and of the task share: four goods a page, and a search by name.
#pragma once

#include "player/GameDialog.h"
#include "ui/main/SearchField.h"
#include "ui/welfare/GiftCard.h"

class ContestShop : public GameDialog {
 protected:
    Title* buildShop(const std::string& title, const SearchWords& words);
    /// Draws anew, from the first page.
    void startOver();

    std::string search_;
    MyPageList<Gift>* list_ = nullptr;
};

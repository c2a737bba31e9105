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
    bool matches(const std::string& name) const {
        return !searching_ || name.find(field_->GetContentStr()) != std::string::npos;
    }

    bool searching_ = false;  // for what the field holds at each redraw
    MyInput* field_ = nullptr;
    MyPageList<Gift>* list_ = nullptr;
};

// A small sheet of the free trade zone: a heading, up to five lines, and one thing to do.
#pragma once

#include "foundation/Phrase.h"
#include "player/GameDialog.h"

class ZoneSheet : public GameDialog {
 protected:
    explicit ZoneSheet(Phrase<> buttonWord) : buttonWord_(buttonWord) {}

    virtual void act() = 0;  // the button
    /// An empty line keeps its place.
    void write(const std::string& heading, const std::vector<std::string>& lines);
    MyButton* button_ = nullptr;

 private:
    void build() override;

    Phrase<> buttonWord_;
    Node* words_ = nullptr;
};

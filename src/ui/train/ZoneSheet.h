// A small sheet of the free trade zone: a heading, up to five lines, and one thing to do.
#pragma once

#include "player/GameDialog.h"

class ZoneSheet : public GameDialog {
 protected:
    ZoneSheet(const char* group, int buttonWord) : group_(group), buttonWord_(buttonWord) {}

    virtual void act() = 0;  // the button
    /// An empty line keeps its place.
    void write(const std::string& heading, const std::vector<std::string>& lines);
    template <class... Values>
    std::string text(int id, const Values&... values) const {
        return lang(group_, id, values...);
    }
    MyButton* button_ = nullptr;

 private:
    void build() override;

    const char* group_;
    int buttonWord_;
    Node* words_ = nullptr;
};

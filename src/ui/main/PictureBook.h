// A dialog that shows pictures, one at a time, with arrows when there are several. A new one only says
// `book`.
#pragma once

#include "player/GameDialog.h"

class PictureBook : public GameDialog {
 public:
    PictureBook() : GameDialog(Entry::Appears) {}

 protected:
    struct Book {
        std::string title;
        std::vector<std::string> pictures;
        std::string note{};  // below the pictures
        int rule = 0;        // a rule whose text is the first page
        Vec2 at{480, 305};
        Vec2 counterAt{};  // of "01/03"; not given: none
        Style style{};
    };
    /// Asked at every redraw. Whoever adds tabs in `build` lets it depend on them, and calls `turnTo(0)`.
    virtual Book book() const = 0;
    void turnTo(int page);
    void build() override;
    void refresh() override;

 private:
    int page_ = 0;
    Title* title_ = nullptr;
    Node* sheet_ = nullptr;
    MyLabelTTF* counter_ = nullptr;
    Arrows arrows_{};
};

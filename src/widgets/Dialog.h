// Base of the game's dialogs. A dialog says what stands where in `build`, and shows data in `refresh`.
#pragma once

#include "foundation/Lang.h"
#include "foundation/media/SoundFactory.h"
#include "widgets/Board.h"
#include "widgets/FlyPanel.h"
#include "widgets/MyInput.h"
#include "widgets/Ui.h"

class Dialog : public FlyPanel, protected Board {
 public:
    Dialog() : Board(this) {}
    void onEnter() override;

    /// Opens with fresh data; flies in when it isn't shown yet.
    virtual void onShow();
    virtual void onHide();
    /// What the close button does; the dialog manager sets it.
    void setCloser(std::function<void()> closer) { closer_ = std::move(closer); }
    void close();

 protected:
    virtual void build() = 0;  // once, in the 960 × 640 design space
    virtual void refresh() {}

    struct Frame {
        std::string background = "background.png", inner = "background_1.png";
        Vec2 at{480, 330}, innerAt{480, 330}, titleAt{478, 539}, closeAt{793, 515};
        float titleSize = 48, closeScale = 1.2f;
    };
    void frame(const std::string& title, const Frame& look);
    void frame(const std::string& title) { frame(title, Frame{}); }

 private:
    bool built_ = false;
    std::function<void()> closer_;
};

/// A list cell that is written like a dialog.
template <class T>
class BoardCell : public Cell<T>, protected Board {
 public:
    BoardCell() : Board(this) {}
};

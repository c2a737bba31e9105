// Base of all dialogs: what stands where is said in `build`, and data is shown in `refresh`. The game's own
// begin with GameDialog; see docs/dialogs.md.
#pragma once

#include "foundation/media/SoundFactory.h"
#include "widgets/Board.h"
#include "widgets/FlyPanel.h"
#include "widgets/MyInput.h"
#include "widgets/Popup.h"
#include "widgets/Ui.h"

class Dialog : public FlyPanel, protected Board {
 public:
    static constexpr char kLargeFrame[] = "pic/bigbackground.png";
    enum class Entry { Flies, Appears };
    explicit Dialog(Entry entry = Entry::Flies);

    /// Opens with fresh data.
    virtual void OnShow();
    virtual void OnHide();
    void OnShowBack();  // from the right, after a dialog that took its place
    void OnHideBack();  // to the left, for a dialog that takes its place
    /// What the close button does; the dialog manager sets it. Without one the dialog hides itself.
    void setCloser(std::function<void()> closer) { closer_ = std::move(closer); }
    void close();

 protected:
    virtual void build() = 0;  // once, in the 960 × 640 design space; so are all later places
    virtual void refresh() {}  // at each opening, and whenever its data may have changed

    struct Style {
        std::string background = "background.png", inner = "background_1.png";
        Vec2 at{480, 330}, innerAt{480, 305}, closeAt{793, 515};
        Vec2 titleAt{};    // not given: on the plate that "background.png" has at its top
        Size innerSize{};  // given: the inner frame is "background_bg.png", stretched
    };
    /// Background, inner frame, heading and close button. Gives the heading, for dialogs that change it.
    Title* frame(const std::string& title, const Style& style);
    Title* frame(const std::string& title) { return frame(title, Style{}); }
    /// For tabs at height 477, which stand on the edge of its page.
    Title* tabbedFrame(const std::string& title) {
        return frame(title, {.innerAt = {480, 277}, .innerSize = {584, 358}});
    }

    /// The one that fills the screen. Its paper reaches from (24, 44) to (936, 510); tabs stand at height
    /// 533.
    Title* largeFrame(const std::string& title, const std::string& inner = {}, Vec2 innerAt = {});

    MyButton* closeButton() const { return closeButton_; }  // of the frame

    void onEnter() override;

 private:
    void ready();
    void show(int side);
    void hide(int side);
    bool built_ = false, flies_;
    std::function<void()> closer_;
    MyButton* closeButton_ = nullptr;
};

/// A list cell that is written like a dialog; its middle is (0, 0).
template <class T>
class BoardCell : public Cell<T>, protected Board {
 public:
    BoardCell() : Board(static_cast<Node*>(this)) {}
};

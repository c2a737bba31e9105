// Short ways to put things on a node. Dialogs, cells and views are written with them, one line a thing.
#pragma once

#include <map>

#include "foundation/Phrase.h"
#include "widgets/MyInput.h"
#include "widgets/MyMenu.h"
#include "widgets/MyPageList.h"

class AvatarLoader;
class CounterBar;
class Tabs;
class Title;

class Board {
 public:
    explicit Board(Node* on) : on_(on) {}

    struct Text {
        float size = 20;
        Size box{};  // none: one line, centred on its place
        Align align = Align::Left;
        VAlign valign = VAlign::Centre;
        Color color = kInk;
        float stroke = 0;
        Color strokeColor = kInk;
        int z = 10;
        std::string font = FN_HEITI;
        float fit = 0;  // one line no wider than this
    };
    MyLabelTTF* label(Vec2 at, const std::string& text, const Text& look);
    MyLabelTTF* label(Vec2 at, const std::string& text) { return label(at, text, Text{}); }
    /// One line that begins at its place (or ends there), written smaller when it would be wider.
    MyLabelTTF* line(Vec2 at, const std::string& text, float width, Text look);
    Title* title(Vec2 at, const std::string& text, float size = 48);

    struct Picture {
        int z = 1;
        float scale = 1;
        Size fit{};  // scaled into this box
        bool mirrored = false;
    };
    Sprite* picture(Vec2 at, const std::string& frame, const Picture& look);
    Sprite* picture(Vec2 at, const std::string& frame) { return picture(at, frame, Picture{}); }
    /// The one on which all others stand: what lies behind it gets no touch there.
    Sprite* ground(Vec2 at, const std::string& frame);
    /// A frame whose middle stretches to the size.
    NineSlice* panel(Vec2 at, const std::string& frame, Size size, Rect middle = {}, int z = 1);

    struct Button {
        float size = 24;  // of its text
        float scale = 1;
        std::string icon;
        int z = 10;
    };
    MyButton* button(Vec2 at, Look look, const std::string& text, MyButton::Action action,
                     const Button& more);
    MyButton* button(Vec2 at, Look look, const std::string& text, MyButton::Action action) {
        return button(at, look, text, std::move(action), Button{});
    }
    /// "name" stands for name_up.png and, where there are, name_down.png and name_gray.png; "name.png" for a
    /// single picture. Without one for it, a pressed button gives way a little.
    MyButton* button(Vec2 at, const std::string& frames, const std::string& text, MyButton::Action action,
                     const Button& more);
    MyButton* button(Vec2 at, const std::string& frames, const std::string& text, MyButton::Action action) {
        return button(at, frames, text, std::move(action), Button{});
    }
    /// A button with a look of its own, or none: `make<MyButton>(…)`.
    MyButton* button(Vec2 at, MyButton* made, int z = 10);
    MyMenu* menu(int z = 10);  // the one that holds this board's buttons at this height
    MyInput* input(Vec2 at, MyInput::Spec spec, int z = 60) {
        return put(make<MyInput>(std::move(spec)), at, z);
    }

    /// One of several is chosen; a tap on the chosen one changes nothing.
    Tabs* tabs(const std::vector<std::pair<Vec2, std::string>>& faces, std::function<void(int)> chosen,
               Look up = Look::Tab1Up, Look down = Look::Tab1Down);
    /// The same with empty and ticked boxes; `at` is the box's middle, its text stands to the right.
    Tabs* radio(const std::vector<std::pair<Vec2, std::string>>& faces, std::function<void(int)> chosen);
    ToggleItem* checkBox(Vec2 at, const std::string& text, bool on, std::function<void(bool)> changed);

    /// Two arrows that turn pages: `turn` gets -1 or 1.
    struct Arrows {
        MyButton *previous, *next;
        /// As fits page `page` (from 0) of so many: none for a single page, gray where there is nothing more.
        void show(int page, int pages) const;
    };
    Arrows arrows(Vec2 previous, Vec2 next, std::function<void(int)> turn,
                  const std::string& frames = "arrow2");

    struct Pager {
        Vec2 previous, next, counter{};  // the last not given: none
        int digits = 2;
        bool drawEmptyCells = false;
        float arrowScale = 1;
        Phrase<> none{};  // what stands there when the list is known to be empty
    };
    /// A paged list with its arrows and its "01/07".
    template <class MakeCell>
    ListOf<MakeCell>* pagedList(Vec2 at, int rows, int columns, Size cell, MakeCell makeCell,
                                const Pager& pager) {
        auto* list = make<ListOf<MakeCell>>(rows, columns, cell, std::move(makeCell), pager.drawEmptyCells);
        addPager(list, at, pager);
        return put(list, at, 5);
    }
    /// The same without them: one page, or arrows of the caller's own.
    template <class MakeCell>
    ListOf<MakeCell>* grid(Vec2 at, int rows, int columns, Size cell, MakeCell makeCell, int z = 5) {
        return put(make<ListOf<MakeCell>>(rows, columns, cell, std::move(makeCell)), at, z);
    }
    MyLabelTTF* pageCounter(Vec2 at);
    static std::string pageText(int page, int pages, int digits = 2);  // "01/07"

    /// A board on a layer of its own, in the same coordinates: what a tab shows. See Tabs::setPages.
    Board page(int z = 5);

    CounterBar* counterBar(Vec2 at);
    /// A player's head; `name` receives the name once it is known.
    AvatarLoader* head(Vec2 at, int playerId, MyLabelTTF* name = nullptr, Size size = {60, 60});

    template <class T>
    T* put(T* node, Vec2 at, int z = 1) {
        node->setPosition(at);
        on_->add(node, z);
        return node;
    }
    Node* node() const { return on_; }

 private:
    void addPager(PageGrid* list, Vec2 at, const Pager& pager);

    Node* on_;
    std::map<int, Weak<MyMenu>> menus_;
};

/// The big heading: a blue glow below, a dark rim above.
class Title : public Node {
 public:
    Title(const std::string& text, float size);
    void SetString(const std::string& text) { glow_->SetString(text), text_->SetString(text); }
    void SetFit(float width) { glow_->SetFit(width), text_->SetFit(width); }

 private:
    MyLabelTTF *glow_, *text_;
};

/// Toggles of which one is chosen.
class Tabs : public MyMenu {
 public:
    Tabs(std::vector<ToggleItem*> items, std::function<void(int)> chosen);
    /// The pages that go with the toggles; the chosen one's is shown.
    void setPages(const std::vector<Board>& pages);
    int current() const { return current_; }
    ToggleItem* item(int index) const { return items_[index]; }
    void show(int index);    // marks it, calls nobody
    void choose(int index);  // as a tap would

 private:
    std::function<void(int)> chosen_;
    std::vector<ToggleItem*> items_;
    std::vector<Weak<Node>> pages_;
    int current_ = 0;
};

/// "3/10" over a bar that is filled as far.
class CounterBar : public Node {
 public:
    CounterBar();
    void set(int64_t count, int64_t most, const std::string& words = {});  // in place of the figures

 private:
    MyLabelTTF* label_;
    ClipBox* filled_;
    Size whole_;
};

/// Asked for a player's name and head number; the answer comes at once or later. The player hub plugs it in.
extern std::function<void(int playerId, std::function<void(const std::string& name, int head)>)> lookUpPlayer;

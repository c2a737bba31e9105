// Short ways to put things on a node. Dialogs, cells and views are written with them, one line a thing.
#pragma once

#include <map>

#include "widgets/MyMenu.h"
#include "widgets/MyPageList.h"

class AvatarLoader;
class CounterBar;
class Tabs;

class Board {
 public:
    explicit Board(Node* on) : on_(on) {}

    struct Text {
        float size = 20;
        Size box{};  // none: one line, centred on its place
        Align align = Align::Left;
        VAlign valign = VAlign::Centre;
        Color color = kBlack;
        float stroke = 0;
        Color strokeColor = kBlack;
        int z = 10;
        std::string font = FN_HEITI;
    };
    MyLabelTTF* label(Vec2 at, const std::string& text, const Text& look);
    MyLabelTTF* label(Vec2 at, const std::string& text) { return label(at, text, Text{}); }
    /// The big heading: a blue glow below, a dark rim above.
    void title(Vec2 at, const std::string& text, float size = 48);

    struct Picture {
        int z = 1;
        float scale = 1;
        Size fit{};  // scaled into this box
        bool mirrored = false;
    };
    Sprite* picture(Vec2 at, const std::string& frame, const Picture& look);
    Sprite* picture(Vec2 at, const std::string& frame) { return picture(at, frame, Picture{}); }
    /// A frame whose middle stretches to the size.
    NineSlice* panel(Vec2 at, const std::string& frame, Size size, Rect middle = {}, int z = 1);

    struct Button {
        float size = 24;  // of its text
        float scale = 1;
        std::string icon;
        int z = 10;
    };
    MyButton* button(Vec2 at, Look look, const std::string& text, MyButton::Action action, const Button& more);
    MyButton* button(Vec2 at, Look look, const std::string& text, MyButton::Action action) {
        return button(at, look, text, std::move(action), Button{});
    }
    /// "name" stands for name_up.png, name_down.png and name_gray.png.
    MyButton* button(Vec2 at, const std::string& frames, const std::string& text, MyButton::Action action,
                     const Button& more);
    MyButton* button(Vec2 at, const std::string& frames, const std::string& text, MyButton::Action action) {
        return button(at, frames, text, std::move(action), Button{});
    }
    MyMenu* menu(int z = 10);  // the one that holds this board's buttons at this height

    /// One of several is chosen; a tap on the chosen one changes nothing.
    Tabs* tabs(const std::vector<std::pair<Vec2, std::string>>& faces, std::function<void(int)> chosen,
               Look up = Look::Tab1Up, Look down = Look::Tab1Down);
    /// The same with empty and ticked boxes; texts stand to their right.
    Tabs* radio(const std::vector<std::pair<Vec2, std::string>>& faces, std::function<void(int)> chosen);
    ToggleItem* checkBox(Vec2 at, bool on, std::function<void(bool)> changed);

    struct Pager {
        Vec2 previous, next, counter;
        int digits = 2;
        bool drawEmptyCells = false;
    };
    /// A paged list with its arrows and its "01/07".
    MyPageList* pagedList(Vec2 at, int rows, int columns, Size cell, MyPageList::Creator creator, const Pager& pager);

    CounterBar* counterBar(Vec2 at);
    /// A player's head; `name` receives the name once it is known.
    AvatarLoader* head(Vec2 at, int playerId, Size size = {60, 60}, MyLabelTTF* name = nullptr);

    template <class T>
    T* put(T* node, Vec2 at, int z = 1) {
        node->setPosition(at);
        place(node, z);
        return node;
    }
    Node* node() const { return on_; }

 protected:
    /// From now on the node is fitted to the screen, and so is whatever comes later.
    void fitToScreen();

 private:
    void place(Node* node, int z);
    Node* on_;
    bool fitted_ = false;
    std::map<int, Weak<MyMenu>> menus_;
};

/// Toggles of which one is chosen.
class Tabs : public MyMenu {
 public:
    Tabs(std::vector<ToggleItem*> items, std::function<void(int)> chosen);
    int current() const { return current_; }
    void show(int index);    // marks it, calls nobody
    void choose(int index);  // as a tap would

 private:
    std::function<void(int)> chosen_;
    std::vector<ToggleItem*> items_;
    int current_ = 0;
};

/// "3/10" over a bar that is filled as far.
class CounterBar : public Node {
 public:
    CounterBar();
    void set(int64_t count, int64_t most);

 private:
    MyLabelTTF* label_;
    ClipBox* filled_;
    Size whole_;
};

/// Swallows the touches that nothing on it took; lies behind the things of a dialog.
class TouchShield : public Node {
 public:
    explicit TouchShield(Size size);
    bool touchBegan(const Touch& touch) override;
};

/// Asked for a player's name and head number; the answer comes at once or later. The player hub plugs it in.
extern std::function<void(int playerId, std::function<void(const std::string& name, int head)>)> lookUpPlayer;

/// Puts an information picture beside a touched cell of a list, on the side that has room.
void placePopup(Node* popup, const ICellRenderer* cell);

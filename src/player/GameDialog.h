// Base of the dialogs that show the player's things, fresh whenever what they show has changed. Header and
// class have the name that panels.def gives. See docs/dialogs.md.
#pragma once

#include <optional>

#include "player/LiveView.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "widgets/Dialog.h"

class TabPage;

class GameDialog : public Dialog, protected LiveView {
 public:
    explicit GameDialog(Entry entry = Entry::Flies) : Dialog(entry), LiveView(this) {}

    /// The values that it is opened with, each time ahead of `open`.
    virtual void give(const std::any&) {}
    /// How the main screen opens it, and shows it again for other values.
    virtual void open() { OnShow(); }
    void OnShow() override;

 protected:
    /// Once at each opening, when it stands: the place to ask the server.
    virtual void opened() {}
    void refresh() override {}
    void gone();  // for `refresh`: what it shows is no longer there, so nor is what was asked about it
    void update(float seconds) override;
    /// Tabs whose pages are classes of their own; a page is opened when its tab is chosen.
    Tabs* tabPages(const std::vector<std::pair<Vec2, std::string>>& faces, const std::vector<TabPage*>& pages,
                   Look up = Look::Tab1Up, Look down = Look::Tab1Down);

 private:
    bool isOpen() const override { return IsShow(); }
};

/// One that is opened with values, those of its row in panels.def.
template <class Values, class Base = GameDialog>
class GameDialogWith : public Base {
 public:
    using Given = Values;
    using Base::Base;
    void give(const std::any& values) final { given_ = std::any_cast<const Values&>(values); }

 protected:
    const Values& given() const { return *given_; }

 private:
    std::optional<Values> given_;
};

/// What one tab of a large dialog shows, written like a dialog of its own, in the dialog's coordinates.
class TabPage : public Node, protected Board, protected LiveView {
 public:
    TabPage() : Board(static_cast<Node*>(this)), LiveView(this) {}
    Board board() { return *this; }  // for Tabs::setPages
    /// Its tab is chosen, or its dialog opens on it.
    void open();
    using LiveView::redraw;  // for its dialog, when what they share has changed

 protected:
    virtual void build() = 0;
    virtual void opened() {}
    void refresh() override {}
    void onEnter() override;
    void update(float seconds) override;

 private:
    bool isOpen() const override { return isRunning(); }  // also behind another tab
    void ready();
    bool built_ = false;
};

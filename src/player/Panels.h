// The dialogs, for whoever opens one: the hub, the views, other dialogs. Each row of panels.def becomes a
// header:
//     #include "panel/CaptainRandomSkillPanel.h"
//     panel::CaptainRandomSkillPanel::open({.captain = id, .slot = 2});
#pragma once

#include <any>
#include <string_view>

class Dialog;

/// A dialog's name, which is its class's.
using Panel = std::string_view;

/// The main screen is behind it and decides where a dialog stands, what it dims and which one it takes the
/// place of.
class Panels {
 public:
    virtual ~Panels() = default;
    /// Opens a dialog with its values, or shows the open one for them.
    virtual void show(Panel panel, const std::any& values) = 0;
    virtual void close(Panel panel) = 0;
    /// Null while it does not exist.
    virtual Dialog* find(Panel panel) const = 0;
    virtual bool isShown(Panel panel) const = 0;
};

/// Never fails: before the main screen stands, one that opens nothing.
Panels& panels();
void setPanels(Panels* real);

namespace panel {

/// What can be said of every dialog; the rest stands in its own header.
template <class Values>
struct Named {
    static void close() { panels().close(Values::kName); }
    static bool isShown() { return panels().isShown(Values::kName); }
};

/// In place of a value that a dialog can't be opened without: leaving it out doesn't compile.
struct NotGiven {
    template <class T>
    [[gnu::error("a dialog is opened without this value")]] operator T() const noexcept;
};

}  // namespace panel

// The dialogs, for whoever opens one: the hub, the views, other dialogs. The main screen is behind it and
// decides where a dialog stands, what it dims and which one it takes the place of.
#pragma once

#include <any>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>
#include <vector>

class Dialog;

/// Every dialog is named by its class.
enum class Panel {
#define DIALOG(name, ...) name,
#include "player/panels.def"
#undef DIALOG
    None
};

/// What a dialog is opened for: numbers in their order, and perhaps one record.
struct PanelArgs {
    std::vector<int64_t> numbers;
    std::any record;

    /// 0 for what was not given.
    int64_t operator[](std::size_t i) const { return i < numbers.size() ? numbers[i] : 0; }
    template <class T>
    const T* as() const {
        return std::any_cast<T>(&record);
    }
};

class Panels {
 public:
    virtual ~Panels() = default;

    /// Opens a dialog with its arguments, or shows the open one for them.
    template <class... Args>
    void open(Panel panel, Args&&... args) {
        PanelArgs all;
        (pack(all, std::forward<Args>(args)), ...);
        show(panel, all);
    }
    virtual void show(Panel panel, const PanelArgs& args) = 0;
    virtual void close(Panel panel) = 0;
    /// Closes it together with the dialog that it stands in for, which doesn't come back.
    virtual void closeWithOwner(Panel panel) { close(panel); }
    /// An open dialog takes the place of another one too, until it closes.
    virtual void alsoHide(Panel /*cover*/, Panel /*other*/) {}
    /// Null while it does not exist.
    virtual Dialog* find(Panel panel) const = 0;
    virtual bool isShown(Panel panel) const = 0;

 private:
    template <class T>
    static void pack(PanelArgs& all, T&& value) {
        if constexpr (std::is_arithmetic_v<std::decay_t<T>> || std::is_enum_v<std::decay_t<T>>)
            all.numbers.push_back(static_cast<int64_t>(value));
        else all.record = std::forward<T>(value);
    }
};

/// Never fails: before the main screen stands, one that opens nothing.
Panels& panels();
void setPanels(Panels* real);

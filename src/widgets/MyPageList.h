// A paged grid of cells over a list of items held by value. The list knows nothing of its items:
// a Cell<T> shows one.
#pragma once

#include <any>

#include "engine/Menu.h"

class MyPageList;

class ICellRenderer : public Layer {
 public:
    ICellRenderer() { setSize({}); }
    /// `item` is null for an empty place.
    virtual void SetData(int index, const std::any* item) = 0;
    virtual void RefreshSelect(int /*selectedIndex*/) {}
    void SetSelected(bool on);
    int index() const { return index_; }
    MyPageList* list() const { return list_; }

 private:
    friend class MyPageList;
    MyPageList* list_ = nullptr;
    int index_ = -1;
};

/// A cell for items of one type. A list of several kinds of row uses a variant, or a struct with its kind.
template <class T>
class Cell : public ICellRenderer {
 public:
    virtual void show(int index, const T* item) = 0;
    void SetData(int index, const std::any* item) final { show(index, std::any_cast<T>(item)); }
};

class MyPageList : public Layer {
 public:
    using Creator = std::function<ICellRenderer*()>;  // a null cell is skipped

    MyPageList(int rows, int columns, Size cell, Creator creator, bool drawEmptyCells = false,
               MenuItem* previous = nullptr, MenuItem* next = nullptr);

    template <class T>
    void SetData(const std::vector<T>& items) {
        setItems(std::vector<std::any>(items.begin(), items.end()), 1);
    }
    /// Stays on the page shown, or the last one there is.
    template <class T>
    void SetDataCurPage(const std::vector<T>& items) {
        setItems(std::vector<std::any>(items.begin(), items.end()), page_);
    }
    void Clear() { setItems({}, 1); }

    /// For lists whose pages a server keeps: turning to a page asks for it, SetServerPage shows the answer.
    void askForPages(std::function<void(int page)> ask) { ask_ = std::move(ask); }
    template <class T>
    void SetServerPage(const std::vector<T>& items, int page, int pages) {
        serverPages_ = pages < 1 ? 1 : pages;
        setItems(std::vector<std::any>(items.begin(), items.end()), page);
    }
    void RefreshList();
    /// They are enabled as there are pages to turn to; their owner calls PrePage and NextPage.
    void setArrows(MenuItem* previous, MenuItem* next);

    int GetTotalPage() const;
    int GetCurPage() const { return page_ < 2 ? 1 : page_; }
    int GetNumPerPage() const { return perPage_ > 0 ? perPage_ : rows_ * columns_; }
    void SetNumPerPage(int n) { perPage_ = n; }
    bool HasNextPage() const { return page_ != 0 && page_ < GetTotalPage(); }
    bool HasPerPage() const { return page_ > 1; }
    void PrePage();
    void NextPage();
    void GotoPage(int page);
    int GetItemNum() const { return static_cast<int>(items_.size()); }
    template <class T>
    const T* item(int index) const {
        return index < 0 || index >= GetItemNum() ? nullptr : std::any_cast<T>(&items_[index]);
    }
    const std::vector<ICellRenderer*>& cells() const { return cells_; }
    Size cellSize() const { return cell_; }
    void SetSelectCellIndex(int index, bool on);
    int selectedIndex() const { return selected_; }

    std::function<void()> onPage;  // the page, or the number of pages, may have changed

 private:
    void setItems(std::vector<std::any> items, int page);
    void turnTo(int page);
    void refreshPageButtons();
    void addCell(int row, int column, int index, const std::any* item);

    int rows_, columns_, page_ = 0, perPage_ = 0, selected_ = -1, serverPages_ = 0;
    Size cell_;
    Creator creator_;
    std::function<void(int)> ask_;
    bool drawEmpty_;
    Ref<MenuItem> previous_, next_;
    std::vector<std::any> items_;
    std::vector<ICellRenderer*> cells_;
};

// A paged grid of cells over a list of items held by value: MyPageList<T> holds the items, a Cell<T> shows
// one.
#pragma once

#include <memory>

#include "engine/Menu.h"

class PageGrid;

class ICellRenderer : public Layer {
 public:
    ICellRenderer() { setSize({}); }
    virtual void RefreshSelect(int /*selectedIndex*/) {}
    void SetSelected(bool on);
    int index() const { return index_; }  // in the whole list
    PageGrid* list() const { return list_; }

 private:
    friend class PageGrid;
    PageGrid* list_ = nullptr;
    int index_ = -1;
    std::shared_ptr<const void> items_;  // its item lives as long as the cell does
};

/// A cell for items of one type. A list of several kinds of row uses a variant, or a struct with its kind.
template <class T>
class Cell : public ICellRenderer {
 public:
    using Item = T;
    /// `item` is null for an empty place.
    virtual void show(int index, const T* item) = 0;
};

/// What a list is without its items: pages, arrows, places.
class PageGrid : public Layer {
 public:
    void Clear() { setItems(nullptr, 0, 1); }
    /// For lists whose pages a server keeps: turning to a page asks for it, SetServerPage shows the answer.
    /// When that says that the page has gone, and brings no other, the last one is asked for.
    void askForPages(std::function<void(int page)> ask) { ask_ = std::move(ask); }
    /// Makes the cells anew; while a finger is on one of them, as soon as it has left.
    void RefreshList();

    int GetTotalPage() const;
    int GetCurPage() const { return page_ < 2 ? 1 : page_; }
    int GetNumPerPage() const { return perPage_ > 0 ? perPage_ : rows_ * columns_; }
    void SetNumPerPage(int n) { perPage_ = n; }
    bool HasNextPage() const { return page_ != 0 && page_ < GetTotalPage(); }
    bool HasPerPage() const { return page_ > 1; }
    void PrePage();
    void NextPage();
    void GotoPage(int page);
    int GetItemNum() const { return count_; }
    const std::vector<ICellRenderer*>& cells() const { return cells_; }
    Size cellSize() const { return cell_; }
    void SetSelectCellIndex(int index, bool on);
    int selectedIndex() const { return selected_; }

    std::function<void()> onPage;  // the page, or the number of pages, may have changed

 protected:
    PageGrid(int rows, int columns, Size cell, bool drawEmptyCells);
    /// A page that has gone gives the last one; `serverPages`: the items are that page alone, of so many.
    void setItems(std::shared_ptr<const void> items, size_t count, int page, int serverPages = 0);
    const void* items() const { return items_.get(); }
    int pageFor(const std::string& search);    // the page shown, or the first after another search
    int firstIndex() const { return first_; }  // of the items, in the whole list
    virtual ICellRenderer* makeCell() = 0;
    virtual void fill(ICellRenderer* cell, bool empty) = 0;

 private:
    void update(float) override { RefreshList(); }
    void turnTo(int page);
    void addCell(int row, int column, int index, bool empty);

    int rows_, columns_, count_ = 0, page_ = 0, perPage_ = 0, selected_ = -1, serverPages_ = 0, first_ = 0;
    int wanted_ = 0;  // the page that was asked for in place of one that has gone
    Size cell_;
    std::string search_;
    std::function<void(int)> ask_;
    bool drawEmpty_;
    std::shared_ptr<const void> items_;
    std::vector<ICellRenderer*> cells_;
};

template <class T>
class MyPageList : public PageGrid {
 public:
    using Creator = std::function<Cell<T>*()>;  // a null cell is skipped

    MyPageList(int rows, int columns, Size cell, Creator creator, bool drawEmptyCells = false)
        : PageGrid(rows, columns, cell, drawEmptyCells), creator_(std::move(creator)) {}

    /// Another list, from its first page.
    void SetData(std::vector<T> items) { take(std::move(items), 1); }
    /// The same list as it is now: stays on the page shown. This is the one for `refresh`. What is left by
    /// another search begins with its first page.
    void SetDataCurPage(std::vector<T> items, const std::string& search = {}) {
        take(std::move(items), pageFor(search));
    }
    void SetServerPage(std::vector<T> items, int page, int pages) {
        take(std::move(items), page, pages < 1 ? 1 : pages);
    }
    template <class Pages>  // data/Paged.h
    void SetServerPage(std::vector<T> items, const Pages& pages) {
        SetServerPage(std::move(items), pages.page, pages.maxPage());
    }
    const T* item(int index) const {
        const int place = index - firstIndex();
        if (place < 0 || place >= GetItemNum()) return nullptr;
        return &(*static_cast<const std::vector<T>*>(items()))[static_cast<size_t>(place)];
    }

 private:
    void take(std::vector<T> items, int page, int serverPages = 0) {
        const size_t count = items.size();
        setItems(std::make_shared<std::vector<T>>(std::move(items)), count, page, serverPages);
    }
    ICellRenderer* makeCell() override { return creator_ ? creator_() : nullptr; }
    void fill(ICellRenderer* cell, bool empty) override {
        static_cast<Cell<T>*>(cell)->show(cell->index(), empty ? nullptr : item(cell->index()));
    }

    Creator creator_;
};

/// The list that goes with a function that makes its cells.
template <class MakeCell>
using ListOf = MyPageList<typename std::remove_pointer_t<std::invoke_result_t<MakeCell>>::Item>;

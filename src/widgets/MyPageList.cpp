#include "widgets/MyPageList.h"

#include <algorithm>
#include <utility>

#include "engine/Action.h"
#include "engine/Director.h"

void ICellRenderer::SetSelected(bool on) {
    if (list_) list_->SetSelectCellIndex(index_, on);
}

PageGrid::PageGrid(int rows, int columns, Size cell, bool drawEmptyCells)
    : rows_(rows), columns_(columns), cell_(cell), drawEmpty_(drawEmptyCells) {}

void PageGrid::setItems(std::shared_ptr<const void> items, size_t count, int page, int serverPages) {
    items_ = std::move(items);
    count_ = static_cast<int>(count);
    serverPages_ = serverPages;
    selected_ = -1;
    page_ = count == 0 && !serverPages ? 0 : std::clamp(page, 1, GetTotalPage());
    first_ = serverPages ? GetNumPerPage() * (page_ - 1) : 0;
    RefreshList();
    if (onPage) onPage();
    // The page has gone, and nothing was sent in its place. Asked with the next frame: this may be a redraw.
    const int wanted = serverPages && count == 0 && page > serverPages ? serverPages : 0;
    if (std::exchange(wanted_, wanted) != wanted && wanted && ask_)
        run(call([this] {
            if (wanted_) ask_(wanted_);
        }));
}

int PageGrid::pageFor(const std::string& search) {
    return std::exchange(search_, search) == search ? GetCurPage() : 1;
}

int PageGrid::GetTotalPage() const {
    if (serverPages_) return serverPages_;
    const int per = std::max(1, GetNumPerPage());
    return std::max(1, (GetItemNum() + per - 1) / per);
}

void PageGrid::RefreshList() {
    const bool touched = director::isTouched(this);
    scheduleUpdate(touched);
    if (touched) return;
    removeAll();
    cells_.clear();
    const int per = GetNumPerPage(), first = per * (GetCurPage() - 1);
    for (int r = 0; r < rows_; ++r)
        for (int c = 0; c < columns_; ++c) {
            const int place = r * columns_ + c, index = first + place;
            if (index < first_ + GetItemNum() && place < per) addCell(r, c, index, false);
            else if (drawEmpty_) addCell(r, c, index, true);
        }
}

void PageGrid::addCell(int row, int column, int index, bool empty) {
    ICellRenderer* cell = makeCell();
    if (!cell) return;
    cell->list_ = this;
    cell->index_ = index;
    cell->items_ = items_;
    cell->setPosition((column + 0.5f) * cell_.w - cell_.w * columns_ * anchor().x,
                      cell_.h * (rows_ - row - 0.5f) - cell_.h * rows_ * anchor().y);
    add(cell);
    fill(cell, empty);
    cells_.push_back(cell);
    cell->RefreshSelect(selected_);
}

void PageGrid::PrePage() {
    if (HasPerPage()) turnTo(page_ - 1);
}

void PageGrid::NextPage() {
    if (HasNextPage()) turnTo(page_ + 1);
}

void PageGrid::turnTo(int page) { ask_ ? ask_(page) : GotoPage(page); }

void PageGrid::GotoPage(int page) {
    page_ = std::clamp(page, 1, GetTotalPage());
    RefreshList();
    if (onPage) onPage();
}

void PageGrid::SetSelectCellIndex(int index, bool on) {
    selected_ = on ? index : -1;
    const auto cells = cells_;
    for (auto* cell : cells) cell->RefreshSelect(selected_);
}

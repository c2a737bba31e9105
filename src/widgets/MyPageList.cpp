#include "widgets/MyPageList.h"

#include <algorithm>

void ICellRenderer::SetSelected(bool on) {
    if (list_) list_->SetSelectCellIndex(index_, on);
}

MyPageList::MyPageList(int rows, int columns, Size cell, Creator creator, bool drawEmptyCells,
                       MenuItem* previous, MenuItem* next)
    : rows_(rows),
      columns_(columns),
      cell_(cell),
      creator_(std::move(creator)),
      drawEmpty_(drawEmptyCells),
      previous_(previous),
      next_(next) {}

void MyPageList::setItems(std::vector<std::any> items, int page) {
    items_ = std::move(items);
    selected_ = -1;
    page_ = items_.empty() && !serverPages_ ? 0 : std::clamp(page, 1, GetTotalPage());
    RefreshList();
    refreshPageButtons();
}

int MyPageList::GetTotalPage() const {
    if (serverPages_) return serverPages_;
    const int per = std::max(1, GetNumPerPage());
    return std::max(1, (GetItemNum() + per - 1) / per);
}

void MyPageList::RefreshList() {
    removeAll();
    cells_.clear();
    const int per = GetNumPerPage(), first = serverPages_ ? 0 : std::max(0, per * (page_ - 1));
    for (int r = 0; r < rows_; ++r)
        for (int c = 0; c < columns_; ++c) {
            const int place = r * columns_ + c, index = first + place;
            if (index < GetItemNum() && place < per) addCell(r, c, index, &items_[index]);
            else if (drawEmpty_) addCell(r, c, index, nullptr);
        }
}

void MyPageList::addCell(int row, int column, int index, const std::any* item) {
    ICellRenderer* cell = creator_ ? creator_() : nullptr;
    if (!cell) return;
    cell->list_ = this;
    cell->index_ = index;
    cell->setPosition((column + 0.5f) * cell_.w - cell_.w * columns_ * anchor().x,
                      cell_.h * (rows_ - row - 0.5f) - cell_.h * rows_ * anchor().y);
    add(cell);
    cell->SetData(index, item);
    cells_.push_back(cell);
    cell->RefreshSelect(selected_);
}

void MyPageList::setArrows(MenuItem* previous, MenuItem* next) {
    previous_ = previous;
    next_ = next;
    refreshPageButtons();
}

void MyPageList::refreshPageButtons() {
    if (previous_ && next_) {
        next_->setEnabled(HasNextPage());
        previous_->setEnabled(HasPerPage());
    }
    if (onPage) onPage();
}

void MyPageList::PrePage() {
    if (HasPerPage()) turnTo(page_ - 1);
}

void MyPageList::NextPage() {
    if (HasNextPage()) turnTo(page_ + 1);
}

void MyPageList::turnTo(int page) { ask_ ? ask_(page) : GotoPage(page); }

void MyPageList::GotoPage(int page) {
    page_ = std::clamp(page, 1, GetTotalPage());
    RefreshList();
    refreshPageButtons();
}

void MyPageList::SetSelectCellIndex(int index, bool on) {
    selected_ = on ? index : -1;
    const auto cells = cells_;
    for (auto* cell : cells) cell->RefreshSelect(selected_);
}

#include "ui/zone/NaHelpPanel.h"

#include "text/NaHelpPanel.h"

namespace text = texts::NaHelpPanel;

namespace {
/// Null for a tab that the tables have nothing for.
const RowList<StaticNaHelpBean>* pagesOf(size_t tab) {
    const std::vector<int>& groups = *StaticMgr::GetStaticNaHelpIdxVec();
    return tab < groups.size() ? StaticMgr::GetStaticNaHelpVec(groups[tab]) : nullptr;
}
}  // namespace

void NaHelpPanel::open() {
    if (IsShow()) return;
    OnShow();
}

void NaHelpPanel::build() {
    largeFrame(text::title());
    tabs_ = tabs(
        {{{63, 533}, text::tabBasics()}, {{131, 533}, text::tabBuildings()}, {{199, 533}, text::tabTrade()}},
        [this](int) { given().guide ? tabs_->show(0) : turnTo(0); }, Look::Tab2Up, Look::Tab2Down);
    picture_ = page().node();
    previous_ = button({360, 82}, Look::Yellow, text::previous(), [this] { turnTo(page_ - 1); });
    next_ = button({600, 82}, Look::Yellow, text::next(), [this] { turnTo(page_ + 1); });
    done_ = button({840, 82}, Look::Blue, text::done(), [this] {
        read_ = true;
        redraw();
        hub().reqNaGuideComplete();
    });
    done_->setVisible(false);
    counter_ = pageCounter({480, 82});
}

void NaHelpPanel::turnTo(int page) {
    page_ = page;
    redraw();
}

void NaHelpPanel::refresh() {
    const auto* pages = pagesOf(tabs_->current());
    const int count = pages ? static_cast<int>(pages->size()) : 0, last = std::max(count - 1, 0);
    page_ = std::clamp(page_, 0, last);
    picture_->removeAll();
    if (page_ < count) Board(picture_).picture({480, 310}, "pic/" + (*pages)[page_]->picture);
    counter_->SetString(pageText(page_ + 1, last + 1));
    previous_->setEnabled(page_ > 0);
    next_->setEnabled(page_ < last);
    closeButton()->setVisible(!given().guide || read_);
    if (given().guide && page_ == last) done_->setVisible(true);
}

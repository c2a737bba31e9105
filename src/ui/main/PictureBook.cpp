#include "ui/main/PictureBook.h"

#include "staticdata/StaticMgr.h"
#include "ui/main/RulePages.h"

void PictureBook::build() {
    const Book first = book();
    title_ = frame(first.title, first.style);
    sheet_ = page(3).node();
    arrows_ = arrows({181, 291.5f}, {780, 291.5f}, [this](int step) { turnTo(page_ + step); });
    if (first.counterAt.y > 0) counter_ = pageCounter(first.counterAt);
}

void PictureBook::turnTo(int page) {
    page_ = page;
    refresh();
}

void PictureBook::refresh() {
    const Book shown = book();
    const int firstPicture = shown.rule ? 1 : 0,
              pages = firstPicture + static_cast<int>(shown.pictures.size());
    if (page_ >= pages) page_ = 0;
    title_->SetString(shown.title);
    arrows_.show(page_, pages);
    if (counter_) counter_->SetString(pageText(page_ + 1, pages));

    sheet_->removeAll();
    Board on(sheet_);
    on.label({305, 60}, shown.note, {.size = 16, .box = {239, 70}, .valign = VAlign::Top});
    if (page_ < firstPicture)
        on.label({480, 300}, ruleText(shown.rule), {.size = 18, .box = {500, 330}, .valign = VAlign::Top});
    else if (pages > 0) on.picture(shown.at, shown.pictures[static_cast<size_t>(page_ - firstPicture)]);
}

#include "ui/main/PublicNotice.h"

#include "host/KxGateBean.h"
#include "staticdata/StaticMgr.h"
#include "text/PublicNotice.h"

namespace text = texts::PublicNotice;

void PublicNotice::build() {
    frame(text::title(), {.innerAt = {480, 287}, .innerSize = {584, 358}});
    picture({660, 205}, "watermark.png");
    const std::vector<Board> pages = {page(), page(), page()};
    Board letters = page();
    SetContent(pages);

    text_ = letters.label({491, 253}, "", {.size = 18, .box = {518, 400}, .valign = VAlign::Top, .z = 5});
    arrows_ = letters.arrows({181, 291.5f}, {780, 291.5f}, [this](int step) {
        letter_ += step;
        refresh();
    });

    std::vector<std::pair<Vec2, std::string>> faces = {{{255, 487}, text::announcements()},
                                                       {{349, 487}, text::events()},
                                                       {{443, 487}, text::preview()},
                                                       {{537, 487}, text::news()}};
    if (gateSays.showHB != 1) {
        faces.pop_back();
        pages[0].node()->setVisible(false);
    }
    tabs(faces, [this](int) {
        letter_ = 0;
        refresh();
    })->setPages({letters, pages[1], pages[2], pages[0]});
    label({370, 86}, gateSays.hbmail, {.box = {328, 40}, .z = 5, .font = FN_HAIBAO});
}

void PublicNotice::refresh() {
    text_->SetString(letters_.empty() ? "" : letters_[letter_]);
    arrows_.show(letter_, letters_.size());
}

void PublicNotice::SetContent(const std::vector<Board>& pages) {
    constexpr int kLetters = 3;
    std::vector<int> heights(pages.size());
    for (const auto* row : *StaticMgr::GetPublicNoticeVec()) {
        const int page = row->page, hidden = row->hidden;
        if (hidden == 1 || hidden == 3) continue;
        if (page == kLetters) letters_.push_back(row->text);
        if (page < 0 || page >= kLetters) continue;

        const bool heading = row->style == 0;
        const int size = heading ? 24 : 18, lines = row->lines,
                  height = lines * (lines > 0 ? size + 3 : size);
        const auto part = [&](int i) { return static_cast<uint8_t>(row->color[i]); };
        Board on = pages[page];
        on.label({heading ? 484.0f : 491.0f, 453.0f - (heights[page] + height / 2)}, row->text,
                 {.size = static_cast<float>(size),
                  .box = {518, static_cast<float>(height)},
                  .color = {part(0), part(1), part(2)},
                  .z = 5,
                  .font = heading ? FN_HAIBAO : FN_HEITI});
        heights[page] += height;
    }
}

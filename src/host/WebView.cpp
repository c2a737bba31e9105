#include "host/WebView.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include "engine/Http.h"

WebView::WebView(const std::string& url, Size size, float fontSize) : ClipBox(size), url_(url) {
    setAnchor({0.5f, 0.5f});
    setTouchMode(TouchMode::One);
    label_ = make<Label>("", TextStyle{.size = fontSize,
                                       .box = {size.w - 20, 0},
                                       .align = Align::Left,
                                       .valign = VAlign::Top,
                                       .color = kBlack});
    label_->setAnchor({0, 1});
    add(label_);
    show("……");
    http::get(url, "page", weakly(this, [this](const HttpAnswer& answer) {
                  show(answer.ok() ? plainText(answer.body) : "无法打开页面：" + url_);
              }));
}

void WebView::show(std::string text) {
    label_->setText(std::move(text));
    scrollTo(0);
}

void WebView::scrollTo(float offset) {
    offset_ = std::clamp(offset, 0.f, std::max(0.f, label_->size().h - size().h));
    label_->setPosition(10, size().h + offset_);
}

bool WebView::touchBegan(const Touch& touch) { return isShown() && admitsTouch(touch.location); }

void WebView::touchMoved(const Touch& touch) { scrollTo(offset_ + touch.location.y - touch.previous.y); }

std::string WebView::plainText(const std::string& html) {
    static constexpr std::pair<std::string_view, std::string_view> kMarks[] = {
        {"&lt;", "<"}, {"&gt;", ">"}, {"&nbsp;", " "}, {"&quot;", "\""}, {"&amp;", "&"}};
    static constexpr std::string_view kBreaks[] = {"<br", "<p", "</p", "<h", "</h", "<li", "</div", "<tr"};
    std::string text;
    std::string_view rest = html;
    while (!rest.empty()) {
        if (rest[0] == '<') {
            for (std::string_view whole : {"style", "script", "title"})
                if (rest.substr(1).starts_with(whole))
                    rest.remove_prefix(std::min(rest.size(), rest.find("</")));
            const bool breaks = std::any_of(std::begin(kBreaks), std::end(kBreaks),
                                            [&](auto tag) { return rest.starts_with(tag); });
            if (breaks && !text.empty() && !text.ends_with("\n\n")) text += '\n';
            const size_t end = rest.find('>');
            rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
            continue;
        }
        const auto mark = std::find_if(std::begin(kMarks), std::end(kMarks),
                                       [&](const auto& m) { return rest.starts_with(m.first); });
        if (mark != std::end(kMarks)) {
            text += mark->second;
            rest.remove_prefix(mark->first.size());
            continue;
        }
        const bool blank = rest[0] == ' ' || rest[0] == '\n' || rest[0] == '\r' || rest[0] == '\t';
        if (!blank) text += rest[0];
        else if (!text.empty() && text.back() != ' ' && text.back() != '\n') text += ' ';
        rest.remove_prefix(1);
    }
    return text;
}

#include "host/WebView.h"

#include <libxml/HTMLparser.h>

#include <algorithm>
#include <memory>
#include <string_view>

#include "engine/Http.h"

namespace {

void addWords(std::string_view words, std::string& text) {
    for (const char c : words) {
        const bool blank = c == ' ' || c == '\n' || c == '\r' || c == '\t';
        if (!blank) text += c;
        else if (!text.empty() && text.back() != ' ' && text.back() != '\n') text += ' ';
    }
}

/// So many line ends stand behind the text now; a second one leaves an empty line.
void endLine(size_t ends, std::string& text) {
    while (text.ends_with(' ')) text.pop_back();
    const size_t there = text.size() - (text.find_last_not_of('\n') + 1);
    if (!text.empty() && there < ends) text.append(ends - there, '\n');
}

void addNodes(const xmlNode* node, std::string& text) {
    static constexpr std::string_view kUnread = " head script style ", kCells = " td th ",
                                      kBlocks =
                                          " article aside blockquote dd div dt footer header hr li main nav "
                                          "ol section table tr ul ",
                                      kParagraphs = " h1 h2 h3 h4 h5 h6 p ";
    for (; node; node = node->next) {
        if (node->type == XML_TEXT_NODE) addWords(reinterpret_cast<const char*>(node->content), text);
        if (node->type != XML_ELEMENT_NODE) continue;
        const std::string tag = std::string(" ") + reinterpret_cast<const char*>(node->name) + " ";
        const auto isOneOf = [&](std::string_view tags) { return tags.find(tag) != tags.npos; };
        if (isOneOf(kUnread)) continue;
        if (isOneOf(kCells)) addWords(" ", text);
        if (tag == " br ") endLine(text.ends_with('\n') ? 2 : 1, text);
        const size_t ends = isOneOf(kParagraphs) ? 2 : isOneOf(kBlocks) ? 1 : 0;
        if (ends) endLine(ends, text);
        addNodes(node->children, text);
        if (ends) endLine(ends, text);
    }
}

/// The page without what is no character in UTF-8; empty when that is most of it, as in another charset.
std::string inUtf8(const std::string& html) {
    std::string kept;
    size_t good = 0, bad = 0;
    for (size_t at = 0; at < html.size();) {
        int bytes = static_cast<int>(std::min<size_t>(html.size() - at, 4));
        const bool whole = xmlGetUTF8Char(reinterpret_cast<const xmlChar*>(&html[at]), &bytes) >= 0;
        if (!whole) bytes = 1;
        else kept.append(html, at, static_cast<size_t>(bytes));
        if (html[at] & 0x80) ++(whole ? good : bad);
        at += static_cast<size_t>(bytes);
    }
    return good >= bad ? kept : "";
}

}  // namespace

WebView::WebView(const std::string& url, Size size, float fontSize) : ClipBox(size), url_(url) {
    setAnchor({0.5f, 0.5f});
    setTouchMode(TouchMode::One);
    label_ = make<Label>("", TextStyle{.size = fontSize,
                                       .box = {size.w - 20, 0},
                                       .align = Align::Left,
                                       .valign = VAlign::Top,
                                       .color = kInk});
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
    // A page's own word on its charset is often missing or wrong, and the parser would stop there.
    const std::string utf8 = inUtf8(html);
    const std::string& read = utf8.empty() ? html : utf8;
    const std::unique_ptr<xmlDoc, decltype(&xmlFreeDoc)> page(
        htmlReadMemory(read.data(), static_cast<int>(read.size()), nullptr,
                       utf8.empty() ? "GB18030" : "UTF-8", HTML_PARSE_NOERROR | HTML_PARSE_NOWARNING),
        xmlFreeDoc);
    std::string text;
    if (page) addNodes(page->children, text);
    text.erase(text.find_last_not_of(" \n") + 1);
    return text;
}

#include "engine/Script.h"

#include <cxxabi.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Director.h"
#include "engine/FrameLists.h"
#include "engine/Menu.h"
#include "engine/TextField.h"
#include "engine/Texture.h"

namespace script {

namespace {

using namespace std::chrono_literals;

using Seen = FrameLists::Seen;

/// Ends the script; its text is the line that the player of the script reads.
struct CannotDo : std::runtime_error {
    using std::runtime_error::runtime_error;
};
struct GameEnded {};

std::vector<Seen> drawn() {
    std::vector<Seen> nodes;
    FrameLists::seen(director::scene(), nodes);
    return nodes;
}

bool isDialog(const Node* node) { return node->describe().kind == std::string_view(kDialog); }

std::vector<Seen> seen() {
    std::vector<Seen> nodes = drawn();
    std::erase_if(nodes, [](const Seen& item) {
        return !Rect{0, 0, SCR_W, SCR_H}.contains(item.box.centre()) || isDialog(item.node);
    });
    return nodes;
}

std::optional<Seen> dialogInFront() {
    std::optional<Seen> front;
    for (const Seen& item : drawn())
        if (isDialog(item.node)) front = item;
    return front;
}

void frame() {
    if (!director::frame()) throw GameEnded{};
}

/// How long a script waits. After a slow frame the game's clock hurries; a server outside doesn't, so then
/// only as much counts as has really passed.
class Patience {
 public:
    explicit Patience(int64_t ms) : left_(ms) {}
    /// One frame more, if it lasts.
    bool frame() {
        if (left_ <= 0) return false;
        const auto real = std::chrono::steady_clock::now();
        const int64_t game = Clock::steadyMs();
        script::frame();
        int64_t passed = Clock::steadyMs() - game;
        if (director::isWaiting && director::isWaiting())
            passed = std::min<int64_t>(passed, (std::chrono::steady_clock::now() - real) / 1ms);
        left_ -= passed;
        return true;
    }

 private:
    int64_t left_;
};

void pass(int64_t ms) {
    for (const int64_t end = Clock::steadyMs() + ms; Clock::steadyMs() < end;) frame();
}

// ---- finding

std::string oneLine(std::string text) {
    std::replace(text.begin(), text.end(), '\n', ' ');
    return text;
}

/// The first text, or picture, that is shown on a node.
std::string shownOn(const Node* node, bool picture) {
    for (const auto& child : node->children()) {
        if (!child->isVisible()) continue;
        const Node::Description is = child->describe();
        if (!is.text.empty() && (std::string_view(is.kind) == "picture") == picture) return is.text;
        if (std::string inner = shownOn(child, picture); !inner.empty()) return inner;
    }
    return {};
}

/// The own text, else what is written or drawn on it.
std::string textOf(const Node* node) {
    std::string text = node->describe().text;
    for (bool picture : {false, true})
        if (text.empty()) text = shownOn(node, picture);
    return oneLine(text);
}

/// 2: the whole text, or a picture's name with or without its ending. 1: a part of it.
int match(const Node* node, const std::string& wanted) {
    const Node::Description is = node->describe();
    const std::string text = oneLine(is.text);
    if (text.empty()) return 0;
    if (text == wanted) return 2;
    if (std::string_view(is.kind) == "picture") return text.substr(0, text.rfind('.')) == wanted ? 2 : 0;
    return text.find(wanted) != text.npos ? 1 : 0;
}

/// Front to back, whole texts first.
std::vector<Seen> find(const std::string& text) {
    std::vector<Seen> nodes = seen(), found;
    for (int quality : {2, 1})
        for (auto it = nodes.rbegin(); it != nodes.rend(); ++it)
            if (match(it->node, text) == quality) found.push_back(*it);
    return found;
}

std::string inQuotes(const std::string& text) { return '"' + text + '"'; }

/// For the line that explains a failure.
std::string whatIsThere() {
    std::vector<std::string> texts;
    for (const Seen& item : seen()) {
        const auto is = item.node->describe();
        const std::string text = inQuotes(oneLine(is.text));
        if (is.text.empty() || std::string_view(is.kind) == "picture") continue;
        if (std::find(texts.begin(), texts.end(), text) == texts.end()) texts.push_back(text);
    }
    std::string line;
    for (size_t i = 0; i < texts.size() && i < 40; ++i) line += (i ? ", " : "") + texts[i];
    return line.empty() ? "no text" : line;
}

// ---- touching

const MenuItem* itemAround(const Node* node) {
    for (; node; node = node->parent())
        if (auto* item = dynamic_cast<const MenuItem*>(node); item && dynamic_cast<Menu*>(item->parent()))
            return item;
    return nullptr;
}

/// Whether a button is pressed over which the node is drawn: a card that is a button as a whole.
bool liesOnPressed(const Node* node, const std::vector<Node*>& followers) {
    const std::vector<Seen> nodes = seen();
    const auto place = [&](const Node* of) { return std::ranges::find(nodes, of, &Seen::node); };
    return std::ranges::any_of(followers, [&](Node* follower) {
        const auto* menu = dynamic_cast<Menu*>(follower);
        return menu && menu->selectedItem() && place(menu->selectedItem()) < place(node);
    });
}

/// Whether the finger that is down has really got to this node.
bool isTouched(const Node* node) {
    if (const MenuItem* item = itemAround(node))
        return static_cast<Menu*>(item->parent())->selectedItem() == item;
    const auto followers = director::followers(0);
    if (liesOnPressed(node, followers)) return true;
    // What nobody claimed goes to a view that follows all fingers.
    for (const Node* view = node; view && followers.empty(); view = view->parent())
        if (view->touchMode() == TouchMode::Many) return true;
    return std::any_of(followers.begin(), followers.end(),
                       [=](Node* follower) { return node->isInside(follower); });
}

void lift(Vec2 at) {
    frame();
    director::touchEnded(0, at);
    frame();
}

void tapPoint(Vec2 at) {
    director::touchBegan(0, at);
    lift(at);
}

std::vector<Seen> mustFind(const std::string& text) {
    auto found = find(text);
    if (found.empty()) throw CannotDo(inQuotes(text) + " is not on the screen; there is " + whatIsThere());
    return found;
}

/// Of a list's like buttons, the one in the row of another text and next to the right of it.
Seen rightOf(const std::vector<Seen>& buttons, const Rect& anchor) {
    return std::ranges::min(buttons, {}, [&](const Seen& button) {
        return std::pair(button.box.x < anchor.x,
                         std::hypot(button.box.x - anchor.x, button.box.y - anchor.y));
    });
}

/// Empty when it was tapped, else what was in the way.
std::string tryToTap(const std::string& text, const std::string& beside) {
    auto found = mustFind(text);
    director::viewSeen();  // who names a thing has read it
    if (!beside.empty()) found = {rightOf(found, mustFind(beside).front().box)};
    std::string obstacle = "nothing there takes a touch";
    for (const Seen& item : found) {
        const MenuItem* button = itemAround(item.node);
        if (button && !button->isEnabled()) {
            obstacle = "it is disabled";
            continue;
        }
        // Something may lie over the middle; a player would touch beside it.
        for (Vec2 part :
             {Vec2{0.5f, 0.5f}, Vec2{0.25f, 0.5f}, Vec2{0.75f, 0.5f}, Vec2{0.5f, 0.2f}, Vec2{0.5f, 0.8f}}) {
            const Size size = item.node->size();
            const Vec2 at = item.node->localToWorld({size.w * part.x, size.h * part.y});
            director::touchBegan(0, at);
            if (isTouched(item.node)) return lift(at), "";
            for (const Node* node : director::followers(0))
                obstacle = "something lies over it: " + inQuotes(textOf(node));
            director::cancelTouches();
        }
    }
    return obstacle;
}

void tapText(const std::string& text, const std::string& beside) {
    std::string obstacle = tryToTap(text, beside);
    // While the game waits for an answer, nothing can be touched: a player would try again.
    for (Patience patience(10000); !obstacle.empty(); obstacle = tryToTap(text, beside))
        if (!patience.frame()) throw CannotDo(inQuotes(text) + " is there, but " + obstacle);
}

void drag(Vec2 from, Vec2 to, int64_t ms) {
    director::touchBegan(0, from);
    const int64_t start = Clock::steadyMs();
    for (float t = 0; t < 1;) {
        frame();
        t = std::min(1.f, float(Clock::steadyMs() - start) / float(std::max<int64_t>(ms, 1)));
        director::touchMoved(0, from + (to - from) * t);
    }
    lift(to);
}

// ---- reading

/// What stands behind the command's name.
struct Arguments {
    std::string rest;

    static std::string trimmed(const std::string& s) {
        const size_t first = s.find_first_not_of(" \t\r"), last = s.find_last_not_of(" \t\r");
        return first == s.npos ? "" : s.substr(first, last - first + 1);
    }
    /// Takes a word that is a whole number from the end, where there is something before it.
    int64_t lastNumber(int64_t fallback) {
        const size_t blank = rest.find_last_of(" \t");
        int64_t number = 0;
        if (blank == rest.npos || !read(rest.substr(blank + 1), number)) return fallback;
        rest = trimmed(rest.substr(0, blank));
        return number;
    }
    std::string text() const {
        if (rest.empty()) throw CannotDo("a text is missing");
        return rest.size() > 1 && rest.front() == '"' && rest.back() == '"' ? rest.substr(1, rest.size() - 2)
                                                                            : rest;
    }
    bool point(Vec2& out) {
        const size_t end = std::min(rest.find_first_of(" \t"), rest.size()), comma = rest.find(',');
        if (comma >= end || !read(rest.substr(0, comma), out.x) ||
            !read(rest.substr(comma + 1, end - comma - 1), out.y))
            return false;
        rest = trimmed(rest.substr(end));
        return true;
    }
    template <class Number>
    static bool read(const std::string& s, Number& out) {
        std::istringstream number(s);
        return number >> out && number.peek() == EOF;
    }
};

void tap(Arguments to) {
    Vec2 at;
    if (Arguments point = to; point.point(at) && point.rest.empty()) return tapPoint(at);
    constexpr std::string_view kBeside = " beside ";
    const size_t split = to.rest.find(kBeside);
    if (split == to.rest.npos) return tapText(to.text(), "");
    tapText(Arguments{to.rest.substr(0, split)}.text(),
            Arguments{to.rest.substr(split + kBeside.size())}.text());
}

void dragCommand(Arguments way) {
    Vec2 from, to;
    if (!way.point(from) || !way.point(to)) throw CannotDo("drag needs two points, such as 100,200 300,200");
    int64_t ms = 300;
    if (!way.rest.empty() && !Arguments::read(way.rest, ms))
        throw CannotDo(inQuotes(way.rest) + " is no time");
    drag(from, to, ms);
}

void type(Arguments what) {
    std::string text = what.text();
    for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
    if (!TextField::attached()) throw CannotDo("no field has the keyboard; tap one first");
    for (size_t i = 0; i < text.size();) {  // a character at a time, as from a keyboard
        size_t end = i + 1;
        while (end < text.size() && (text[end] & 0xC0) == 0x80) ++end;
        director::typeText(text.substr(i, end - i));
        i = end;
    }
    frame();
}

void wait(Arguments time) {
    int64_t ms = 0;
    if (!Arguments::read(time.rest, ms)) throw CannotDo(inQuotes(time.rest) + " is no time in milliseconds");
    pass(ms);
}

void skip(Arguments time) {
    constexpr int64_t kHourMs = 3'600'000, kToHearMs = 600;
    double hours = 0;
    if (!Arguments::read(time.rest, hours) || !(hours > 0 && hours < 1e6))
        throw CannotDo(inQuotes(time.rest) + " is no time in hours");
    pass(kToHearMs);  // an answer that is on its way would come hours late
    Clock::advance(static_cast<int64_t>(hours * kHourMs));
    pass(kToHearMs);
}

void until(Arguments what) {
    const int64_t ms = what.rest.ends_with('"') ? 10000 : what.lastNumber(10000);
    const std::string text = what.text();
    for (Patience patience(ms); find(text).empty();)
        if (!patience.frame())
            throw CannotDo(inQuotes(text) + " did not come within " + std::to_string(ms) + " ms; there is " +
                           whatIsThere());
}

void shot(Arguments file) {
    if (!director::savePicture(file.text())) throw CannotDo("no picture could be written to " + file.text());
}

/// The dialog of this class if it is in front, or the view if no dialog is.
std::optional<Seen> screenOf(const std::string& name) {
    if (const auto front = dialogInFront())
        return front->node->describe().text == name ? front : std::nullopt;
    for (const Seen& item : drawn())
        if (className(*item.node) == name) return item;
    return std::nullopt;
}

Seen waitForRest(const std::string& name) {
    constexpr int64_t kRest = 300;
    std::optional<Seen> last;
    int64_t moved = Clock::steadyMs();
    Patience patience(10000);
    do {
        const auto now = screenOf(name);
        if (!now || !last || textures::isBusy() ||
            std::abs(now->box.x - last->box.x) + std::abs(now->box.y - last->box.y) > 0.01f)
            moved = Clock::steadyMs();
        else if (Clock::steadyMs() >= moved + kRest) return *now;
        last = now;
    } while (patience.frame());
    const auto front = dialogInFront();
    throw CannotDo("in front is " + (front ? front->node->describe().text : "no dialog") + ", with " +
                   whatIsThere());
}

/// "%d", "%02d", "%s" or "{0}", left where a value belongs.
bool hasPlaceholder(const std::string& text) {
    for (size_t at = text.find('%'); at != text.npos; at = text.find('%', at + 1)) {
        const size_t end = text.find_first_not_of("0123456789.l", at + 1);
        if (end != text.npos && std::string_view("dsfu%").find(text[end]) != text.npos) return true;
    }
    return text.find("{0}") != text.npos || text.find("{1}") != text.npos;
}

void see(Arguments what) {
    const std::string picture = what.text();
    const Seen screen = waitForRest(picture.substr(0, picture.find('-')));
    shot({picture + ".png"});
    constexpr float kEdge = 4;  // outlines and shadows
    const bool view = !isDialog(screen.node);
    for (const auto& [node, box] : drawn()) {
        const Node::Description is = node->describe();
        const bool text = is.kind == std::string_view("label") && !is.text.empty();
        if (text && hasPlaceholder(is.text)) throw CannotDo(inQuotes(is.text) + " shows a placeholder");
        // A view reaches beyond the screen, the buttons over it don't.
        const bool held = view ? !node->isInside(screen.node) && itemAround(node) == node
                               : node->isInside(screen.node) && (text || itemAround(node) == node);
        if (held && (box.x < -kEdge || box.y < -kEdge || box.x + box.w > SCR_W + kEdge ||
                     box.y + box.h > SCR_H + kEdge))
            throw CannotDo(inQuotes(textOf(node)) + " stands off the screen");
    }
}

void writeTree(Arguments file) {
    if (file.rest.empty()) {
        std::cout << tree() << std::flush;
    } else if (!(std::ofstream(file.text()) << tree() << std::flush)) {
        throw CannotDo("could not write " + file.text());
    }
}

const std::pair<const char*, void (*)(Arguments)> kCommands[] = {
    {"tap", tap},   {"drag", dragCommand}, {"type", type}, {"wait", wait}, {"until", until},
    {"shot", shot}, {"tree", writeTree},   {"skip", skip}, {"see", see},
};

std::string json(const std::string& text) {
    std::string out = "\"";
    for (char c : text) {
        if (c == '"' || c == '\\') out += '\\';
        if (uint8_t(c) >= 0x20) {
            out += c;
            continue;
        }
        std::array<char, 8> code{};
        std::snprintf(code.data(), code.size(), "\\u%04x", unsigned(uint8_t(c)));
        out += code.data();
    }
    return out + '"';
}

}  // namespace

std::string className(const Node& node) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : "";
}

std::string tree() {
    std::ostringstream out;
    for (const auto& [node, box] : seen()) {
        const Node::Description is = node->describe();
        if (is.text.empty() && !is.touchable) continue;
        out << "{\"kind\":" << json(is.kind) << ",\"text\":" << json(textOf(node))
            << ",\"x\":" << std::lround(box.x) << ",\"y\":" << std::lround(box.y)
            << ",\"w\":" << std::lround(box.w) << ",\"h\":" << std::lround(box.h)
            << ",\"enabled\":" << (is.enabled ? "true" : "false") << "}\n";
    }
    if (const auto front = dialogInFront())
        out << "{\"kind\":" << json(kDialog) << ",\"text\":" << json(front->node->describe().text) << "}\n";
    return out.str();
}

bool play(std::istream& commands) {
    std::string line;
    int number = 0;
    try {
        frame();
        while (std::getline(commands, line)) {
            ++number;
            line = Arguments::trimmed(line);
            const size_t end = std::min(line.find_first_of(" \t"), line.size());
            const std::string name = line.substr(0, end);
            if (name.empty() || name[0] == '#') continue;
            if (name == "quit") return true;
            const auto* command = std::find_if(std::begin(kCommands), std::end(kCommands),
                                               [&](const auto& entry) { return entry.first == name; });
            if (command == std::end(kCommands)) throw CannotDo("there is no such command");
            command->second({Arguments::trimmed(line.substr(end))});
        }
    } catch (const CannotDo& why) {
        log("Script line " + std::to_string(number) + ", " + line + ": " + why.what());
        return false;
    } catch (const GameEnded&) {
        while (std::getline(commands, line)) {
            line = Arguments::trimmed(line);
            if (line.empty() || line[0] == '#' || line == "quit") continue;
            log("The game ended in script line " + std::to_string(number) + ", before: " + line);
            return false;
        }
    }
    return true;
}

}  // namespace script

#include "widgets/Board.h"

#include <algorithm>

#include "foundation/Func.h"
#include "foundation/media/SoundFactory.h"
#include "widgets/AvatarLoader.h"
#include "widgets/Icons.h"

std::function<void(int, std::function<void(const std::string&, int)>)> lookUpPlayer;

MyLabelTTF* Board::label(Vec2 at, const std::string& text, const Text& look) {
    const bool boxed = look.box.w > 0;
    auto* label = make<MyLabelTTF>(text, look.font, look.size, look.box, boxed ? look.align : Align::Centre,
                                   look.valign);
    label->setColor(look.color);
    label->SetStoke0(look.strokeColor, look.stroke);
    label->SetFit(look.fit);
    return put(label, at, look.z);
}

MyLabelTTF* Board::line(Vec2 at, const std::string& text, float width, Text look) {
    look.fit = width;
    auto* line = label(at, text, look);
    line->setAnchor({look.align == Align::Right ? 1.0f : 0.0f, 0.5f});
    return line;
}

Title* Board::title(Vec2 at, const std::string& text, float size) {
    return put(make<Title>(text, size), at, 5);
}

Title::Title(const std::string& text, float size)
    : glow_(make<MyLabelTTF>(text, FN_HAIBAO, size)), text_(make<MyLabelTTF>(text, FN_HAIBAO, size)) {
    glow_->setColor({23, 208, 243});
    glow_->SetStoke({23, 208, 243}, 6);
    text_->SetStoke({0, 96, 156}, 3);
    add(glow_);
    add(text_);
}

Sprite* Board::picture(Vec2 at, const std::string& frame, const Picture& look) {
    auto* sprite = make<Sprite>(frame);
    sprite->setScale(look.scale);
    Func::fitInto(sprite, look.fit);
    if (look.mirrored) sprite->setScale(-sprite->scaleX(), sprite->scaleY());
    return put(sprite, at, look.z);
}

Sprite* Board::ground(Vec2 at, const std::string& frame) {
    Sprite* sprite = picture(at, frame, {.z = 0});
    sprite->setTouchMode(TouchMode::Cover);
    return sprite;
}

NineSlice* Board::panel(Vec2 at, const std::string& frame, Size size, Rect middle, int z) {
    return put(make<NineSlice>(frame, middle, size), at, z);
}

MyButton* Board::button(Vec2 at, MyButton* made, int z) {
    made->setPosition(at);
    menu(z)->add(made);
    return made;
}

Board Board::page(int z) { return Board(put(make<Node>(), {}, z)); }

MyMenu* Board::menu(int z) {
    auto& menu = menus_[z];
    if (!menu) {
        menu = make<MyMenu>();
        put(menu.get(), {}, z);
    }
    return menu.get();
}

static MyButton::Action clicking(MyButton::Action action, bool closes = false) {
    return [action = std::move(action), closes] {
        closes ? SoundFactory::OnClose() : SoundFactory::OnBtnClick();
        if (action) action();
    };
}

MyButton* Board::button(Vec2 at, Look look, const std::string& text, MyButton::Action action,
                        const Button& more) {
    auto* made =
        make<MyButton>(look, text, more.size, clicking(std::move(action), look == Look::Close), more.icon);
    made->setScale(more.scale);
    return button(at, made, more.z);
}

MyButton* Board::button(Vec2 at, const std::string& frames, const std::string& text, MyButton::Action action,
                        const Button& more) {
    const auto known = [](const std::string& name) { return ::frames::find(name) ? name : ""; };
    const bool single = frames.ends_with(".png");
    const std::string down = known(frames + "_down.png");
    auto* made = make<MyButton>(single ? frames : frames + "_up.png", down, known(frames + "_gray.png"),
                                clicking(std::move(action)));
    if (!text.empty()) made->SetText(text, FN_HAIBAO, more.size);
    made->SetIcon(more.icon);
    made->setScale(more.scale);
    if (down.empty())
        made->SetSelectTarget([made, more] { made->setScale(more.scale * 0.92f); },
                              [made, more] { made->setScale(more.scale); });
    return button(at, made, more.z);
}

Tabs* Board::tabs(const std::vector<std::pair<Vec2, std::string>>& faces, std::function<void(int)> chosen,
                  Look up, Look down) {
    std::vector<ToggleItem*> items;
    for (const auto& [at, text] : faces) {
        items.push_back(make<ToggleItem>(
            std::vector<MenuItem*>{make<MyButton>(up, text, 20), make<MyButton>(down, text, 20)}));
        items.back()->setPosition(at);
    }
    return put(make<Tabs>(items, std::move(chosen)), {}, 10);
}

namespace {

/// An empty or ticked box with its text to the right, which takes taps, too.
class TickBox : public ToggleItem {
 public:
    explicit TickBox(const std::string& text)
        : ToggleItem(
              {make<ImageItem>("set_up_fuxuan_frame.png", ""), make<ImageItem>("set_up_fuxuan.png", "")}),
          label_(make<MyLabelTTF>(text, FN_HEITI, 20)) {
        label_->setColor(kInk);
        label_->setAnchor({0, 0.5f});
        label_->setPosition(size().w + 7, size().h / 2);
        add(label_);
    }
    bool hit(Vec2 world) const override {
        const float width = label_->GetString().empty() ? size().w : size().w + 7 + label_->size().w;
        return Rect{0, 0, width, size().h}.contains(worldToLocal(world));
    }
    Description describe() const override { return {"choice", label_->GetString(), true, isEnabled()}; }

 private:
    MyLabelTTF* label_;
};

TickBox* tickBox(Vec2 at, const std::string& text) {
    auto* box = make<TickBox>(text);
    box->setPosition(at);
    return box;
}

}  // namespace

Tabs* Board::radio(const std::vector<std::pair<Vec2, std::string>>& faces, std::function<void(int)> chosen) {
    std::vector<ToggleItem*> items;
    for (const auto& [at, text] : faces) items.push_back(tickBox(at, text));
    return put(make<Tabs>(items, std::move(chosen)), {}, 10);
}

ToggleItem* Board::checkBox(Vec2 at, const std::string& text, bool on, std::function<void(bool)> changed) {
    auto* box = tickBox(at, text);
    box->setIndex(on);
    box->setCallback([box, changed = std::move(changed)](MenuItem*) {
        SoundFactory::OnTab();
        if (changed) changed(box->index() == 1);
    });
    menu()->add(box);
    return box;
}

Board::Arrows Board::arrows(Vec2 previous, Vec2 next, std::function<void(int)> turn,
                            const std::string& frames) {
    const Arrows pair{button(previous, frames, "", [turn] { turn(-1); }),
                      button(next, frames, "", [turn] { turn(1); })};
    pair.next->setScale(-1, 1);
    return pair;
}

void Board::Arrows::show(int page, int pages) const {
    previous->setVisible(pages > 1);
    next->setVisible(pages > 1);
    previous->setEnabled(page > 0);
    next->setEnabled(page < pages - 1);
}

void Board::addPager(PageGrid* list, Vec2 at, const Pager& pager) {
    const Arrows pair =
        arrows(pager.previous, pager.next,
               weakly(list, [list](int step) { step < 0 ? list->PrePage() : list->NextPage(); }));
    pair.previous->setScale(pager.arrowScale);
    pair.next->setScale(-pager.arrowScale, pager.arrowScale);
    pair.show(0, 1);
    auto* counter = pager.counter.y == 0 ? nullptr : pageCounter(pager.counter);
    if (counter) counter->setOpacityInherited(true);  // so that its ground fades, too
    auto* none = label(at, "");
    list->onPage = weakly(none, [=, digits = pager.digits, words = pager.none] {
        const int page = list->GetCurPage(), pages = list->GetTotalPage();
        pair.show(page - 1, pages);
        if (counter) {
            counter->SetString(pageText(page, pages, digits));
            counter->setOpacity(pages > 1 ? 255 : 110);  // there is nothing to count
        }
        none->SetString(list->GetItemNum() < 1 ? words() : "");
    });
}

MyLabelTTF* Board::pageCounter(Vec2 at) {
    auto* counter = label(at, "00/00", {.color = kWhite, .font = FN_HAIBAO});
    counter->SetBk();
    return counter;
}

std::string Board::pageText(int page, int pages, int digits) {
    const auto padded = [=](int number) {  // never cut, as Fmt0 alone would
        return Func::Fmt0(number, std::max(digits, static_cast<int>(std::to_string(number).size())));
    };
    return padded(page) + "/" + padded(pages);
}

CounterBar* Board::counterBar(Vec2 at) { return put(make<CounterBar>(), at, 10); }

AvatarLoader* Board::head(Vec2 at, int playerId, MyLabelTTF* name, Size size) {
    auto* head = put(make<AvatarLoader>(size), at, 10);
    head->SetAliasLabel(name);
    if (lookUpPlayer)
        lookUpPlayer(playerId,
                     weakly(head, [head](const std::string& name, int index) { head->DoLoad(index, name); }));
    return head;
}

Tabs::Tabs(std::vector<ToggleItem*> items, std::function<void(int)> chosen)
    : MyMenu({items.begin(), items.end()}), chosen_(std::move(chosen)), items_(std::move(items)) {
    for (int i = 0; i < static_cast<int>(items_.size()); ++i)
        items_[i]->setCallback([this, i](MenuItem*) {
            if (i == current_) return show(i);  // the tap has flipped it
            SoundFactory::OnTab();
            choose(i);
        });
    show(0);
}

void Tabs::setPages(const std::vector<Board>& pages) {
    pages_.clear();
    for (const Board& page : pages) pages_.push_back(page.node());
    show(current_);
}

void Tabs::show(int index) {
    current_ = index;
    for (int i = 0; i < static_cast<int>(pages_.size()); ++i)
        if (pages_[i]) pages_[i]->setVisible(i == index);
    for (int i = 0; i < static_cast<int>(items_.size()); ++i) items_[i]->setIndex(i == index);
}

void Tabs::choose(int index) {
    show(index);
    if (chosen_) chosen_(index);
}

CounterBar::CounterBar() {
    auto* frame = make<Sprite>("experience_background.png");
    add(frame);
    auto* bar = make<Sprite>("progress.png");
    whole_ = bar->size();
    add(filled_ = make<ClipBox>(whole_), 1);
    filled_->setPosition(-whole_.w / 2, -whole_.h / 2);
    bar->setPosition(whole_.w / 2, whole_.h / 2);
    filled_->add(bar);
    add(label_ = make<MyLabelTTF>("", FN_HAIBAO, 18), 2);
    label_->SetStoke(kInk, 2);
}

void CounterBar::set(int64_t count, int64_t most, const std::string& words) {
    const int64_t percent = most > 0 ? std::clamp<int64_t>(count * 100 / most, 0, 100) : 0;
    filled_->setSize({whole_.w * percent / 100, whole_.h});
    label_->SetString(words.empty() ? std::to_string(count) + "/" + std::to_string(most) : words);
}

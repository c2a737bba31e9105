#include "engine/Menu.h"

#include <algorithm>

// ---- items

MenuItem::MenuItem(Callback callback) : callback_(std::move(callback)) {
    setAnchor({0.5f, 0.5f});
    setOpacityInherited(true);
}

void MenuItem::setEnabled(bool on) { enabled_ = on; }
void MenuItem::selected() { selected_ = true; }
void MenuItem::unselected() { selected_ = false; }

void MenuItem::activate() {
    if (!enabled_ || !callback_) return;
    const Ref<MenuItem> held = this;
    const Callback callback = callback_;  // it may replace itself
    callback(this);
}

bool MenuItem::hit(Vec2 world) const { return contains(world); }

void MenuItem::onExit() {
    if (auto* menu = dynamic_cast<Menu*>(parent()); menu && menu->selectedItem() == this)
        menu->dropSelection();
    Node::onExit();
}

Node::Description MenuItem::describe() const { return {"button", "", true, enabled_}; }

ImageItem::ImageItem(Node* normal, Node* pressed, Node* disabled, Callback callback)
    : MenuItem(std::move(callback)) {
    setImages(normal, pressed, disabled);
}

static Node* pictureOrNone(const std::string& name) { return name.empty() ? nullptr : make<Sprite>(name); }

ImageItem::ImageItem(const std::string& normal, const std::string& pressed, const std::string& disabled,
                     Callback callback)
    : ImageItem(pictureOrNone(normal), pictureOrNone(pressed), pictureOrNone(disabled), std::move(callback)) {
}

void ImageItem::setImages(Node* normal, Node* pressed, Node* disabled) {
    const Ref<Node> next[] = {normal, pressed, disabled};
    for (auto& image : images_)
        if (image && std::find(next, next + 3, image) == next + 3) remove(image);
    for (int i = 0; i < 3; ++i) {
        images_[i] = next[i];
        if (!next[i]) continue;
        if (next[i]->parent() != this) add(next[i]);  // one picture may stand for several states
        next[i]->setPlacedByCorner(true);
        next[i]->setPosition(0, 0);
    }
    if (normal) setSize(normal->size());
    showState();
}

void ImageItem::showState() {
    const auto& [normal, pressed, disabled] = images_;
    Node* shown = normal;
    if (!isEnabled()) shown = disabled ? disabled : pressed ? pressed : normal;
    else if (isSelected() && pressed) shown = pressed;
    for (auto& image : images_)
        if (image) image->setVisible(image == shown);
}

void ImageItem::setEnabled(bool on) {
    MenuItem::setEnabled(on);
    showState();
}

void ImageItem::selected() {
    MenuItem::selected();
    showState();
}

void ImageItem::unselected() {
    MenuItem::unselected();
    showState();
}

ToggleItem::ToggleItem(std::vector<MenuItem*> items, Callback callback) : MenuItem(std::move(callback)) {
    for (MenuItem* item : items) {
        if (!item) continue;
        items_.push_back(item);
        item->setPlacedByCorner(true);
        item->setPosition(0, 0);
        add(item);
    }
    setIndex(0);
}

void ToggleItem::setIndex(int index) {
    if (index < 0 || index >= int(items_.size())) return;
    index_ = index;
    for (auto& item : items_) item->setVisible(item == current());
    setSize(current()->size());
}

MenuItem* ToggleItem::current() const { return items_.empty() ? nullptr : items_[size_t(index_)].get(); }

void ToggleItem::setEnabled(bool on) {
    MenuItem::setEnabled(on);
    for (auto& item : items_) item->setEnabled(on);
}

void ToggleItem::selected() {
    MenuItem::selected();
    if (current()) current()->selected();
}

void ToggleItem::unselected() {
    MenuItem::unselected();
    if (current()) current()->unselected();
}

void ToggleItem::activate() {
    if (isEnabled() && !items_.empty()) setIndex((index_ + 1) % int(items_.size()));
    MenuItem::activate();
}

// ---- menu

Menu::Menu(std::vector<MenuItem*> items) {
    setTouchMode(TouchMode::OneOnly);
    for (MenuItem* item : items)
        if (item) add(item);
}

void Menu::setEnabled(bool on) {
    enabled_ = on;
    for (const auto& child : std::vector(children()))
        if (auto* item = dynamic_cast<MenuItem*>(child.get())) item->setEnabled(on);
}

MenuItem* Menu::itemAt(const Touch& touch) {
    for (const auto& child : children()) {
        auto* item = dynamic_cast<MenuItem*>(child.get());
        if (item && item->isVisible() && item->isEnabled() && item->hit(touch.location)) return item;
    }
    return nullptr;
}

/// Also with a gray item, or while another finger is followed.
bool Menu::covers(Vec2 at) const {
    return std::ranges::any_of(children(), [at](const Ref<Node>& child) {
        auto* item = dynamic_cast<const MenuItem*>(child.get());
        return item && item->isVisible() && item->hit(at);
    });
}

void Menu::dropSelection() {
    if (const Ref<MenuItem> item = std::exchange(selected_, {})) item->unselected();
}

bool Menu::touchBegan(const Touch& touch) {
    if (tracking_ || !enabled_) return false;
    selected_ = itemAt(touch);
    if (!selected_) return false;
    tracking_ = true;
    selected_->selected();
    return true;
}

void Menu::touchMoved(const Touch& touch) {
    if (!tracking_) return;
    const Ref<MenuItem> now = itemAt(touch);
    if (now == selected_) return;
    dropSelection();
    selected_ = now;
    if (now) now->selected();
}

void Menu::touchEnded(const Touch&) {
    if (!tracking_) return;
    const Ref<Menu> held = this;
    const Ref<MenuItem> item = selected_;
    dropSelection();
    if (item) item->activate();
    tracking_ = false;
}

void Menu::touchCancelled(const Touch&) {
    dropSelection();
    tracking_ = false;
}

void Menu::onExit() {
    dropSelection();
    tracking_ = false;
    Layer::onExit();
}

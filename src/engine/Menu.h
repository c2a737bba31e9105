// Things to press. A Menu follows one touch at a time and gives it to the first fitting item.
#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

class MenuItem : public Node {
 public:
    using Callback = std::function<void(MenuItem*)>;
    explicit MenuItem(Callback callback = {});
    void setCallback(Callback callback) { callback_ = std::move(callback); }
    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool on);
    /// All it does is to close something: who closes one thing may close the next by a hasty tap.
    bool closes() const { return closes_; }
    void setCloses(bool on) { closes_ = on; }
    bool isSelected() const { return selected_; }
    virtual void selected();
    virtual void unselected();
    virtual void activate();  // calls back when enabled
    virtual bool hit(Vec2 world) const;
    void onExit() override;  // a pressed item that leaves is released and forgotten
    Description describe() const override;

 private:
    Callback callback_;
    bool enabled_ = true, selected_ = false, closes_ = false;
};

/// Normal, pressed and disabled pictures; one picture may serve for several states.
class ImageItem : public MenuItem {
 public:
    ImageItem(Node* normal, Node* pressed = nullptr, Node* disabled = nullptr, Callback callback = {});
    ImageItem(const std::string& normal, const std::string& pressed, const std::string& disabled = "",
              Callback callback = {});
    Node* normal() const { return images_[0]; }
    Node* pressed() const { return images_[1]; }
    Node* disabled() const { return images_[2]; }
    void setImages(Node* normal, Node* pressed, Node* disabled);
    void setEnabled(bool on) override;
    void selected() override;
    void unselected() override;

 private:
    void showState();
    Ref<Node> images_[3];
};

/// Shows one of several items; a tap goes to the next one and then calls back.
class ToggleItem : public MenuItem {
 public:
    ToggleItem(std::vector<MenuItem*> items, Callback callback = {});
    int index() const { return index_; }
    void setIndex(int index);  // calls nothing
    MenuItem* current() const;
    const std::vector<Ref<MenuItem>>& items() const { return items_; }
    void setEnabled(bool on) override;
    void selected() override;
    void unselected() override;
    void activate() override;

 private:
    std::vector<Ref<MenuItem>> items_;
    int index_ = 0;
};

class Menu : public Layer {
 public:
    explicit Menu(std::vector<MenuItem*> items = {});
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool on);  // sets all items
    bool isTracking() const { return tracking_; }
    MenuItem* selectedItem() const { return selected_; }
    void dropSelection();  // releases the pressed item without activation
    /// The item under a point: the first in child order that is visible, enabled and hit.
    virtual MenuItem* itemAt(const Touch& touch);
    bool covers(Vec2 at) const override;

    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;
    void onExit() override;

 protected:
    Ref<MenuItem> selected_;
    bool tracking_ = false, enabled_ = true;
};

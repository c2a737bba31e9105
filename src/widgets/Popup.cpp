#include "widgets/Popup.h"

#include "widgets/MyPageList.h"

Popup::Popup(const std::string& background) : Sprite(background) {
    setVisible(false);
    setTouchMode(TouchMode::One);
}

void Popup::write(const std::vector<Line>& lines) {
    removeAll();
    for (const Line& line : lines) {
        auto* label = make<MyLabelTTF>(line.text, FN_HEITI, line.size, line.box, Align::Left, line.valign);
        label->setColor(kInk);
        label->setPosition(line.at);
        add(label, 10);
    }
}

void Popup::showAt(Vec2 middle) {
    setPosition(middle);
    setVisible(true);
}

void Popup::showBeside(const ICellRenderer* cell) {
    const auto* list = cell->list();
    const Vec2 at = cell->position(), origin = list->position();
    const Size half = list->cellSize() * 0.5f, own = size();
    const Vec2 middle{at.x < 0 ? origin.x + at.x + half.w + own.w / 2 : origin.x + at.x - half.w - own.w / 2,
                      at.y < 0 ? own.h / 2 : origin.y + at.y + half.h - own.h / 2};
    showAt(parent()->worldToLocal(list->parent()->localToWorld(middle)));
}

bool Popup::touchBegan(const Touch&) {
    setVisible(false);
    return false;  // beside the sheet the touch goes on to whatever it was meant for
}

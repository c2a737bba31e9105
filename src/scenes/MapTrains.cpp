#include "scenes/MapTrains.h"

#include <algorithm>

#include "foundation/Func.h"
#include "player/GamePlayer.h"
#include "scenes/RouteProgress.h"

static constexpr float kNameAbove = 26;  // the middle of a train

std::string trainPicture(int heading) { return "train100" + Func::Fmt0(heading, 2) + ".png"; }

std::vector<Vec2> routePoints(const std::vector<int>& stations) {
    std::vector<Vec2> points;
    for (const int id : stations)
        if (const auto* row = StaticMgr::GetStation(id))
            points.push_back(MapGeometry::kOrigin + Vec2{float(row->x), float(row->y)});
    return points;
}

void drawLeg(Shapes& lines, Vec2 from, Vec2 to, float width) {
    lines.line(from, to, 5.5f * width, kInk);
    lines.line(from, to, 3.5f * width, kGold);
}

bool ClipLineInRect(Vec2 a, Vec2 b, const Rect& box, Vec2& from, Vec2& to) {
    const Vec2 way = b - a;
    float first = 0, last = 1;
    const auto cut = [&](float start, float step, float low, float high) {
        if (step == 0) return start >= low && start <= high;
        const float one = (low - start) / step, other = (high - start) / step;
        first = std::max(first, std::min(one, other));
        last = std::min(last, std::max(one, other));
        return first <= last;
    };
    if (!cut(a.x, way.x, box.x, box.right()) || !cut(a.y, way.y, box.y, box.top())) return false;
    from = a + way * first;
    to = a + way * last;
    return true;
}

MapTrains::MapTrains(Node* lines, Node* icons) {
    lines->add(lines_ = make<Shapes>());
    icons->add(menu_ = make<MyMenu>(), 20);
}

void MapTrains::setVisible(bool on) {
    lines_->setVisible(on);
    menu_->setVisible(on);
}

void MapTrains::draw(const Railway& railway, const MapGeometry& map, bool tappable) {
    lines_->clear();
    menu_->setTouchMode(tappable ? TouchMode::OneOnly : TouchMode::None);
    std::erase_if(icons_, [&](auto& entry) {
        const bool gone = !railway.GetTrainDataByID(entry.first);
        if (gone && entry.second) entry.second->removeFromParent();  // one that never ran has no icon
        return gone;
    });
    // A screen further on each side: the map may move before the next time.
    const Rect screen{-map.root().x - map.screen.w, -map.root().y - map.screen.h, 3 * map.screen.w,
                      3 * map.screen.h};
    const float size = std::clamp(map.scale, 0.4f, 1.f);  // from afar a great railway would cover the country
    const auto now = static_cast<double>(Func::GetServerTm());
    for (const TrainData& train : railway.trains()) {
        std::optional<RoutePlace> place;
        if (!train.isOnIdleRuns() && train.IsRunning()) {
            const std::vector<Vec2> stops = routePoints(train.route);
            place = placeOnRoute(stops, journeyProgress(train.train.DepartTm, train.train.ArriveTm, now));
            for (size_t i = 1; i < stops.size(); ++i)
                if (Vec2 from, to;
                    ClipLineInRect(map.inRoot(stops[i - 1]), map.inRoot(stops[i]), screen, from, to) &&
                    from != to)
                    drawLeg(*lines_, from, to, size);
        }
        Ref<MyButton>& icon = icons_[train.id()];
        if (icon) icon->setVisible(place.has_value());
        if (!place) continue;
        if (!icon) {
            icon = make<MyButton>(make<Sprite>(), nullptr, nullptr,
                                  [id = train.id()] { hub().SwitchTrain(id); });
            icon->SetText0("", FN_HEITI, 13, 0);
            icon->SetTextColor(kGold);
            icon->GetLabel()->SetBk();
            icon->SetTouchChild(true);
            menu_->add(icon);
        }
        auto* picture = static_cast<Sprite*>(icon->normal());
        picture->setFrame(trainPicture(place->heading));
        icon->setSize(picture->size());
        icon->GetLabel()->SetString(train.name());
        icon->GetLabel()->setPosition(picture->size().w / 2, picture->size().h / 2 + kNameAbove);
        icon->setPosition(map.inRoot(place->at));
        icon->setScale(0.5f + size / 2);
    }
}

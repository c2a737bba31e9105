#include "scenes/PlannedRoute.h"

#include <algorithm>

#include "data/FuncRailway.h"
#include "foundation/Func.h"
#include "scenes/MapTrains.h"
#include "scenes/RouteProgress.h"

namespace {

constexpr int64_t kPreviewSpeed = 480;  // times that of the real journey
constexpr float kWaveSpeed = 264;       // design units a second

}  // namespace

PlannedRoute::PlannedRoute(Node* scaled, Node* flat) {
    scaled->add(legs_ = make<Shapes>(), 10);
    flat->add(range_ = make<Shapes>(), 10);
    flat->add(preview_ = make<Sprite>(), 15);
    clear();
}

void PlannedRoute::clear() {
    stops_.clear();
    legs_->clear();
    range_->clear();
    preview_->setVisible(false);
}

void PlannedRoute::show(const Railway& railway, const TrainData& train) {
    clear();
    stops_ = routePoints(train.route);
    legsScale_ = 0;
    reach_ = static_cast<float>(train.GetTrainRange(railway));
    const std::vector<int>& goods = railway.GetVecLoadGoods(train.id());
    const GoodsData* first = goods.empty() ? nullptr : railway.goods().find(goods[0]);
    const std::vector<Vec2> aim = routePoints({first ? int(first->goods.EndStationID) : InvalidID});
    aim_ = aim.empty() ? Vec2{} : aim[0];
    start_ = Func::GetServerTm();
    duration_ = Func::GetFlyTime(railway, train) / kPreviewSpeed;
}

void PlannedRoute::update(float seconds, const MapGeometry& map) {
    if (stops_.empty()) return;
    if (legsScale_ != map.scale) drawLegs(map.scale);
    drawRange(seconds, map);
    std::optional<RoutePlace> place = placeOnRoute(
        stops_, journeyProgress(double(start_), double(start_ + duration_), double(Func::GetServerTm())));
    if (!place && aim_ != Vec2{}) place = {stops_[0], headingBetween(stops_[0], aim_)};
    preview_->setVisible(place.has_value());
    if (!place) return;
    preview_->setFrame(trainPicture(place->heading));
    preview_->setPosition(map.inRoot(place->at));
}

/// They grow with the map, but never get too thin to see.
void PlannedRoute::drawLegs(float scale) {
    legsScale_ = scale;
    legs_->clear();
    const auto height = [](Vec2 at) { return Vec2{at.x, MapGeometry::kPicture.h - at.y}; };
    for (size_t i = 1; i < stops_.size(); ++i)
        drawLeg(*legs_, height(stops_[i - 1]), height(stops_[i]), std::max(1.f, 0.7f / scale));
}

void PlannedRoute::drawRange(float seconds, const MapGeometry& map) {
    const Vec2 centre = map.inRoot(stops_.back());
    const float radius = reach_ * map.scale;
    range_->clear();
    range_->circle(centre, radius, 6, kWhite.withAlpha(170));
    range_->circle(centre, radius, 2.5f, {240, 120, 40});

    // A dashed circle grows from the station to the ring, again and again.
    wave_ = wave_ < radius ? std::min(wave_ + kWaveSpeed * seconds, radius) : 0;
    if (wave_ <= 0) return;
    const float step =
        std::clamp(std::floor(360 / (2 * float(M_PI) * wave_ / 3)), 3.f, 20.f) * float(M_PI) / 180;
    const auto point = [&](float angle) { return centre + Vec2{std::sin(angle), std::cos(angle)} * wave_; };
    for (float angle = 0; angle + step < 2 * float(M_PI); angle += 2 * step)
        range_->line(point(angle), point(angle + step), 1, kWhite.withAlpha(128));
}

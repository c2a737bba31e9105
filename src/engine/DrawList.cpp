#include "engine/DrawList.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/Glyphs.h"

namespace {

// Square units. Less saves nothing against the search and the further quads.
constexpr float kWorthCovering = 8000, kWorthCutting = 2000;

float area(const Rect& box) { return box.w * box.h; }

Rect shrunk(const Rect& box, float by) { return {box.x + by, box.y + by, box.w - 2 * by, box.h - 2 * by}; }

Rect common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.f, std::min(a.right(), b.right()) - x),
            std::max(0.f, std::min(a.top(), b.top()) - y)};
}

Rect around(const Vec2 (&p)[4]) {
    const float left = std::min(std::min(p[0].x, p[1].x), std::min(p[2].x, p[3].x));
    const float right = std::max(std::max(p[0].x, p[1].x), std::max(p[2].x, p[3].x));
    const float low = std::min(std::min(p[0].y, p[1].y), std::min(p[2].y, p[3].y));
    const float high = std::max(std::max(p[0].y, p[1].y), std::max(p[2].y, p[3].y));
    return {left, low, right - left, high - low};
}

using Vertex = DrawList::Vertex;

bool isUpright(const Vertex* v, Vec2 Vertex::* p) {
    return (v[0].*p).y == (v[1].*p).y && (v[2].*p).y == (v[3].*p).y && (v[0].*p).x == (v[2].*p).x &&
           (v[1].*p).x == (v[3].*p).x;
}

/// Cuts an upright quad where `axis` is `at`. Returns the piece below or above that; the quad keeps the
/// other.
std::array<Vertex, 4> cutOff(std::array<Vertex, 4>& quad, float Vec2::* axis, float at, bool above) {
    const Vertex from = quad[0], to = quad[3];
    const float pixel =
        std::lerp(from.pixel.*axis, to.pixel.*axis, (at - from.at.*axis) / (to.at.*axis - from.at.*axis));
    auto piece = quad;
    for (size_t i = 0; i < 4; ++i) {
        Vertex& moved = (quad[i].at.*axis > at) == above ? quad[i] : piece[i];
        moved.at.*axis = at;
        moved.pixel.*axis = pixel;
    }
    return piece;
}

/// The corners of a box after a transform.
struct Placed {
    Vec2 at[4];
    Placed(const Transform& t, const Rect& box) {
        const Vec2 alongX{t.a * box.w, t.b * box.w}, alongY{t.c * box.h, t.d * box.h};
        at[0] = t.apply({box.x, box.y});
        at[1] = at[0] + alongX;
        at[2] = at[0] + alongY;
        at[3] = at[1] + alongY;
    }
};

}  // namespace

DrawList::Vertex* DrawList::Quads::add(size_t count) {
    if (size_ + count > room_) {
        room_ = std::max<size_t>(1024, (size_ + count) * 2);
        auto larger = std::make_unique_for_overwrite<Vertex[]>(room_ * 4);
        std::copy_n(vertices_.get(), size_ * 4, larger.get());
        vertices_ = std::move(larger);
    }
    return (*this)[std::exchange(size_, size_ + count)];
}

void DrawList::build(Node& scene, Size screen) {
    quads_.clear();
    covers_.clear();
    Texture::startFrame();
    batches_.clear();
    runs_.clear();
    clips_.clear();
    const auto& disc = GlyphCache::current()->disc(100);
    white_ = disc.page;
    const Vec2 middle = disc.pixels.centre();
    whitePixels_ = {middle.x, middle.y, 0, 0};
    state_ = {};
    state_.scissor = {0, 0, screen.w, screen.h};
    visit(scene, {}, 1);
    Texture::readDrawn();
    cutCovered();
    sort();
}

void DrawList::visit(Node& node, const Transform& parent, float fade) {
    if (!node.visible_) return;
    const Transform world = parent * node.asDrawn();
    const float alpha = node.opacity_ == 255 ? fade : fade * float(node.opacity_) / 255;
    const float childFade = node.fadesChildren_ ? alpha : fade;
    const auto enter = [&] {
        world_ = world;
        alpha_ = alpha;
    };
    enter();
    if (!node.beginSubtree(*this)) return;
    auto child = node.children_.begin();
    const auto end = node.children_.end();
    for (; child != end && (*child)->z_ < 0; ++child) visit(**child, world, childFade);
    enter();
    node.draw(*this);
    for (; child != end; ++child) visit(**child, world, childFade);
    node.endSubtree(*this);
}

bool DrawList::sees(const Rect& box) const {
    return around(Placed(world_, box).at).intersects(state_.scissor);
}

Color DrawList::faded(Color color) const {
    const float alpha = alpha_ * float(color.a) / 255;
    if (alpha >= 1) return color;
    const auto scaled = [&](uint8_t part) { return uint8_t(float(part) * alpha + 0.5f); };
    return {scaled(color.r), scaled(color.g), scaled(color.b), scaled(255)};
}

/// The last batch of the present state that nothing drawn since lies over; else a new one.
size_t DrawList::batchFor(const Rect& around) const {
    constexpr size_t kLookBack = 8;
    const size_t end = batches_.size();
    for (size_t i = end; i-- > 0 && end - i <= kLookBack;) {
        if (batches_[i].state == state_) return i;
        // Whatever writes the stencil keeps its place.
        if (state_.pass != Pass::Picture || batches_[i].state.pass != Pass::Picture) break;
        if (batches_[i].around.intersects(around)) break;
    }
    return end;
}

DrawList::Vertex* DrawList::grow(Texture* texture, const Rect& around) {
    texture->willBeDrawn(std::abs(world_.a * world_.d - world_.b * world_.c));
    state_.texture = texture;
    const size_t index = batchFor(around);
    if (index == batches_.size()) batches_.push_back({state_, 0, 0, around});
    Batch& batch = batches_[index];
    const float x = std::min(batch.around.x, around.x), y = std::min(batch.around.y, around.y);
    batch.around = {x, y, std::max(batch.around.right(), around.right()) - x,
                    std::max(batch.around.top(), around.top()) - y};
    if (runs_.empty() || runs_.back().batch != index) runs_.push_back({index, uint32_t(quads_.size()), 0});
    ++runs_.back().count;
    return quads_.add();
}

void DrawList::cutCovered() {
    if (covers_.empty()) return;
    next_.clear();
    std::span<const Cover> later = covers_;
    for (Run& run : runs_) {
        const auto first = uint32_t(next_.size());
        const bool isStencil = batches_[run.batch].state.pass != Pass::Picture;
        for (size_t i = run.first; i < run.first + run.count; ++i) {
            if (!later.empty() && later.front().quad == i) later = later.subspan(1);
            addUncovered(quads_[i], later.first(isStencil ? 0 : later.size()));
        }
        run = {run.batch, first, uint32_t(next_.size()) - first};
    }
    std::swap(quads_, next_);
}

void DrawList::addUncovered(const Vertex* quad, std::span<const Cover> covers) {
    const Rect place = covers.empty() ? Rect{} : around({quad[0].at, quad[1].at, quad[2].at, quad[3].at});
    for (size_t i = 0; i < covers.size(); ++i) {
        const Rect& box = covers[i].box;
        if (box.contains({place.x, place.y}) && box.contains({place.right(), place.top()})) return;
        if (area(place) < kWorthCutting || area(common(place, box)) < kWorthCutting ||
            !isUpright(quad, &Vertex::at) || !isUpright(quad, &Vertex::pixel))
            continue;
        std::array rest{quad[0], quad[1], quad[2], quad[3]};
        const auto keep = [&](float Vec2::* axis, float at, bool above) {
            const auto [low, high] = std::minmax(rest[0].at.*axis, rest[3].at.*axis);
            if (low < at && at < high)
                addUncovered(cutOff(rest, axis, at, above).data(), covers.subspan(i + 1));
        };
        keep(&Vec2::y, box.y, false);
        keep(&Vec2::y, box.top(), true);
        keep(&Vec2::x, box.x, false);
        keep(&Vec2::x, box.right(), true);
        return;
    }
    std::copy_n(quad, 4, next_.add());
}

/// Brings the quads of each batch together.
void DrawList::sort() {
    for (const Run& run : runs_) batches_[run.batch].count += run.count;
    uint32_t first = 0;
    for (Batch& batch : batches_) {
        batch.first = first;
        first += batch.count;
    }
    if (runs_.size() == batches_.size()) return;  // they are
    next_.clear();
    next_.add(quads_.size());
    for (const Run& run : runs_) {
        uint32_t& to = batches_[run.batch].first;
        std::copy_n(quads_[run.first], size_t(run.count) * 4, next_[to]);
        to += run.count;
    }
    for (Batch& batch : batches_) batch.first -= batch.count;
    std::swap(quads_, next_);
}

void DrawList::quad(Texture* texture, const Rect& pixels, const Rect& to, Color color) {
    const Placed placed(world_, to);
    const Rect place = around(placed.at);
    if (!place.intersects(state_.scissor)) return;
    const Color tint = faded(color);
    if (!texture || tint.a == 0) return;
    Vertex* v = grow(texture, place);
    v[0] = {placed.at[0], {pixels.x, pixels.top()}, tint};
    v[1] = {placed.at[1], {pixels.right(), pixels.top()}, tint};
    v[2] = {placed.at[2], {pixels.x, pixels.y}, tint};
    v[3] = {placed.at[3], {pixels.right(), pixels.y}, tint};

    if (area(place) >= kWorthCovering && tint.a == 255) noteCover(*texture, pixels, to);
}

/// Of the last quad.
void DrawList::noteCover(const Texture& texture, const Rect& pixels, const Rect& to) {
    if (world_.b != 0 || world_.c != 0 || state_.level || state_.pass != Pass::Picture) return;
    const Rect part = texture.opaquePart(pixels);
    if (part.w <= 0 || part.h <= 0) return;
    const float perX = to.w / pixels.w, perY = to.h / pixels.h;
    const Placed placed(world_, {to.x + (part.x - pixels.x) * perX, to.y + (pixels.top() - part.top()) * perY,
                                 part.w * perX, part.h * perY});
    // Corners and scissors are rounded on their way to the screen.
    const Rect box = common(shrunk(around(placed.at), 0.1f), shrunk(state_.scissor, clips_.empty() ? 0 : 2));
    if (area(box) >= kWorthCutting) covers_.push_back({quads_.size() - 1, box});
}

void DrawList::quad(Texture* texture, const Corners& pixels, const Corners& to, Color color) {
    const Vec2 at[4] = {world_.apply(to[0]), world_.apply(to[1]), world_.apply(to[2]), world_.apply(to[3])};
    const Color tint = faded(color);
    const Rect place = around(at);
    if (!texture || tint.a == 0 || !place.intersects(state_.scissor)) return;
    Vertex* v = grow(texture, place);
    for (int i = 0; i < 4; ++i) v[i] = {at[i], pixels[i], tint};
}

void DrawList::fill(const Rect& box, Color color) {
    const bool isBlack = color.r == 0 && color.g == 0 && color.b == 0,
               upright = world_.b == 0 && world_.c == 0;
    if (!isBlack || !upright || !clips_.empty() ||
        common(around(Placed(world_, box).at), state_.scissor) != state_.scissor)
        return quad(white_, whitePixels_, box, color);
    // A black veil over the whole screen: drawing all below it darker gives the same picture, for no pixel
    // more.
    const unsigned left = 255u - faded(color).a;
    for (Vertex& vertex : std::span(quads_[0], quads_.size() * 4)) {
        Color& tint = vertex.color;
        for (uint8_t* part : {&tint.r, &tint.g, &tint.b}) *part = uint8_t((*part * left + 127) / 255);
    }
}

void DrawList::clipToBox(const Rect& box) {
    clips_.push_back(state_);
    const Transform& t = world_;
    if ((t.b == 0 && t.c == 0) || (t.a == 0 && t.d == 0)) {
        state_.scissor = common(state_.scissor, around(Placed(t, box).at));
        return;
    }
    // A turned box is no scissor rectangle.
    state_.pass = Pass::Mark;
    alpha_ = 1;
    fill(box, kWhite);
    state_.pass = Pass::Picture;
    ++state_.level;
}

void DrawList::clipToPicture(Node* stencil, bool inverted) {
    clips_.push_back(state_);
    if (!stencil) return;
    if (inverted) wholeScreen(Pass::Mark);
    state_.pass = inverted ? Pass::Unmark : Pass::Mark;
    visit(*stencil, world_, 1);
    state_.pass = Pass::Picture;
    ++state_.level;
}

void DrawList::endClip() {
    const bool stencilled = state_.level != clips_.back().level;
    state_ = clips_.back();
    clips_.pop_back();
    if (stencilled) wholeScreen(Pass::Unmark);
}

void DrawList::wholeScreen(Pass pass) {
    const Transform world = std::exchange(world_, {});
    const float alpha = std::exchange(alpha_, 1.f);
    state_.pass = pass;
    fill(state_.scissor, kWhite);
    state_.pass = Pass::Picture;
    world_ = world;
    alpha_ = alpha;
}

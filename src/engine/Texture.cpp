#include "engine/Texture.h"

#include <GLES2/gl2.h>
#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <thread>

#include "base/Log.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Image.h"
#include "engine/Render.h"

namespace {

constexpr int kCell = 8;  // pixels

// Never destroyed: sprites of globals may outlive everything else.
std::set<Texture*>& living() {
    static auto* all = new std::set<Texture*>;
    return *all;
}

/// One line for each bad picture, however often it is asked for.
void complain(const std::string& picture, const std::string& why) {
    static auto* told = new std::set<std::string>;
    if (told->insert(picture).second) log("picture \"" + picture + "\": " + why);
}

/// Of a texture's sides, on this graphics chip: 2048 pixels on older ones.
int longestSide() {
    GLint pixels = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &pixels);
    return pixels;
}

/// Each pixel the mean of four. RGB 565.
std::vector<uint16_t> halved(const uint16_t* row, int w, int h) {
    const auto mean = [](int a, int b) { return (a & b) + (((a ^ b) & 0xf7de) >> 1); };
    std::vector<uint16_t> half;
    half.reserve(size_t(w / 2) * size_t(h / 2));
    for (int y = 0; y < h / 2; ++y, row += 2 * w)
        for (int x = 0; x < w / 2 * 2; x += 2)
            half.push_back(uint16_t(mean(mean(row[x], row[x + 1]), mean(row[x + w], row[x + w + 1]))));
    return half;
}

}  // namespace

// ---- texture

Texture::Texture(Image&& image, Format format)
    : w_(image.w),
      h_(image.h),
      finest_(image.sharpness),
      size_(image.size()),
      format_(format),
      pixels_(std::move(image.pixels)) {
    living().insert(this);
    autorelease();
    findOpaqueCells();
}

void Texture::findOpaqueCells() {
    if (format_ != Format::Rgba || pixels_.empty()) return;
    const int columns = w_ / kCell, rows = h_ / kCell;
    opaqueCells_.resize(size_t(columns) * rows);
    for (int cell = 0; cell < columns * rows; ++cell) {
        const uint32_t* line = &pixels_[(size_t(cell / columns) * w_ + cell % columns) * kCell];
        uint32_t all = ~0u;
        for (int y = 0; y < kCell; ++y)
            for (int x = 0; x < kCell; ++x) all &= line[size_t(y) * w_ + x];
        opaqueCells_[cell] = all >> 24 == 255;
    }
}

Rect Texture::opaquePart(const Rect& part) const {
    if (format_ == Format::Opaque) return part;
    if (opaqueCells_.empty()) return {};
    const int columns = w_ / kCell;
    const float pixel = size_.w / float(w_), cell = pixel * kCell;
    const Rect within{part.x / cell, part.y / cell, part.w / cell, part.h / cell};
    const auto isOpaque = [&](int x, int y, int endX, int endY) {
        if (float(x + 1) < within.x || float(y + 1) < within.y || float(endX - 1) > within.right() ||
            float(endY - 1) > within.top() || x < 0 || y < 0 || endX > columns || endY > h_ / kCell)
            return false;
        for (int row = y; row < endY; ++row)
            for (int column = x; column < endX; ++column)
                if (!opaqueCells_[size_t(row) * columns + column]) return false;
        return true;
    };
    int x = int(within.centre().x), y = int(within.centre().y), endX = x + 1, endY = y + 1;
    if (!isOpaque(x, y, endX, endY)) return {};
    for (int span = 0; span != endX - x + endY - y;) {  // each side moves outwards while it can
        span = endX - x + endY - y;
        x -= isOpaque(x - 1, y, x, endY);
        endX += isOpaque(endX, y, endX + 1, endY);
        y -= isOpaque(x, y - 1, endX, y);
        endY += isOpaque(x, endY, endX, endY + 1);
    }
    // Smoothing mixes the outermost pixels with those beyond.
    const float left = std::max(part.x, float(x) * cell + pixel),
                top = std::max(part.y, float(y) * cell + pixel);
    return {left, top, std::min(part.right(), float(endX) * cell - pixel) - left,
            std::min(part.top(), float(endY) * cell - pixel) - top};
}

Texture::~Texture() {
    living().erase(this);
    if (handle_ && render::isOpen()) glDeleteTextures(1, &handle_);
}

Texture* Texture::fromPixels(int w, int h, const void* rgba) {
    Image image{w, h, std::vector<uint32_t>(size_t(w) * h)};
    std::memcpy(image.pixels.data(), rgba, image.pixels.size() * 4);
    image.premultiply();
    return fromImage(std::move(image));
}

Texture* Texture::fromImage(Image&& image) {
    const Format format = image.is16Bit ? Format::Opaque : Format::Rgba;
    return new Texture(std::move(image), format);
}

Texture* Texture::fromFile(const std::string& path, Image&& header) {
    auto* texture = new Texture(std::move(header), Format::Rgba);
    texture->setSource(path);
    texture->comesWhenDrawn_ = texture->isPacked_ = true;
    return texture;
}

void Texture::setSource(std::string file, std::string encoded) {
    file_ = std::move(file);
    encoded_ = std::move(encoded);
}

void Texture::readDrawn() {
    constexpr size_t kTogether = 8;              // each takes memory
    constexpr float kSharpenedAFrame = 250'000;  // square units; a surface takes them in slowly
    const auto area = [](const Texture* texture) { return texture->size_.w * texture->size_.h; };
    const auto longest = float(longestSide());
    float sharpened = 0;
    std::vector<Texture*> all;
    for (Texture* texture : living()) {
        const float pixels = std::sqrt(texture->shownArea_) * render::pixelsPerUnit();
        // Between the two, whoever zooms has none read again and again.
        int wanted = pixels > (texture->sharpness_ == 2 ? 1 : 1.25f) ? texture->finest_ : 1;
        if (std::max(texture->size_.w, texture->size_.h) * 2 > longest) wanted = 1;
        const bool isOther = texture->comesWhenDrawn_ && wanted != texture->sharpness_;
        if (pixels == 0 || !(texture->isPacked_ || isOther)) continue;
        if (wanted == 2 && sharpened + area(texture) > kSharpenedAFrame &&
            (sharpened > 0 || texture->isPacked_)) {
            render::invalidate();  // a later frame sharpens it
            if (!texture->isPacked_) continue;
            wanted = 1;
        }
        if (wanted == 2) sharpened += area(texture);
        texture->sharpness_ = wanted;
        all.push_back(texture);
    }
    std::ranges::sort(all, {}, area);  // the surface takes in the small ones while the large ones are decoded
    std::deque<std::future<Image>> coming;
    for (size_t i = 0, next = 0; i < all.size(); ++i) {
        for (; next < std::min(i + kTogether, all.size()); ++next)
            coming.push_back(std::async([it = all[next]] {
                const bool isFile = it->encoded_.empty();
                return Image::decodeForDrawing(isFile ? files::readPath(it->file_) : it->encoded_,
                                               it->sharpness_);
            }));
        all[i]->pack();
        all[i]->unpack(coming.front().get());
        coming.pop_front();
    }
}

void Texture::unpack(Image image) {
    if (image.error.empty() && image.size() != size_) image.error = "has changed";
    isMissing_ = !image.error.empty();
    if (isMissing_) {
        complain(file_, image.error);
        image = {.w = 1, .h = 1, .pixels = {0}};
        render::invalidate();  // for what it has covered so far
    }
    format_ = image.is16Bit ? Format::Opaque : Format::Rgba;
    w_ = image.w;
    h_ = image.h;
    isPacked_ = false;
    pixels_ = std::move(image.pixels);
    findOpaqueCells();
    handle();
}

void Texture::pack() {
    if (handle_) glDeleteTextures(1, &handle_);
    handle_ = 0;
    pixels_ = std::vector<uint32_t>();
    isPacked_ = true;
}

void Texture::readAhead() {
    std::vector<std::string> unread;
    for (const Texture* texture : living())
        if (texture->comesWhenDrawn_ && texture->isPacked_) unread.push_back(texture->file_);
    // The system keeps what it has read. Whoever leaves waits for one file at most.
    static std::jthread reader;
    reader = std::jthread([unread](const std::stop_token& stop) {
        for (const std::string& file : unread)
            if (!stop.stop_requested()) files::readPath(file);
    });
}

void Texture::startFrame() {
    for (Texture* texture : living()) {
        if (texture->isMissing_ && !texture->shownArea_) texture->isPacked_ = true;  // its file may be back
        texture->shownArea_ = 0;
    }
}

Texture* Texture::sheet(int w, int h) {
    return new Texture({.w = w, .h = h, .pixels = std::vector<uint32_t>((size_t(w) * h + 3) / 4)},
                       Format::Coverage);
}

unsigned Texture::handle() const {
    if (handle_ || !render::isOpen()) return handle_;
    upload();
    if (!file_.empty()) pixels_ = std::vector<uint32_t>();  // `= {}` would keep the memory
    return handle_;
}

void Texture::upload() const {
    glGenTextures(1, &handle_);
    glBindTexture(GL_TEXTURE_2D, handle_);
    const GLenum parts = format_ == Format::Coverage ? GL_ALPHA
                         : format_ == Format::Opaque ? GL_RGB
                                                     : GL_RGBA;
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (format_ == Format::Opaque && std::max(w_, h_) > longestSide()) {  // the zone's ground
        const auto half = halved(reinterpret_cast<const uint16_t*>(pixels_.data()), w_, h_);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGB, w_ / 2, h_ / 2, 0, GL_RGB, GL_UNSIGNED_SHORT_5_6_5,
                     half.data());
    } else {
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(parts), w_, h_, 0, parts,
                     format_ == Format::Opaque ? GL_UNSIGNED_SHORT_5_6_5 : GL_UNSIGNED_BYTE, pixels_.data());
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

void Texture::update(int firstRow, int count) {
    if (!handle_) return;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, w_, count, GL_ALPHA, GL_UNSIGNED_BYTE,
                    rows() + size_t(firstRow) * size_t(w_));
}

void Texture::surfaceLost() {
    for (Texture* texture : living()) {
        texture->handle_ = 0;
        texture->isPacked_ = texture->pixels_.empty();
    }
}

// ---- texture cache

namespace {

constexpr size_t kMostUnusedBytes = 12'000'000;  // the pictures of the last two or three dialogs

struct Cached {
    Ref<Texture> texture;
    bool isFile = false;    // it can be read again
    uint64_t lastUsed = 0;  // in calls of `trim`
};

std::map<std::string, Cached>& textureCache() {
    static auto* cache = new std::map<std::string, Cached>;
    return *cache;
}

Texture* keep(const std::string& key, Image image, const std::string& encoded = {}) {
    if (!image.error.empty()) {
        complain(key, image.error);
        return nullptr;
    }
    const bool isFile = encoded.empty();
    auto* texture = Texture::fromImage(std::move(image));
    texture->setSource(isFile ? files::fullPath(key) : key, encoded);
    texture->handle();  // now, or the frame that shows it would wait
    textureCache()[key] = {texture, isFile};
    return texture;
}

/// A png waits until it is drawn: what a hidden tab or another view shows may never be.
Texture* keepFile(const std::string& file) {
    const std::string path = files::fullPath(file);
    Image header = Image::headerOfPng(files::readPath(path, Image::kHeader));
    if (!header.w) return keep(file, Image::decodeForDrawing(files::readPath(path)));
    return (textureCache()[file] = {Texture::fromFile(path, std::move(header)), true}).texture;
}

/// Decodes pictures beside the main thread, one after the other.
class Loader {
 public:
    static std::optional<Loader>& instance() {
        static std::optional<Loader> loader;
        return loader;
    }
    void add(std::string key, std::string path, std::function<void(Texture*)> done) {
        const std::lock_guard lock(mutex_);
        jobs_.push_back({std::move(key), std::move(path), std::move(done), pass_});
        more_.notify_one();
    }
    bool isBusy() const { return pass_.use_count() > 1; }

 private:
    struct Job {
        std::string key, path;
        std::function<void(Texture*)> done;
        std::shared_ptr<void> pass;
    };
    void work(const std::stop_token& stop) {
        for (;;) {
            std::unique_lock lock(mutex_);
            if (!more_.wait(lock, stop, [this] { return !jobs_.empty(); }) || stop.stop_requested()) return;
            Job job = std::move(jobs_.front());
            jobs_.pop_front();
            lock.unlock();
            const std::string bytes = files::readPath(job.path);
            director::post([key = job.key, done = std::move(job.done), image = Image::decodeForDrawing(bytes),
                            pass = job.pass]() mutable {
                Texture* known = textures::find(key);  // loaded meanwhile
                done(known ? known : keep(key, std::move(image)));
            });
        }
    }
    std::shared_ptr<void> pass_ = std::make_shared<char>();  // whatever is unfinished holds it
    std::mutex mutex_;
    std::condition_variable_any more_;
    std::deque<Job> jobs_;
    std::jthread thread_{[this](const std::stop_token& stop) { work(stop); }};
};

}  // namespace

Texture* textures::load(const std::string& file) {
    Texture* known = find(file);
    return known ? known : keep(file, Image::decodeForDrawing(files::read(file)));
}

void textures::loadAsync(const std::string& file, std::function<void(Texture*)> done) {
    if (const Ref<Texture> known = find(file)) return director::post([=] { done(known); });
    auto& loader = Loader::instance();
    if (!loader) loader.emplace();
    // The path is found here: who is asked for downloaded copies lives on this thread.
    loader->add(file, files::fullPath(file), std::move(done));
}

bool textures::isBusy() { return Loader::instance() && Loader::instance()->isBusy(); }

Texture* textures::find(const std::string& key) {
    const auto it = textureCache().find(key);
    return it == textureCache().end() ? nullptr : it->second.texture.get();
}

Texture* textures::add(const std::string& key, const std::string& encoded) {
    return keep(key, Image::decodeForDrawing(encoded), encoded);
}

void textures::remove(const std::string& key) { textureCache().erase(key); }

void textures::removeUnused() {
    std::erase_if(textureCache(), [](auto& entry) { return entry.second.texture->refCount() == 1; });
    for (Texture* texture : living())
        if (texture->isSpare()) texture->pack();
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

void textures::trim() {
    static uint64_t now = 0;
    ++now;
    auto& cache = textureCache();
    auto oldest = cache.end();
    size_t unused = 0;
    for (auto it = cache.begin(); it != cache.end(); ++it) {
        auto& [texture, isFile, lastUsed] = it->second;
        const bool isUsed = texture->refCount() > 1 && !texture->isSpare();
        if (isUsed || !lastUsed) lastUsed = now;
        if (isUsed || !isFile) continue;
        unused += texture->bytes();
        if (oldest == cache.end() || lastUsed < oldest->second.lastUsed) oldest = it;
    }
    if (unused <= kMostUnusedBytes) return;
    // One a frame is enough.
    if (Texture* texture = oldest->second.texture; texture->refCount() > 1) texture->pack();
    else cache.erase(oldest);
}

size_t textures::bytes() {
    size_t sum = 0;
    for (const Texture* texture : living()) sum += texture->bytes();
    return sum;
}

void textures::shutDown() { Loader::instance().reset(); }

// ---- frames

namespace {

struct FrameList {
    std::string path;
    std::vector<Ref<Frame>> frames;
};

struct FrameCache {
    std::map<std::string, std::vector<Ref<Frame>>> byName;  // of several atlases; the last one counts
    std::map<std::string, FrameList> lists;
    Ref<Frame> placeholder;
};

FrameCache& frameCache() {
    static auto* cache = new FrameCache;
    return *cache;
}

/// An atlas with many pictures has further pages.
Texture* pageOf(const std::string& atlas, int number) {
    const std::string file = atlas + (number ? "." + std::to_string(number) : "") + ".png";
    Texture* known = textures::find(file);
    return known ? known : keepFile(file);
}

/// "x,y,w,h,offX,offY,fullW,fullH", all from the top-left corner, and the page unless it is the first.
Frame* readFrame(const std::string& name, const std::string& text, const std::string& atlas) {
    float x, y, w, h, left, top, fullW, fullH;
    int page = 0;
    if (std::sscanf(text.c_str(), "%f,%f,%f,%f,%f,%f,%f,%f,%d", &x, &y, &w, &h, &left, &top, &fullW, &fullH,
                    &page) < 8)
        return nullptr;
    auto* frame = make<Frame>();
    frame->texture = pageOf(atlas, page);
    frame->name = name;
    frame->pixels = {x, y, w, h};
    frame->offset = {left, fullH - top - h};
    frame->size = {fullW, fullH};
    return frame;
}

Frame* placeholder(const std::string& name) {
    auto& cache = frameCache();
    complain(name, "in no atlas and no file; a placeholder stands for it");
    if (!cache.placeholder) {
        constexpr int kSide = 32;
        uint32_t pixels[kSide * kSide];
        for (int i = 0; i < kSide * kSide; ++i)
            pixels[i] = ((i % kSide / 8 + i / kSide / 8) & 1) ? 0xffff00ffu : 0xff404040u;
        cache.placeholder = frames::whole(Texture::fromPixels(kSide, kSide, pixels));
    }
    return cache.placeholder;
}

}  // namespace

bool frames::load(const std::string& list) {
    const std::string atlas = list.substr(0, list.rfind('.'));
    if (!pageOf(atlas, 0)) return false;
    const PValue content = PValue::read(list);
    if (!content["frames"]) {
        log("frame list " + list + ": missing or broken");
        return false;
    }
    remove(list);
    auto& cache = frameCache();
    FrameList& kept = cache.lists[list];
    kept.path = files::fullPath(list);
    for (const auto& [name, value] : content["frames"].entries) {
        Frame* frame = readFrame(name, value.text, atlas);
        if (!frame) {
            log("frame list " + list + ": \"" + name + "\" has no eight numbers");
            continue;
        }
        if (!frame->texture) continue;  // its page is missing, as was said
        cache.byName[name].push_back(frame);
        kept.frames.push_back(frame);
    }
    return true;
}

void frames::remove(const std::string& list) {
    auto& cache = frameCache();
    auto it = cache.lists.find(list);
    if (it == cache.lists.end())
        it = std::find_if(cache.lists.begin(), cache.lists.end(),
                          [&](auto& l) { return l.second.path == list; });
    if (it == cache.lists.end()) return;
    for (const auto& frame : it->second.frames) {
        const auto named = cache.byName.find(frame->name);
        std::erase(named->second, frame);
        if (named->second.empty()) cache.byName.erase(named);
    }
    cache.lists.erase(it);
}

Frame* frames::find(const std::string& name) {
    const auto it = frameCache().byName.find(name);
    return it == frameCache().byName.end() ? nullptr : it->second.back();
}

Frame* frames::get(const std::string& name) {
    if (Frame* known = find(name)) return known;
    Texture* texture = textures::find(name);
    if (!texture && !name.empty() && files::exists(name)) texture = keepFile(name);
    if (!texture) return placeholder(name);
    Frame* frame = whole(texture);
    frame->name = name;
    return frame;
}

Frame* frames::whole(Texture* texture) {
    if (!texture) return placeholder("");
    auto* frame = make<Frame>();
    frame->texture = texture;
    frame->size = texture->size();
    frame->pixels = {0, 0, frame->size.w, frame->size.h};
    return frame;
}

// ---- animations

namespace {
std::map<std::string, Animation>& animationCache() {
    static auto* cache = new std::map<std::string, Animation>;
    return *cache;
}
}  // namespace

bool animations::load(const std::string& file) {
    const PValue content = PValue::read(file);
    if (!content.size()) {
        log("animations " + file + ": missing or empty");
        return false;
    }
    for (const auto& [name, value] : content.entries) {
        Animation animation;
        for (const auto& frame : value["frames"].items) animation.frames.push_back(frame.text);
        animation.delay = float(value["delay"].real(animation.delay));
        animation.loops = int(value["loops"].integer(animation.loops));
        animationCache()[name] = std::move(animation);
    }
    return true;
}

const Animation* animations::find(const std::string& name) {
    const auto it = animationCache().find(name);
    return it == animationCache().end() ? nullptr : &it->second;
}

void animations::remove(const std::string& name) { animationCache().erase(name); }

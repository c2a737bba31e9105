// Pictures: textures, the frames of atlases, and the two caches that find them by name.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/Types.h"

class Texture : public Object {
 public:
    ~Texture() override;
    Size size() const { return size_; }  // in pixels = design units
    void setSmooth(bool on);             // off: nearest neighbour
    unsigned handle() const;             // of the drawing surface, made when first drawn
    size_t bytes() const { return size_t(size_.w) * size_t(size_.h) * 4; }

    /// Straight-alpha RGBA rows, top row first.
    static Texture* fromPixels(int w, int h, const void* rgba);
    void update(int x, int y, int w, int h, const void* rgba);

    /// Fetches all pictures back before their drawing surface goes.
    static void leaveSurface();

 private:
    Texture();
    void applySmooth() const;
    Size size_;
    bool smooth_ = true;
    mutable unsigned handle_ = 0;
    mutable std::vector<uint32_t> waiting_;  // premultiplied pixels that no surface has yet
};

/// A named piece of a texture. `size` is the untrimmed size that layouts count with.
class Frame : public Object {
 public:
    Ref<Texture> texture;
    std::string name;
    Rect pixels;  // in the texture, from its top-left corner
    Vec2 offset;  // of the trimmed picture from the untrimmed one's lower-left corner
    Size size;
};

/// Textures by file name or key. Only sprites keep a texture alive that was removed here.
namespace textures {
Texture* load(const std::string& file);  // null when missing or broken, with one log line
void loadAsync(const std::string& file, std::function<void(Texture*)> done);  // on the main thread, later
bool isBusy();  // some of those are still to come
Texture* find(const std::string& key);
Texture* add(const std::string& key, const std::string& encoded);  // png or jpg bytes; null when broken
void remove(const std::string& key);
void removeUnused();
size_t bytes();   // held by all living textures
void shutDown();  // waits for what still loads; its callbacks are dropped
}  // namespace textures

/// Frames by name, one name space over all atlases.
namespace frames {
bool load(const std::string& list);  // "ui/x.plist" with the texture it names
bool load(const std::string& list, Texture* texture);
void remove(const std::string& list);
Frame* find(const std::string& name);  // null when unknown
Frame* get(const std::string& name);   // frame cache, then a picture file, then a placeholder (logged once)
Frame* whole(Texture* texture);
}  // namespace frames

/// Animations by name.
struct Animation {
    std::vector<std::string> frames;
    float delay = 0.1f;
    int loops = 1;
};
namespace animations {
bool load(const std::string& file);  // replaces entries of the same name
const Animation* find(const std::string& name);
void remove(const std::string& name);
}  // namespace animations

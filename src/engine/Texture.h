// Pictures: textures, the frames of atlases, and the two caches that find them by name.
#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/Types.h"

struct Image;

class Texture : public Object {
 public:
    /// The value is the bytes of a pixel. Coverage is white and says only how much of it; Opaque is RGB 565.
    enum class Format : uint8_t { Coverage = 1, Opaque = 2, Rgba = 4 };

    ~Texture() override;
    Size size() const { return size_; }  // in units of the design, as all places in it
    unsigned handle() const;             // of the drawing surface, made when first drawn
    Format format() const { return format_; }
    size_t bytes() const { return isPacked_ ? 0 : size_t(w_) * size_t(h_) * size_t(format_); }

    /// A box around the middle of this one that lets nothing through; often empty.
    Rect opaquePart(const Rect& part) const;

    /// Straight-alpha RGBA rows, top row first.
    static Texture* fromPixels(int w, int h, const void* rgba);
    static Texture* fromImage(Image&& forDrawing);
    /// Its file is read when it is drawn, and it is given back when it no longer is.
    static Texture* fromFile(const std::string& path, Image&& header);
    /// Where the same picture can be read again; without it, the pixels are kept for another surface.
    void setSource(std::string file, std::string encoded = {});
    bool isSpare() const { return comesWhenDrawn_ && !isPacked_ && shownArea_ == 0; }
    void pack();
    static void readAhead();  // what no frame has needed yet, so that a slow disk keeps none waiting

    static void startFrame();                                                  // nothing is drawn yet
    void willBeDrawn(float area) { shownArea_ = std::max(shownArea_, area); }  // of a square unit
    static void readDrawn();  // what isn't there yet, or not as fine as it will be seen

    /// An empty sheet of Coverage. Who has written into its `rows` says which of them with `update`.
    static Texture* sheet(int w, int h);
    uint8_t* rows() { return reinterpret_cast<uint8_t*>(pixels_.data()); }
    void update(int firstRow, int count);

    /// The drawing surface has gone, with all that was on it.
    static void surfaceLost();

 private:
    Texture(Image&& image, Format format);
    void findOpaqueCells();
    void unpack(Image image);
    void upload() const;
    int w_, h_;                   // pixels
    int finest_, sharpness_ = 1;  // pixels of a unit: in the file, and now
    Size size_;
    Format format_;
    std::vector<bool> opaqueCells_;  // row by row, of Rgba only
    std::string file_, encoded_;
    bool comesWhenDrawn_ = false, isPacked_ = false, isMissing_ = false;
    float shownArea_ = 0;
    mutable unsigned handle_ = 0;
    mutable std::vector<uint32_t> pixels_;  // until a surface has them, if they can be read again
};

/// A named piece of a texture. `size` is the untrimmed size that layouts count with.
class Frame : public Object {
 public:
    Ref<Texture> texture;
    std::string name;
    Rect pixels;  // in the texture, from its top-left corner; one for each unit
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
void trim();      // of the files that nobody holds or sees, only the last few megabytes stay
size_t bytes();   // held by all living textures
void shutDown();  // waits for what still loads; its callbacks are dropped
}  // namespace textures

/// Frames by name, one name space over all atlases.
namespace frames {
bool load(const std::string& list);  // of the picture of the same name, and its further pages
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

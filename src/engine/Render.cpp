#include "engine/Render.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <cstddef>
#include <fstream>
#include <string>

#include "base/Log.h"
#include "engine/DrawList.h"
#include "engine/Glyphs.h"
#include "engine/Image.h"

namespace {

constexpr char kVertexShader[] = R"(
attribute vec2 at, pixel;
attribute vec4 color;
uniform vec2 screen, texel;
varying vec2 place;
varying lowp vec4 tint;
void main() {
    gl_Position = vec4(at * screen - 1.0, 0.0, 1.0);
    place = pixel * texel;
    tint = color;
})";
constexpr char kFragmentShader[] = R"(
precision mediump float;
varying highp vec2 place;
varying lowp vec4 tint;
uniform sampler2D picture;
void main() { gl_FragColor = texture2D(picture, place) * tint; })";
constexpr char kCoverageShader[] = R"(
precision mediump float;
varying highp vec2 place;
varying lowp vec4 tint;
uniform sampler2D picture;
void main() { gl_FragColor = texture2D(picture, place).a * tint; })";
// A stencil takes the picture's shape, soft edges included.
constexpr char kStencilShader[] = R"(
precision mediump float;
varying highp vec2 place;
varying lowp vec4 tint;
uniform sampler2D picture;
void main() {
    if (texture2D(picture, place).a * tint.a < 0.1) discard;
    gl_FragColor = tint;
})";

constexpr unsigned kQuadsPerCall = 16384;  // what 16-bit indices reach

struct Program {
    GLuint id = 0;
    GLint screen = 0, texel = 0;
};

struct Surface {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    Program picture, coverage, stencil;
    GLuint vertices = 0, indices = 0;
    int w = 0, h = 0;  // of the window, in pixels
    Size design{};

    DrawList list;
    Weak<Node> scene;
    uint64_t drawnChanges = 0;
    bool stale = true;
    render::Statistics statistics;
};

Surface& surface() {
    static auto* surface = new Surface;
    return *surface;
}

/// On a stranger's graphics card, the driver's own words are the only witness.
void logWords(GLuint of, decltype(glGetShaderInfoLog) words) {
    char text[1000] = "";
    words(of, sizeof text, nullptr, text);
    log(std::string("The drawing surface takes no shaders: ") + text);
}

GLuint compile(GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (!compiled) logWords(shader, glGetShaderInfoLog);
    return shader;
}

bool link(Program& program, const char* fragmentShader) {
    program.id = glCreateProgram();
    for (const GLuint shader :
         {compile(GL_VERTEX_SHADER, kVertexShader), compile(GL_FRAGMENT_SHADER, fragmentShader)}) {
        glAttachShader(program.id, shader);
        glDeleteShader(shader);
    }
    for (const auto& [index, name] : {std::pair{0, "at"}, {1, "pixel"}, {2, "color"}})
        glBindAttribLocation(program.id, GLuint(index), name);
    glLinkProgram(program.id);
    GLint linked = 0;
    glGetProgramiv(program.id, GL_LINK_STATUS, &linked);
    if (!linked) logWords(program.id, glGetProgramInfoLog);
    program.screen = glGetUniformLocation(program.id, "screen");
    program.texel = glGetUniformLocation(program.id, "texel");
    return linked;
}

void makeIndices(GLuint buffer) {
    std::vector<uint16_t> indices;
    indices.reserve(kQuadsPerCall * 6);
    for (unsigned quad = 0; quad < kQuadsPerCall; ++quad)
        for (const unsigned corner : {0u, 1u, 2u, 2u, 1u, 3u}) indices.push_back(uint16_t(quad * 4 + corner));
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
}

void pointAt(unsigned firstQuad) {
    using Vertex = DrawList::Vertex;
    const size_t base = size_t(firstQuad) * 4 * sizeof(Vertex);
    const auto attribute = [&](GLuint index, GLint size, GLenum type, size_t offset) {
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(base + offset));
    };
    attribute(0, 2, GL_FLOAT, offsetof(Vertex, at));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, pixel));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
}

/// Sends one frame's batches, touching only the state that differs from the batch before.
class Submission {
 public:
    explicit Submission(Surface& s) : s_(s), view_(render::viewport()) {}

    void run() {
        const auto& batches = s_.list.batches();
        const bool stencils = std::any_of(batches.begin(), batches.end(),
                                          [](auto& b) { return b.state.pass != DrawList::Pass::Picture; });
        glDisable(GL_SCISSOR_TEST);
        glDisable(GL_STENCIL_TEST);
        glColorMask(true, true, true, true);
        glClear(GL_COLOR_BUFFER_BIT | (stencils ? GL_STENCIL_BUFFER_BIT : 0u));
        glViewport(int(view_.x), int(view_.y), int(view_.w), int(view_.h));
        glBindBuffer(GL_ARRAY_BUFFER, s_.vertices);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(s_.list.quadCount() * 4 * sizeof(DrawList::Vertex)),
                     s_.list.vertices(), GL_STREAM_DRAW);
        pointAt(0);
        s_.statistics.drawCalls = 0;
        s_.statistics.quads = unsigned(s_.list.quadCount());
        for (const auto& batch : batches) {
            if (!batch.count) continue;  // all of it is covered
            apply(batch.state);
            isOpaque(batch) ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
            draw(batch.first, batch.count);
        }
    }

 private:
    bool isOpaque(const DrawList::Batch& batch) const {
        const DrawList::Vertex* first = s_.list.vertices() + size_t(batch.first) * 4;
        return batch.state.texture->format() == Texture::Format::Opaque &&
               std::all_of(first, first + size_t(batch.count) * 4, [](auto& v) { return v.color.a == 255; });
    }

    void apply(const DrawList::State& state) {
        const bool first = !program_;
        const bool masks = state.pass != DrawList::Pass::Picture;
        const bool coverage = state.texture->format() == Texture::Format::Coverage;
        if (const Program* program = masks      ? &s_.stencil
                                     : coverage ? &s_.coverage
                                                : &s_.picture;
            program != program_) {
            program_ = program;
            glUseProgram(program->id);
            glUniform2f(program->screen, 2 / s_.design.w, 2 / s_.design.h);
            glColorMask(!masks, !masks, !masks, !masks);
            bound_.texture = nullptr;
        }
        if (state.texture != bound_.texture) {
            const Size size = state.texture->size();
            glBindTexture(GL_TEXTURE_2D, state.texture->handle());
            glUniform2f(program_->texel, 1 / size.w, 1 / size.h);
        }
        if (first || state.scissor != bound_.scissor) clip(state.scissor);
        if (first || state.level != bound_.level || state.pass != bound_.pass) stencil(state);
        bound_ = state;
    }

    void clip(const Rect& box) {
        const float scale = view_.w / s_.design.w;
        const auto pixel = [&](float at, float from) { return int(std::lround(from + at * scale)); };
        const int x = pixel(box.x, view_.x), y = pixel(box.y, view_.y);
        const bool whole = box == Rect{0, 0, s_.design.w, s_.design.h};
        whole ? glDisable(GL_SCISSOR_TEST) : glEnable(GL_SCISSOR_TEST);
        glScissor(x, y, std::max(0, pixel(box.right(), view_.x) - x),
                  std::max(0, pixel(box.top(), view_.y) - y));
    }

    void stencil(const DrawList::State& state) {
        using Pass = DrawList::Pass;
        state.level || state.pass != Pass::Picture ? glEnable(GL_STENCIL_TEST) : glDisable(GL_STENCIL_TEST);
        glStencilFunc(GL_EQUAL, state.level + (state.pass == Pass::Unmark), 0xff);
        glStencilOp(GL_KEEP, GL_KEEP,
                    state.pass == Pass::Mark     ? GL_INCR
                    : state.pass == Pass::Unmark ? GL_DECR
                                                 : GL_KEEP);
    }

    void draw(unsigned quad, unsigned count) {
        while (count) {
            const unsigned base = quad / kQuadsPerCall * kQuadsPerCall;
            const unsigned now = std::min(count, base + kQuadsPerCall - quad);
            if (base != base_) pointAt(base_ = base);
            glDrawElements(GL_TRIANGLES, GLsizei(now * 6), GL_UNSIGNED_SHORT,
                           reinterpret_cast<const void*>(size_t(quad - base) * 12));
            ++s_.statistics.drawCalls;
            quad += now;
            count -= now;
        }
    }

    Surface& s_;
    const Rect view_;
    const Program* program_ = nullptr;
    DrawList::State bound_;
    unsigned base_ = 0;
};

void buildScene(Surface& s, Node& scene) {
    GlyphCache::startFrame();
    s.list.build(scene, s.design);
    GlyphCache::upload();
}

/// Whatever a new context must have before it can draw.
bool furnish(Surface& s) {
    if (!link(s.picture, kFragmentShader) || !link(s.coverage, kCoverageShader) ||
        !link(s.stencil, kStencilShader)) {
        render::closeContext();
        return false;
    }
    SDL_GL_SetSwapInterval(0);  // the director keeps the time; a covered window must not stop it
    glGenBuffers(1, &s.vertices);
    glGenBuffers(1, &s.indices);
    makeIndices(s.indices);
    for (const GLuint index : {0u, 1u, 2u}) glEnableVertexAttribArray(index);
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glClearColor(0, 0, 0, 1);
    s.stale = true;
    return true;
}

}  // namespace

bool render::openContext(SDL_Window* window) {
    closeContext();
    Surface& s = surface();
    s.context = SDL_GL_CreateContext(window);
    if (!s.context) {
        log(std::string("no drawing surface: ") + SDL_GetError());
        return false;
    }
    s.window = window;
    SDL_GL_GetDrawableSize(window, &s.w, &s.h);
    if (s.design.w <= 0) s.design = {float(s.w), float(s.h)};
    return furnish(s);
}

bool render::contextLost() {
    Texture::surfaceLost();
    surface().context = SDL_GL_GetCurrentContext();
    return surface().context && furnish(surface());
}

void render::closeContext() {
    Surface& s = surface();
    if (!s.context) return;
    Texture::surfaceLost();
    SDL_GL_DeleteContext(s.context);
    s.context = nullptr;
    s.window = nullptr;
    s.design = {};
}

bool render::isOpen() { return surface().context; }

void render::setDesignSize(Size size) {
    surface().design = size;
    surface().stale = true;
}

Rect render::viewport() {
    const Surface& s = surface();
    const float scale = pixelsPerUnit();
    const float w = std::round(s.design.w * scale), h = std::round(s.design.h * scale);
    return {std::floor((float(s.w) - w) / 2), std::floor((float(s.h) - h) / 2), w, h};
}

float render::pixelsPerUnit() {
    const Surface& s = surface();
    if (!s.context || s.design.w <= 0 || s.design.h <= 0 || s.w <= 0 || s.h <= 0) return 1;
    return std::min(float(s.w) / s.design.w, float(s.h) / s.design.h);
}

bool render::frame(Node* scene, bool isSeen) {
    Surface& s = surface();
    if (!s.context || !scene) return false;
    int w, h;
    SDL_GL_GetDrawableSize(s.window, &w, &h);
    const bool resized = w != s.w || h != s.h;
    const uint64_t changes = Node::changes();
    if (!s.stale && !resized && changes == s.drawnChanges && s.scene.get() == scene) return false;
    s.w = w;
    s.h = h;
    if (s.scene.get() != scene) s.scene = scene;
    s.stale = false;
    buildScene(s, *scene);
    if (isSeen) {
        Submission(s).run();
        SDL_GL_SwapWindow(s.window);
        ++s.statistics.framesDrawn;
    }
    s.drawnChanges = changes;
    return true;
}

void render::invalidate() { surface().stale = true; }

std::vector<uint8_t> render::readPixels(int& w, int& h) {
    Surface& s = surface();
    w = s.w;
    h = s.h;
    std::vector<uint8_t> pixels(size_t(w) * h * 4);
    if (!s.context || !s.scene) return pixels;
    buildScene(s, *s.scene.get());
    Submission(s).run();
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, w, h, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const size_t row = size_t(w) * 4;
    for (int y = 0; y < h / 2; ++y)
        std::swap_ranges(&pixels[y * row], &pixels[y * row] + row, &pixels[(h - 1 - y) * row]);
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;  // the window itself is opaque
    return pixels;
}

bool render::savePicture(const std::string& file) {
    int w, h;
    const auto pixels = readPixels(w, h);
    if (w <= 0 || h <= 0) return false;
    std::ofstream out(file, std::ios::binary);
    out << Image::encode(w, h, pixels.data());
    return bool(out.flush());
}

const render::Statistics& render::statistics() { return surface().statistics; }

// How fast the scene gets onto the screen, beside a bare OpenGL loop that draws the same quads from one
// prepared buffer. Prints one line for each figure with its target; exits with 1 when one is missed.
#include <GLES2/gl2.h>
#include <SDL.h>
#include <time.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <new>

#include "bench/Targets.h"
#include "engine/Director.h"
#include "engine/DrawList.h"
#include "engine/Label.h"
#include "engine/Render.h"
#include "engine/Sprite.h"

namespace {

std::atomic<long> allocations;

double now(clockid_t clock = CLOCK_MONOTONIC) {
    timespec t{};
    clock_gettime(clock, &t);
    return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
}

template <class F>
double medianMs(int rounds, F f) {
    std::vector<double> times;
    times.reserve(size_t(rounds));
    for (int i = 0; i < rounds; ++i) {
        const double start = now();
        f();
        times.push_back(now() - start);
    }
    std::nth_element(times.begin(), times.begin() + rounds / 2, times.end());
    return times[size_t(rounds) / 2];
}

Texture* picture() {
    std::vector<uint32_t> pixels(24 * 24);
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = 0xff000000u | uint32_t(i * 2654435761u >> 8);
    return Texture::fromPixels(24, 24, pixels.data());
}

float randomly(float to) { return float(std::rand()) / float(RAND_MAX) * to; }

/// The least that can be done for these quads: one buffer, one texture, one call.
class BareLoop {
 public:
    BareLoop(const DrawList& list, Texture* texture, Size screen)
        : texture_(texture), count_(GLsizei(list.quadCount())) {
        const char* vertex =
            "attribute vec2 at, pixel; attribute vec4 color; uniform vec4 units; varying vec2 place; varying "
            "vec4 tint;"
            "void main() { gl_Position = vec4(at * units.xy - 1.0, 0.0, 1.0); place = pixel * units.zw; tint "
            "= color; }";
        const char* fragment =
            "precision mediump float; varying highp vec2 place; varying lowp vec4 tint; uniform sampler2D "
            "picture;"
            "void main() { gl_FragColor = texture2D(picture, place) * tint; }";
        program_ = glCreateProgram();
        for (const auto& [kind, source] :
             {std::pair{GL_VERTEX_SHADER, vertex}, {GL_FRAGMENT_SHADER, fragment}}) {
            const GLuint shader = glCreateShader(GLenum(kind));
            glShaderSource(shader, 1, &source, nullptr);
            glCompileShader(shader);
            glAttachShader(program_, shader);
        }
        glBindAttribLocation(program_, 0, "at");
        glBindAttribLocation(program_, 1, "pixel");
        glBindAttribLocation(program_, 2, "color");
        glLinkProgram(program_);
        glUseProgram(program_);
        glUniform4f(glGetUniformLocation(program_, "units"), 2 / screen.w, 2 / screen.h,
                    1 / texture->size().w, 1 / texture->size().h);
        glGenBuffers(1, &buffer_);
        glBindBuffer(GL_ARRAY_BUFFER, buffer_);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.quadCount() * 4 * sizeof(DrawList::Vertex)),
                     list.vertices(), GL_STATIC_DRAW);
    }
    void begin() {
        glUseProgram(program_);
        glBindTexture(GL_TEXTURE_2D, texture_->handle());
        glBindBuffer(GL_ARRAY_BUFFER, buffer_);
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(DrawList::Vertex), nullptr);
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(DrawList::Vertex), reinterpret_cast<void*>(8));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(DrawList::Vertex),
                              reinterpret_cast<void*>(16));
    }
    void frame() {
        glClear(GL_COLOR_BUFFER_BIT);
        glDrawElements(GL_TRIANGLES, count_ * 6, GL_UNSIGNED_SHORT, nullptr);
        SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
    }

 private:
    Texture* texture_;
    GLsizei count_;
    GLuint program_, buffer_ = 0;
};

void movingSprites(Node* scene) {
    const Ref<Texture> texture = picture();
    const Ref<Frame> frame = frames::whole(texture);
    std::vector<Node*> moving;
    for (int i = 0; i < 40; ++i) {
        auto* outer = make<Node>();
        scene->add(outer);
        moving.push_back(outer);
        for (int j = 0; j < 7; ++j) {
            auto* middle = make<Sprite>(frame);
            outer->add(middle);
            moving.push_back(middle);
            for (int k = 0; k < 6; ++k) {
                auto* inner = make<Sprite>(frame);
                middle->add(inner);
                moving.push_back(inner);
            }
        }
    }
    for (Node* node : moving)
        node->setPosition(node->parent() == scene ? Vec2{200 + randomly(560), 200 + randomly(240)}
                                                  : Vec2{randomly(160), randomly(120)});
    const auto move = [&] {
        for (Node* node : moving) {
            node->setRotation(node->rotation() + 1);
            node->setPosition(node->position() + Vec2{0.01f, 0});
        }
    };
    const auto ours = [&] {
        move();
        render::frame(scene);
        glFinish();
    };
    const Size screen{960, 640};
    DrawList list;
    const double prepare = medianMs(400, [&] {
        move();
        list.build(*scene, screen);
    });
    BareLoop bare(list, texture, screen);
    GLuint copy;
    glGenBuffers(1, &copy);
    const double submit = medianMs(400, [&] {
        glBindBuffer(GL_ARRAY_BUFFER, copy);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.quadCount() * 4 * sizeof(DrawList::Vertex)),
                     list.vertices(), GL_STREAM_DRAW);
    });
    std::printf("%zu nodes, %zu quads, %zu draw calls\n", moving.size(), list.quadCount(),
                list.batches().size());
    judge("moving sprites: move, prepare and hand over", prepare + submit, "ms", 0.4);

    // In turns, so that both meet the same weather.
    std::vector<double> ratios;
    double bareMs = 0, oursMs = 0;
    for (int round = 0; round < 15; ++round) {
        oursMs = medianMs(40, ours);
        bare.begin();
        bareMs = medianMs(40, [&] {
            bare.frame();
            glFinish();
        });
        ratios.push_back(oursMs / bareMs);
    }
    std::sort(ratios.begin(), ratios.end());
    std::printf("a frame: %.3f ms, bare loop: %.3f ms\n", oursMs, bareMs);
    judge("moving sprites: whole frame beside the bare loop", ratios[ratios.size() / 2], "times", 1.2);
    scene->removeAll();
}

/// 150 widgets, 80 of them outlined labels of 8 characters each. Counts this thread's own work.
double dialog(Node* scene, int firstText) {
    const double start = now(CLOCK_THREAD_CPUTIME_ID);
    auto* panel = make<Node>();
    for (int i = 0; i < 150; ++i) {
        Node* widget;
        if (i < 80) {
            std::string text;
            for (int c = 0; c < 8; ++c) {
                const int code = 0x4e00 + (firstText + i * 5 + c * 3) % 400;
                text += {char(0xe0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
            }
            widget = make<Label>(text, TextStyle{.size = 20, .outline = 2});
        } else {
            widget = make<ColorLayer>(kWhite, Size{60, 20});
        }
        widget->setPosition(80.f + float(i % 6) * 160, 20.f + float(i / 6) * 24);
        panel->add(widget);
    }
    scene->add(panel);
    render::frame(scene);
    const double took = now(CLOCK_THREAD_CPUTIME_ID) - start;
    scene->removeAll();
    Object::drainPool();
    return took;
}

void stillNodes(Node* scene) {
    const Ref<Frame> frame = frames::whole(picture());
    for (int i = 0; i < 10000; ++i) {
        auto* sprite = make<Sprite>(frame);
        sprite->setPosition(randomly(960), randomly(640));
        sprite->setScale(0.5f);
        scene->add(sprite);
    }
    render::frame(scene);
    const long before = allocations;
    const double ms = medianMs(200, [&] { render::frame(scene); });
    const long own = allocations - before;
    judge("10,000 nodes, nothing changed", ms, "ms", 0.5);
    judge("allocations in these frames", double(own), "", 1);  // the measuring's own
    DrawList list;
    std::printf("(when one of them moves, all are prepared anew in %.3f ms)\n",
                medianMs(100, [&] { list.build(*scene, {960, 640}); }));
    scene->removeAll();
}

}  // namespace

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int main(int count, char** words) {
    if (!knows(count, words, std::vector<std::string>{})) return 1;
    if (!director::openWindow({.title = "", .width = 960, .height = 640, .offscreen = true})) return 2;
    director::setDesignSize({960, 640});
    Node* scene = director::scene();
    // Fonts are found and shaders built once for the whole program.
    scene->add(make<Label>("a", TextStyle{.outline = 2}));
    render::frame(scene);
    judge("dialog of 150 widgets, new characters", dialog(scene, 0), "ms", 30);
    std::vector<double> again;
    for (int i = 1; i < 20; ++i) again.push_back(dialog(scene, 7 * i));
    judge("the same, characters seen, other texts", *std::max_element(again.begin(), again.end()), "ms", 3);
    movingSprites(scene);
    stillNodes(scene);
    director::resetScene();
    director::closeWindow();
    return missed;
}

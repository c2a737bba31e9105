#include "engine/Director.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <mutex>
#include <thread>

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Files.h"
#include "engine/FrameLists.h"
#include "engine/Http.h"
#include "engine/Image.h"
#include "engine/Render.h"
#include "engine/TextField.h"
#include "engine/Texture.h"
#include "engine/TouchRules.h"

float SCR_W = 960, SCR_H = 640, SCR_W2 = 480, SCR_H2 = 320, SCR_SCALE = 1;

void setScreen(float w, float h, float scale) {
    SCR_W = w;
    SCR_H = h;
    SCR_W2 = w / 2;
    SCR_H2 = h / 2;
    SCR_SCALE = scale;
}

namespace director {

std::function<void()> onBackground, onForeground;
std::function<void(float)> onZoom;
std::function<bool()> isWaiting;

namespace {

using RealClock = std::chrono::steady_clock;

SDL_Window* window = nullptr;
bool offscreen = false, ended = false, paused = false;
double interval = 1.0 / 33;
int64_t lastStep = -1;  // on the game's clock
RealClock::time_point lastFrame = RealClock::now();

Ref<Node> theScene;

std::mutex taskLock;
std::vector<std::function<void()>> tasks;

/// Nothing that goes wrong in one part of a frame ends the game.
template <class F>
void guarded(F&& part) {
    try {
        part();
    } catch (const std::exception& e) {
        log(std::string("A frame step was broken off: ") + e.what());
    }
}

void runTasks() {
    std::vector<std::function<void()>> now;
    {
        const std::lock_guard lock(taskLock);
        if (tasks.empty()) return;
        now.swap(tasks);
    }
    for (auto& task : now) guarded(task);
}

/// Of a point of the window, y down, in its own units.
Vec2 toDesign(float x, float y) {
    int w = 1, h = 1, pixelsW = 1, pixelsH = 1;
    SDL_GetWindowSize(window, &w, &h);
    SDL_GL_GetDrawableSize(window, &pixelsW, &pixelsH);
    const Rect view = render::viewport();
    return Vec2{x * float(pixelsW) / float(w) - view.x,
                float(pixelsH) - y * float(pixelsH) / float(h) - view.y} *
           (1 / render::pixelsPerUnit());
}

/// A phone's keyboard sends a pasted line's end before the line, which brings it once more.
bool isLineComing() {
    SDL_Event texts[16];
    const int count = SDL_PeepEvents(texts, 16, SDL_PEEKEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT);
    return std::any_of(texts, texts + std::max(count, 0),
                       [](const SDL_Event& e) { return std::strchr(e.text.text, '\n'); });
}

void onKey(const SDL_Keysym& key) {
    if (key.sym == SDLK_BACKSPACE) pressBackspace();
    if ((key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) && !isLineComing()) typeText("\n");
    if (key.sym == SDLK_v && key.mod & KMOD_CTRL) {
        if (char* text = SDL_GetClipboardText()) {
            typeText({text, std::strcspn(text, "\r\n")});  // a copied line brings its end along
            SDL_free(text);
        }
    }
}

/// SDL cuts a long sentence into several events, but a field takes it whole or not at all.
std::string wholeText(const SDL_TextInputEvent& first) {
    constexpr size_t kFull = sizeof first.text - 4;  // no further character may have fitted in
    std::string text = first.text;
    SDL_Event next{.text = first};
    while (std::strlen(next.text.text) >= kFull &&
           SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0 &&
           next.type == SDL_TEXTINPUT) {  // and no key was pressed in between
        SDL_PeepEvents(&next, 1, SDL_GETEVENT, SDL_TEXTINPUT, SDL_TEXTINPUT);
        text += next.text.text;
    }
    return text;
}

void onWindowEvent(uint8_t event) {
    switch (event) {
        case SDL_WINDOWEVENT_FOCUS_LOST:
            cancelTouches();
            composeText("");  // the input method begins anew
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            cancelTouches();
            if (onBackground) onBackground();
            break;
        case SDL_WINDOWEVENT_RESTORED:
            if (onForeground) onForeground();
            [[fallthrough]];  // a phone's new surface is empty
        case SDL_WINDOWEVENT_EXPOSED:
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            render::invalidate();
            break;
    }
}

void readEvents() {
    if (!window) return;
    const auto finger = [](const SDL_TouchFingerEvent& f) {
        int w = 0, h = 0;
        SDL_GetWindowSize(window, &w, &h);
        return toDesign(f.x * float(w), f.y * float(h));
    };
    SDL_Event e;
    while (SDL_PollEvent(&e)) {
        switch (e.type) {
            case SDL_QUIT:
                end();
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (e.button.button == SDL_BUTTON_LEFT)
                    touchBegan(0, toDesign(float(e.button.x), float(e.button.y)));
                break;
            case SDL_MOUSEMOTION:
                touchMoved(0, toDesign(float(e.motion.x), float(e.motion.y)));
                break;
            case SDL_MOUSEBUTTONUP:
                if (e.button.button == SDL_BUTTON_LEFT)
                    touchEnded(0, toDesign(float(e.button.x), float(e.button.y)));
                break;
            case SDL_MOUSEWHEEL:
                if (onZoom && e.wheel.y) onZoom(float(e.wheel.y));
                break;
            case SDL_FINGERDOWN:
                touchBegan(1 + int(e.tfinger.fingerId), finger(e.tfinger));
                break;
            case SDL_FINGERMOTION:
                touchMoved(1 + int(e.tfinger.fingerId), finger(e.tfinger));
                break;
            case SDL_FINGERUP:
                touchEnded(1 + int(e.tfinger.fingerId), finger(e.tfinger));
                break;
            case SDL_TEXTINPUT:
                typeText(wholeText(e.text));
                break;
            case SDL_TEXTEDITING:
                composeText(e.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:  // a long one
                composeText(e.editExt.text);
                SDL_free(e.editExt.text);
                break;
            case SDL_KEYDOWN:
                onKey(e.key.keysym);
                break;
            case SDL_WINDOWEVENT:
                onWindowEvent(e.window.event);
                break;
            case SDL_RENDER_DEVICE_RESET:  // a phone took the surface away meanwhile
                if (!render::contextLost()) end();
                break;
        }
    }
}

/// Lets the time of one frame pass; returns what the game's clock says has passed since the last step.
float nextFrame() {
    const auto frameTime =
        std::chrono::duration_cast<RealClock::duration>(std::chrono::duration<double>(interval));
    if (!offscreen) {
        std::this_thread::sleep_until(lastFrame + frameTime);
        lastFrame = std::max(lastFrame + frameTime, RealClock::now() - frameTime);
    } else if (http::isBusy() || textures::isBusy() || (isWaiting && isWaiting())) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const auto real = std::chrono::duration_cast<std::chrono::milliseconds>(RealClock::now() - lastFrame);
        const auto passed = std::min(real, std::chrono::milliseconds(30));
        Clock::advance(passed.count());
        // Somebody else's server keeps real time: what this frame leaves over is made up in the next ones.
        lastFrame = isWaiting && isWaiting() ? lastFrame + passed : RealClock::now();
    } else {
        Clock::advance(std::lround(interval * 1000));
        lastFrame = RealClock::now();
    }
    const int64_t now = Clock::steadyMs();
    if (paused) return 0;
    const float passed = lastStep < 0 ? float(interval) : float(std::max<int64_t>(now - lastStep, 0)) / 1000;
    lastStep = now;
    return passed;
}

bool isUnseen() { return SDL_GetCurrentVideoDriver() == std::string_view("offscreen"); }

/// The wished one, as far as the screen has room for it and its frame.
SDL_Point fittingSize(const WindowOptions& options) {
    constexpr int kSides = 12, kTitleBar = 40;
    SDL_Rect screen;
    if (isUnseen() || SDL_GetDisplayUsableBounds(0, &screen) != 0) return {options.width, options.height};
    // X11 gives the screen in device pixels, and no dependable word on how small they are.
    const int times =
        options.grows
            ? std::max(1, std::min(screen.w * 2 / 3 / options.width, screen.h * 2 / 3 / options.height))
            : 1;
    return {std::min(options.width * times, screen.w - kSides),
            std::min(options.height * times, screen.h - kTitleBar)};
}

}  // namespace

bool openWindow(const WindowOptions& options) {
    closeWindow();
#ifdef __GLIBC__
    // Left to itself, the limit grows with the first atlas, and pictures that have gone stay as holes in the
    // heap.
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    // What the driver borrows for each frame would otherwise go back to the system, and be fetched again.
    mallopt(M_TRIM_THRESHOLD, 4 << 20);
#endif
    lastStep = -1;
    ended = paused = false;  // a phone starts the game again in the same process
    offscreen = options.offscreen;
    if (offscreen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");  // or each click on a phone is two touches
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");
    // Without a display, SDL plays unseen of its own accord.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || (isUnseen() && !SDL_GetHint(SDL_HINT_VIDEODRIVER))) {
        log("No display to open a window on; tools/tour FOLDER plays without one, for pictures.");
        closeWindow();
        return false;
    }
    const std::pair<SDL_GLattr, int> attributes[] = {{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                                                     {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
                                                     {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                                                     {SDL_GL_RED_SIZE, 8},
                                                     {SDL_GL_GREEN_SIZE, 8},
                                                     {SDL_GL_BLUE_SIZE, 8},
                                                     {SDL_GL_ALPHA_SIZE, 8},
                                                     {SDL_GL_DEPTH_SIZE, 24},
                                                     {SDL_GL_STENCIL_SIZE, 8}};
    for (const auto& [name, value] : attributes) SDL_GL_SetAttribute(name, value);
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const SDL_Point size = fittingSize(options);
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x,
                              size.y, flags);
    if (!window || !render::openContext(window)) {
        log(std::string("No window with OpenGL ES 2 (") + SDL_GetError() +
            "); --offscreen plays without a display.");
        closeWindow();
        return false;
    }
    SDL_StopTextInput();  // a field asks for it
    if (offscreen) Clock::setManual(Clock::wallMs());
    return true;
}

void setWindowIcon(const std::string& file) {
    Image image = Image::decode(files::read(file));
    if (!window || image.pixels.empty()) return;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(image.pixels.data(), image.w, image.h, 32,
                                                           image.w * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

void closeWindow() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    render::closeContext();
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Size windowSize() {
    int w = 0, h = 0;
    if (window) SDL_GL_GetDrawableSize(window, &w, &h);
    return {float(w), float(h)};
}

void setDesignSize(Size size) { render::setDesignSize(size); }

void setFrameInterval(double seconds) { interval = seconds; }

Node* scene() {
    if (!theScene) {
        theScene = make<Node>();
        theScene->setSize({SCR_W, SCR_H});
        theScene->onEnter();
    }
    return theScene;
}

void resetScene() {
    touches::reset();
    if (theScene) {
        theScene->removeAll();
        theScene->onExit();
    }
    theScene = nullptr;
    FrameLists::stopAllActions();
    if (http::isBusy()) http::shutDown();
    {
        const std::lock_guard lock(taskLock);
        tasks.clear();
    }
    Object::drainPool();
}

void step(float seconds) {
    const size_t going = FrameLists::actions();  // the others begin with the next picture, after this time
    touches::frameBegins(seconds);
    runTasks();
    guarded(readEvents);
    touches::allHeard();
    guarded([=] { FrameLists::stepActions(seconds, going); });
    guarded([=] { FrameLists::update(seconds); });
    if (render::isOpen()) guarded([] { render::frame(scene(), !offscreen); });
    Object::drainPool();
    textures::trim();
}

bool frame() {
    const float passed = nextFrame();
    if (paused) {
        guarded(readEvents);  // one of them may wake the game
    } else {
        step(passed);
        touches::frameDrawn(double(Clock::steadyMs() - lastStep) / 1000);
    }
    return !std::exchange(ended, false);
}

void run() {
    while (frame()) {
    }
}

void end() { ended = true; }
void pause() { paused = true; }
void resume() { paused = false; }

void post(std::function<void()> task) {
    const std::lock_guard lock(taskLock);
    tasks.push_back(std::move(task));
}

bool savePicture(const std::string& file) { return render::savePicture(file); }

void showKeyboard(const Node* field) {
    if (!window) return;
    if (!field) return SDL_StopTextInput();
    int w = 1, h = 1, pixelsW = 1, pixelsH = 1;
    SDL_GetWindowSize(window, &w, &h);
    SDL_GL_GetDrawableSize(window, &pixelsW, &pixelsH);
    const float unit = render::pixelsPerUnit(), toWindow = float(h) / float(pixelsH);
    const Rect view = render::viewport();
    const Size size = field->size();
    const Vec2 corner = field->localToWorld({0, 0});
    const SDL_Rect place{int((corner.x * unit + view.x) * toWindow),
                         int((float(pixelsH) - (corner.y + size.h) * unit - view.y) * toWindow),
                         int(size.w * unit * toWindow), int(size.h * unit * toWindow)};
    SDL_SetTextInputRect(&place);  // the list of an input method opens beside it
    SDL_StartTextInput();
}

void typeText(const std::string& text) {
    if (TextField* field = TextField::attached()) field->insert(text);
}

void composeText(const std::string& text) {
    if (TextField* field = TextField::attached()) field->compose(text);
}

void pressBackspace() {
    if (TextField* field = TextField::attached()) field->deleteBackward();
}

}  // namespace director

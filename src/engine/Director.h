// The frame loop, the window and the one scene. Time comes from the clock that tests and scripts turn.
#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"

/// The design screen. 960 × 640 until start-up sets it; read at each use.
extern float SCR_W, SCR_H, SCR_W2, SCR_H2, SCR_SCALE;
void setScreen(float w, float h, float scale = 1);

struct WindowOptions {
    std::string title;
    int width = 1136, height = 640;
    bool offscreen = false;
    bool grows = false;  // on a screen where this size would be tiny
};

namespace director {
bool openWindow(const WindowOptions& options);  // false, with one log line, without a display
void closeWindow();
void setWindowIcon(const std::string& file);
Size windowSize();  // device pixels
/// All of it visible, uniformly scaled, centred, with bars around.
void setDesignSize(Size size);
void setFrameInterval(double seconds);

Node* scene();             // made when first asked for
void resetScene();         // drops everything; tests and the end of the program
void step(float seconds);  // tasks, input, actions, updates, drawing, pool
bool frame();              // waits for the next one and steps; false after `end`
void run();                // frames at the interval until `end`
void end();                // from anywhere, also from a callback
void pause();
void resume();  // the next step contains the whole pause

void post(std::function<void()> task);  // from any thread; runs on the main thread, in order
bool savePicture(const std::string& file);

/// Called by the platform's loop or by a script: touches in design coordinates.
void touchBegan(int id, Vec2 at);
void touchMoved(int id, Vec2 at);
void touchEnded(int id, Vec2 at);
void cancelTouches(const Node* in = nullptr);  // of those who claimed one in there, or all
constexpr float kSameSpot = 40;                // how far apart the touches of a hasty finger may be
/// Something else stands under the finger. For a moment a tap where the last touch was is a hasty second one
/// and does nothing, save that who closed one thing may close the next (`MenuItem::closes`). Drags and long
/// presses count.
void viewChanged(float sameSpot = kSameSpot);
/// Something has come that the player didn't ask for. No tap counts until his fingers have paused, or have
/// gone on for so long that he has seen it.
void interrupted();
void viewSeen();                       // each tap counts again
std::vector<Node*> followers(int id);  // who took this touch, also to do nothing with it
bool isTouched(const Node* node);      // a finger holds a button or a list in it
void zoomedWith(int id);               // by a view; it takes part in the next stroke, too, also when it rests
void takeTouch(int id,
               Node* by);  // everybody else who follows it gets "cancelled"; for lists that begin to scroll
void showKeyboard(const Node* field);  // null: hide
void typeText(const std::string& text);
void composeText(const std::string& text);  // shown until the input method types it, or composes another
void pressBackspace();

extern std::function<void()> onBackground, onForeground;
extern std::function<void(float)> onZoom;  // the mouse wheel
/// Offscreen, game time runs as fast as the machine can, save while this (or a download, or a picture that is
/// being read) says that an answer from outside is on its way: then it keeps pace with the real one.
extern std::function<bool()> isWaiting;
}  // namespace director

// Plays a written script as a player would, on the screen that is there. One command a line:
//
//   tap TEXT | tap X,Y        touch and lift what shows this text or picture, or a point of the design screen
//   tap TEXT beside OTHER     of several, the nearest to the right of the other text
//   drag X,Y X,Y [MS]
//   type TEXT                 into the field that has the keyboard; \n ends the typing
//   wait MS                   of game time
//   skip HOURS                at once, for the game and its built-in server; 0.5 is half an hour
//   until TEXT [MS]           wait until the text is on the screen, at most MS (10000)
//   shot FILE.png
//   see CLASS[-NAME]          wait until this dialog is in front and at rest, or this view without one; no
//                             text or button may stand off the screen or show a placeholder; then
//                             shot CLASS[-NAME].png
//   tree [FILE]               what is visible, one JSON object a line; the last names the dialog in front
//   quit
//
// A text may stand in quotes. Whole texts are found first, then those that contain it. # begins a comment.
#pragma once

#include <istream>
#include <string>

#include "engine/Node.h"

namespace script {

/// The kind of node that `see` waits for; its text is the dialog's name.
inline constexpr const char* kDialog = "dialog";
std::string className(const Node& node);

/// Plays to the end. False: a command could not be done; one line on standard error says what was looked
/// for and what was there.
bool play(std::istream& commands);

/// What is visible, as `tree` writes it.
std::string tree();

}  // namespace script

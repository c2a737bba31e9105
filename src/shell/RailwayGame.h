// What the shell leads to: see shell/Game.h.
#pragma once

#include <memory>

class Game;
std::unique_ptr<Game> makeRailwayGame();

// News that runs once across the screens.
#pragma once

#include <string>
#include <vector>

class Player;
class World;

/// Their texts stand in content/tables/texts.py. The system's own run on a strip of their own.
enum class Headline { Level = 1, Boss = 4, Alliance = 5, Present = 13, System = 200 };

/// To all who are present.
void announce(World& world, Headline kind, const std::vector<std::string>& values);
/// To one player, present or at the next login.
void announceTo(Player& player, Headline kind, const std::vector<std::string>& values);

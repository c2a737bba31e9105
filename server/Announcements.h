// News that runs once across the screens of all who are present.
#pragma once

#include <string>
#include <vector>

class Player;
class World;

/// Their texts stand in content/tables/texts.py. The system's own run on a strip of their own.
enum class Headline { Level = 1, Boss = 4, Alliance = 5, Present = 13, System = 200 };

void announce(World& world, Headline kind, const std::vector<std::string>& values);
/// To one who is present.
void announceTo(Player& player, Headline kind, const std::vector<std::string>& values);

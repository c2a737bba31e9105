// Which trains the train list shows, and in which order.
#pragma once

#include "data/Railway.h"

struct TrainFilter {
    bool staying = true, running = true, byPower = false;
    std::string search{};  // part of a train type's or a home station's name
};
enum class TrainPage { Normal, Idle, Choice };  // Choice: those that can be taken for something now

std::vector<int> listTrains(const Railway& railway, TrainPage page, const TrainFilter& filter);

// Trains on their way: departure, stops, income, and the captains who drive on by themselves.
#pragma once

#include <vector>

#include "server/Depot.h"
#include "server/Tally.h"

inline constexpr size_t kMostStops = 100;  // of a route: many of them have to fit into a message
/// 0, or why a train can't go that way. The route begins where it stands.
int checkRoute(Player& player, const CGAddItemTrainNotice& train, const std::vector<int>& route, double now);

/// Pays and counts trips of a captain or an idle run, and gives their gold. Who does several drives to and
/// fro: every other one ends where the first began. All such trips of a day together bring the experience of
/// one level at most.
BigNum payUnattended(Player& player, const std::vector<Trip>& trips);
/// What a trip of a train brings that nobody loads by hand, without what it costs.
BigNum ownIncome(const CGItemListElementTrain& train, const TrainStats& stats, const std::vector<int>& route);

int depart(Player& player, const CGStartTrainsReq& request);
/// Brings a running train to its end now.
int arriveNow(Player& player, int trainId);

/// What has happened until now. Before the client has the player's lists only captains' trains move on: the
/// others arrive before the player's eyes.
void settle(Player& player);
/// At midnight the trains of who is away arrive too, so that the day's contests count them.
void settleAll(Player& player);

std::vector<int> captainRoute(Player& player, int captainId);
void setCaptainRoute(Player& player, int captainId, const std::vector<int>& route);  // empty: forgets it
/// His train still gets where it is going.
void stopCaptain(Player& player, CGAddItemCaptainNotice& captain, int why);
bool canDriveAlone(Player& player, CGAddItemCaptainNotice& captain);
/// The captain sends his train along his route, or waits for power. A refusal ends his route.
int sendByCaptain(Player& player, CGAddItemCaptainNotice& captain, double now);

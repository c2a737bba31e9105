// What the player is asked to do, and how far he is.
#pragma once

#include "server/Player.h"

/// Targets of QuestSubType_OpenUI that the server sees by itself; the client reports the lower ones.
/// What a deed takes is the award group of the same number.
enum Deed { kCaptainDrives = 101, kRunsIdle, kCoupled, kHasWarehouse, kInAlliance };

/// Something of a QuestSubType_ was done; `what` is the kind of goods or the dialog.
void questProgress(Player& player, int goal, const BigNum& amount, int what = 0);
/// Daily quests begin anew with every day.
void refreshDailyQuests(Player& player, double now);
int waitingProvince(Player& player);  // whose boss was challenged; 0 without one

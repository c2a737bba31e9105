#include <gtest/gtest.h>

#include "player/GamePlayer.h"

TEST(Hub, Links) { GamePlayer hub; EXPECT_EQ(g_pGamePlayer, &hub); }

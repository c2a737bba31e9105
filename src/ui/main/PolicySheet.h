// The publisher's pages on their sheet, for the start screen and for ZcxyPanel, which add their own buttons.
#pragma once

#include "widgets/Board.h"

enum class Policy { UserAgreement, Privacy, Children, AgeTip };

void layPolicy(Board on, Policy policy, bool inGame);

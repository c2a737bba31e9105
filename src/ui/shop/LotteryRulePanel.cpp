#include "ui/shop/LotteryRulePanel.h"

#include "ui/shop/BlackMarketRulePanel.h"

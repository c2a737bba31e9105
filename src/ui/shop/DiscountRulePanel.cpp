#include "ui/shop/DiscountRulePanel.h"

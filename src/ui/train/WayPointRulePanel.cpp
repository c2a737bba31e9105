#include "ui/train/WayPointRulePanel.h"

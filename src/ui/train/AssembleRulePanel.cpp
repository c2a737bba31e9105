#include "ui/train/AssembleRulePanel.h"

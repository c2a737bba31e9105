#include "ui/captain/CaptainRulePanel.h"

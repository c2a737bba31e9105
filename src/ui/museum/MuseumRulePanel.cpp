#include "ui/museum/MuseumRulePanel.h"

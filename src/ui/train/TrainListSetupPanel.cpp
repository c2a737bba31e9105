#include "ui/train/TrainListSetupPanel.h"

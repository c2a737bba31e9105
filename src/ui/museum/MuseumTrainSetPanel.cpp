#include "ui/museum/MuseumTrainSetPanel.h"

#include "ui/captain/CaptainSetUpPanel.h"

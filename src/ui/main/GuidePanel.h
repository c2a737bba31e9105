#pragma once
#include "engine/Node.h"
class GuidePanel : public Layer {};

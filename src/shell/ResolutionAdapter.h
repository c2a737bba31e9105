// The size of the screen that layouts count in, for a window of any shape.
#pragma once

#include "engine/Files.h"

class ResolutionAdapter {
 public:
    /// `known` names sizes of their own for some screens: {"1920x1080": "{1136,640}"}.
    static Size GetResolution(Size screen, const PValue& known);
    /// Extra scale of dialogs on screens that are flatter than most.
    static float dialogScale(Size design);
};

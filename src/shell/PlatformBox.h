// A question of the platform's, over everything else.
#pragma once

#include "engine/Node.h"
#include "host/DesktopHost.h"

class PlatformBox : public Layer {
 public:
    explicit PlatformBox(const HostQuestion& question);
    static PlatformBox* show(const HostQuestion& question);
};

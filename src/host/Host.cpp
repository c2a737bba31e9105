#include "host/Host.h"

Host host;
HostAnswers hostAnswers;

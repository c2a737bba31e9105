#include "base/Log.h"

#include <cstdio>
#include <string>

#ifdef __ANDROID__
#include <android/log.h>
#endif

void log(std::string_view line) {
#ifdef __ANDROID__
    __android_log_write(ANDROID_LOG_INFO, "railway", std::string(line).c_str());
#else
    const std::string out = std::string(line) + '\n';  // one write, so that threads don't mix their lines
    std::fwrite(out.data(), 1, out.size(), stderr);
    std::fflush(stderr);
#endif
}

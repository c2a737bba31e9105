// GET requests whose answer comes on the main thread in a later frame.
#pragma once

#include <functional>
#include <string>

struct HttpAnswer {
    std::string url, tag, body, error;
    int status = 0;
    bool ok() const { return error.empty() && status >= 200 && status < 400; }
};

namespace http {
void get(const std::string& url, const std::string& tag, std::function<void(const HttpAnswer&)> done,
         int timeoutSeconds = 10);
bool isBusy();    // an answer is still to come
void shutDown();  // joins what still runs; no callback comes afterwards
/// libcurl's handles with what all our transfers have in common, for those on a thread of their own.
void* newMulti();
void* newTransfer(const std::string& url);
}  // namespace http

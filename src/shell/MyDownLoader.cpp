#include "shell/MyDownLoader.h"

#include <curl/curl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <map>
#include <utility>

#include "base/Log.h"
#include "engine/Http.h"
#include "host/Settings.h"
#include "net/Messages.h"
#include "shell/Resources.h"

namespace fs = std::filesystem;

MyDownLoader::~MyDownLoader() = default;  // the worker is stopped and waited for

void MyDownLoader::DoWork(const CLResourceVerRes& update) {
    if (worker_.joinable()) return;
    baseUrl_ = update.BaseUrl.empty() ? currentSettings.downloads : update.BaseUrl;
    version_ = update.Version;
    bytes_ = update.Bytes;
    elapsed_ = 0;
    std::error_code ignored;
    for (const auto& file : update.FileList) {
        if (std::ranges::count(paths_, file.FilePath)) continue;
        if (!resources_.accepts(file.FilePath))
            log("The update names a file outside its folder; it is left out: " + file.FilePath);
        else if (resources_.holds(file.FilePath, version_))
            received_ += static_cast<int64_t>(fs::file_size(resources_.folder() + file.FilePath, ignored));
        else paths_.push_back(file.FilePath);
    }
    if (baseUrl_.empty() && !paths_.empty())
        log("The login server names no place for its update: give one with --downloads");
    curl_global_init(CURL_GLOBAL_DEFAULT);
    worker_ = std::jthread([this](std::stop_token stop) { ThreadRun(std::move(stop)); });
}

/// A pass over all files; those that failed are tried again in a later one, 5 seconds apart. What the server
/// refuses, or sends broken, is left out once a pass has brought no more of it: nobody waits for that for
/// ever.
void MyDownLoader::ThreadRun(std::stop_token stop) {
    const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> multi(http::newMulti(), curl_multi_cleanup);
    const std::stop_callback wake(stop, [&] { curl_multi_wakeup(multi.get()); });
    std::vector<std::string> missing = paths_;
    size_t fewest = SIZE_MAX;  // that came broken or not at all
    while (!stop.stop_requested()) {
        bool unwritable = false, refused = false;
        const bool alone = isAlone();
        if (alone)
            std::erase_if(missing, [&](const std::string& path) {
                const Fetch result = fetch(multi.get(), path, stop);
                unwritable |= result == Fetch::Unwritable;
                refused |= result == Fetch::Refused;
                return result == Fetch::Whole || result == Fetch::Refused;
            });
        if (missing.empty()) {
            std::vector<std::string> good = paths_;
            const std::vector<std::string> broken = Resources::leaveOutBroken(arrivals_, good);
            if (!broken.empty() && broken.size() < std::exchange(fewest, broken.size())) {
                std::error_code ignored;
                for (const std::string& path : broken) {
                    received_ -= static_cast<int64_t>(fs::file_size(arrivals_ + path, ignored));
                    fs::remove(arrivals_ + path, ignored);
                }
                missing = broken;
                if (!refused) continue;  // a proxy's page, perhaps
            } else {
                isAll_ = broken.empty();
                paths_ = std::move(good);
            }
        }
        if (alone && (missing.empty() || unwritable)) {
            fetched_ = unwritable ? Fetch::Unwritable : Fetch::Whole;
            return;
        }
        std::unique_lock lock(lock_);
        pause_.wait_for(lock, stop, std::chrono::seconds(5), [] { return false; });
    }
}

/// Two games may share a folder by mistake: the second one waits until the first one's update is in force.
bool MyDownLoader::isAlone() {
    if (!arrivals_.empty()) return true;
    folder_.reset(opendir(resources_.folder().c_str()));
    if (folder_ && flock(dirfd(folder_.get()), LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) return false;
    arrivals_ = resources_.arrivals(version_);
    return true;
}

/// The names of files may hold what means something else in an address.
static std::string addressOf(const std::string& file) {
    static const std::map<char, std::string> kCodes{{' ', "%20"}, {'#', "%23"}, {'%', "%25"}, {'?', "%3F"}};
    std::string address;
    for (const char c : file) address += kCodes.contains(c) ? kCodes.at(c) : std::string(1, c);
    return address;
}

MyDownLoader::Fetch MyDownLoader::fetch(void* multi, const std::string& path, const std::stop_token& stop) {
    if (stop.stop_requested()) return Fetch::Later;
    const std::string target = arrivals_ + path,
                      part = arrivals_ + ".part";  // no file of a list can have that name
    std::error_code problem;
    // An earlier run got this far; only an empty file may be what a power cut has left of it.
    if (const auto size = fs::file_size(target, problem); !problem && size > 0) {
        received_ += static_cast<int64_t>(size);
        return Fetch::Whole;
    }
    fs::create_directories(fs::path(target).parent_path(), problem);
    std::FILE* file = std::fopen(part.c_str(), "wb");
    if (!file) {
        log("The update can't write " + part);
        return Fetch::Unwritable;
    }

    const int64_t before = received_;
    struct Sink {
        std::FILE* file;
        std::atomic<int64_t>& received;
    } sink{file, received_};
    const auto write = [](char* data, size_t, size_t count, void* to) {
        auto& sink = *static_cast<Sink*>(to);
        sink.received += static_cast<int64_t>(count);
        return std::fwrite(data, 1, count, sink.file);
    };
    CURL* easy = http::newTransfer(baseUrl_ + addressOf(path));
    curl_easy_setopt(easy, CURLOPT_FAILONERROR, 1L);      // an error page is no file
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);  // a large file may take as long as it takes
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, 100L);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, 10L);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION,
                     static_cast<size_t (*)(char*, size_t, size_t, void*)>(write));
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, &sink);
    curl_multi_add_handle(multi, easy);

    CURLcode result = CURLE_ABORTED_BY_CALLBACK;
    for (int running = 1; running && !stop.stop_requested();) {
        curl_multi_perform(multi, &running);
        if (running) curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &left))
        if (message->msg == CURLMSG_DONE) result = message->data.result;
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    curl_multi_remove_handle(multi, easy);
    curl_easy_cleanup(easy);

    // Nor is the page of a redirection that leads nowhere.
    const bool whole = result == CURLE_OK && status / 100 == 2 && !stop.stop_requested();
    bool written = result != CURLE_WRITE_ERROR;
    if (whole) written = std::fflush(file) == 0 && fsync(fileno(file)) == 0;  // before it gets its name
    written &= std::fclose(file) == 0;
    if (written && whole) {
        fs::rename(part, target, problem);
        if (!problem) return Fetch::Whole;
    }
    fs::remove(part, problem);
    received_ = before;  // it comes anew
    const bool noAddress = result == CURLE_URL_MALFORMAT || result == CURLE_UNSUPPORTED_PROTOCOL;
    if (written && !whole) return status >= 300 || noAddress ? Fetch::Refused : Fetch::Later;
    log("The update can't write " + target);
    return Fetch::Unwritable;
}

MyDownLoader::Outcome MyDownLoader::MyUpdate(float seconds) {
    elapsed_ += seconds;
    const Fetch all = fetched_.exchange(Fetch::Later);
    if (all == Fetch::Later) return None;
    return all == Fetch::Whole && resources_.install(version_, paths_, isAll_) ? InForce : Failed;
}

float MyDownLoader::GetProgressPer() const {
    return bytes_ > 0 ? static_cast<float>(received_) * 100 / static_cast<float>(bytes_) : 0;
}

float MyDownLoader::GetDlRemainSec() const {
    const auto received = static_cast<float>(received_);
    if (received <= 0 || elapsed_ <= 0.01f) return -1;
    return (static_cast<float>(bytes_) - received) / (received / elapsed_);
}

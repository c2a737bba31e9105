#include "engine/Http.h"

#include <curl/curl.h>

#include <atomic>
#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "base/Log.h"
#include "engine/Director.h"

namespace http {

namespace {

constexpr size_t kLongestAnswer = 4 << 20;

/// What the worker sees of a request; the callback never leaves the main thread.
struct Transfer {
    unsigned id = 0;
    int timeout = 0;
    HttpAnswer answer;
};

std::map<unsigned, std::function<void(const HttpAnswer&)>> waiting;  // main thread only
unsigned lastId = 0;

void deliver(unsigned id, const HttpAnswer& answer) {
    auto entry = waiting.extract(id);
    if (entry && entry.mapped()) entry.mapped()(answer);
}

size_t append(char* bytes, size_t, size_t count, void* to) {
    auto& body = *static_cast<std::string*>(to);
    if (body.size() + count > kLongestAnswer) return 0;  // ends the transfer with an error
    body.append(bytes, count);
    return count;
}

/// No proxy can reach the own machine. What the user excepts stays excepted.
std::string hostsWithoutProxy() {
    const std::string own = "localhost,127.0.0.0/8,::1";
    const char* listed = std::getenv("no_proxy");
    if (!listed) listed = std::getenv("NO_PROXY");
    if (!listed) return own;
    return std::string(listed) == "*" ? listed : own + "," + listed;
}

class Worker {
 public:
    Worker() : multi_(newMulti()), thread_([this] { work(); }) {}

    ~Worker() {
        stop_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void add(std::unique_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(lock_);
            fresh_.push_back(std::move(transfer));
        }
        curl_multi_wakeup(multi_);
    }

 private:
    void begin(std::unique_ptr<Transfer> transfer) {
        CURL* easy = newTransfer(transfer->answer.url);
        curl_easy_setopt(easy, CURLOPT_TIMEOUT, long(transfer->timeout));
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, append);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, &transfer->answer.body);
        curl_multi_add_handle(multi_, easy);
        running_[easy] = std::move(transfer);
    }

    void finish(CURL* easy, CURLcode result) {
        auto transfer = std::move(running_.extract(easy).mapped());
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        transfer->answer.status = int(status);
        if (result != CURLE_OK) transfer->answer.error = curl_easy_strerror(result);
        if (result == CURLE_PEER_FAILED_VERIFICATION || result == CURLE_SSL_CACERT_BADFILE)
            log("A server's certificate was refused. Does this libcurl know whom to trust?");
        curl_multi_remove_handle(multi_, easy);
        curl_easy_cleanup(easy);
        director::post([id = transfer->id, answer = std::move(transfer->answer)] { deliver(id, answer); });
    }

    void work() {
        while (!stop_) {
            std::vector<std::unique_ptr<Transfer>> fresh;
            {
                const std::lock_guard lock(lock_);
                fresh.swap(fresh_);
            }
            for (auto& transfer : fresh) begin(std::move(transfer));
            int left = 0;
            curl_multi_perform(multi_, &left);
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        for (auto& [easy, transfer] : running_) {
            curl_multi_remove_handle(multi_, easy);
            curl_easy_cleanup(easy);
        }
    }

    CURLM* multi_;
    std::mutex lock_;
    std::vector<std::unique_ptr<Transfer>> fresh_;
    std::map<CURL*, std::unique_ptr<Transfer>> running_;  // the thread's own
    std::atomic<bool> stop_ = false;
    std::thread thread_;
};

std::unique_ptr<Worker> worker;

}  // namespace

void get(const std::string& url, const std::string& tag, std::function<void(const HttpAnswer&)> done,
         int timeoutSeconds) {
    if (!worker) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        worker = std::make_unique<Worker>();
    }
    waiting[++lastId] = std::move(done);
    auto transfer = std::make_unique<Transfer>();
    transfer->id = lastId;
    transfer->timeout = timeoutSeconds;
    transfer->answer.url = url;
    transfer->answer.tag = tag;
    worker->add(std::move(transfer));
}

void* newMulti() {
    CURLM* multi = curl_multi_init();
    // CURLMOPT_QUICK_EXIT, by its number: it takes the place of CURLOPT_QUICK_EXIT in libcurls newer than
    // Debian 13's.
    curl_multi_setopt(multi, CURLMoption(21), 1L);
    return multi;
}

void* newTransfer(const std::string& url) {
    CURL* easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(easy, CURLOPT_NOPROXY, hostsWithoutProxy().c_str());
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // nobody waits for a name server that doesn't answer
    return easy;
}

bool isBusy() { return !waiting.empty(); }

void shutDown() {
    worker = nullptr;
    std::exchange(waiting, {});
}

}  // namespace http

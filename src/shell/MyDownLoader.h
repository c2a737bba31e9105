// Fetches an update of the game's files on its own thread. They come into force together, when all are whole;
// what an interrupted run has fetched is not fetched again. Destroying the object stops the transfer at once.
#pragma once

#include <dirent.h>

#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class Resources;
struct CLResourceVerRes;

class MyDownLoader {
 public:
    explicit MyDownLoader(Resources& resources) : resources_(resources) {}
    ~MyDownLoader();

    void DoWork(const CLResourceVerRes& update);  // once
    enum Outcome { None, InForce, Failed };       // Failed: it can't be stored here, and the old files stay
    Outcome MyUpdate(float seconds);              // tells the outcome once

    float GetProgressPer() const;
    float GetDlRemainSec() const;  // -1 while nothing can be said

 private:
    void ThreadRun(std::stop_token stop);
    bool isAlone();
    enum class Fetch { Whole, Later, Refused, Unwritable };
    Fetch fetch(void* multi, const std::string& path, const std::stop_token& stop);

    Resources& resources_;
    std::vector<std::string> paths_;
    bool isAll_ = true;  // nothing was left out
    std::string baseUrl_, arrivals_;
    std::unique_ptr<DIR, int (*)(DIR*)> folder_{nullptr, closedir};  // locked while files come into it
    int version_ = 0, bytes_ = 0;
    float elapsed_ = 0;
    std::atomic<int64_t> received_ = 0;
    std::atomic<Fetch> fetched_ = Fetch::Later;  // all of them
    std::mutex lock_;
    std::condition_variable_any pause_;
    std::jthread worker_;
};

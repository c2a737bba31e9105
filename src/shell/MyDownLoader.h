// Fetches an update of the game's files on its own thread. They come into force together, when all are whole;
// what an interrupted run has fetched is not fetched again. Destroying the object stops the transfer at once.
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class Resources;
struct CLResourceVerRes;

class MyDownLoader {
 public:
    /// `done`: everything is fetched and recorded.
    MyDownLoader(Resources& resources, std::function<void()> done);
    ~MyDownLoader();

    void DoWork(const CLResourceVerRes& update);  // once
    void MyUpdate(float seconds);

    float GetProgressPer() const;
    float GetDlRemainSec() const;  // -1 while nothing can be said

 private:
    void ThreadRun(std::stop_token stop);
    bool fetch(void* multi, const std::string& path, const std::stop_token& stop);

    Resources& resources_;
    std::function<void()> done_;
    std::vector<std::string> paths_;
    std::string baseUrl_, arrivals_;
    int version_ = 0, bytes_ = 0;
    float elapsed_ = 0;
    std::atomic<int64_t> received_ = 0;
    std::atomic<bool> finished_ = false;
    std::mutex lock_;
    std::condition_variable_any pause_;
    std::jthread worker_;
};

// Those who want to hear of something, each for as long as its owner lives.
#pragma once

#include <functional>
#include <list>

#include "engine/Object.h"

template <class News>
class Listeners {
 public:
    using Listener = std::function<void(const News&)>;

    /// Safe to call from within a listener.
    void listen(const Tracked* owner, Listener listener) {
        listeners_.push_back({owner, std::move(listener)});
    }

    void tell(const News& news) {
        ++depth_;
        for (const Entry& entry : listeners_)
            if (entry.owner) entry.listener(news);
        if (--depth_ == 0) listeners_.remove_if([](const Entry& entry) { return !entry.owner; });
    }

 private:
    struct Entry {
        Weak<const Tracked> owner;
        Listener listener;
    };
    std::list<Entry> listeners_;  // a listener may add another while the list is walked
    int depth_ = 0;
};

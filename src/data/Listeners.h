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
        const Walk walk(*this);
        for (const Entry& entry : listeners_)
            if (entry.owner) entry.listener(news);
    }

 private:
    /// The dead go when nobody walks the list any more, also after a listener that throws.
    struct Walk {
        explicit Walk(Listeners& all) : all(all) { ++all.depth_; }
        ~Walk() {
            if (--all.depth_ == 0) all.listeners_.remove_if([](const Entry& entry) { return !entry.owner; });
        }
        Walk(const Walk&) = delete;
        Listeners& all;
    };
    struct Entry {
        Weak<const Tracked> owner;
        Listener listener;
    };
    std::list<Entry> listeners_;  // a listener may add another while the list is walked
    int depth_ = 0;
};

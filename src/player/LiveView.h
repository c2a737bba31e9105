// What keeps a dialog, or a page of one, up to date: it follows the hub's changes, hears pushes, and asks for
// what it alone shows. GameDialog and TabPage are made of it.
#pragma once

#include <initializer_list>
#include <set>

#include "engine/Node.h"
#include "player/GamePlayer.h"

class LiveView {
 protected:
    explicit LiveView(Node* self) : self_(self) {}
    ~LiveView() = default;

    /// Draws what is known now. It sends nothing and changes nothing; it may run at any time.
    virtual void refresh() = 0;
    /// `refresh` with the next frame, or once the finger has left.
    void redraw();

    /// In `build`: redraws after these changes, and once a minute, since terms, prices and events end by the
    /// clock alone.
    void refreshOn(std::initializer_list<Change::What> what) {
        refreshOn_.insert(what);
        self_->scheduleUpdate();
    }
    /// In `build`: hears a push while it is open, ahead of the hub, and redraws.
    template <class Notice, class Take>
    void onPush(Take take) {
        pushes_.emplace_back(Notice::kId,
                             [take](const AnyMessage& push) { take(std::as_const(*push.as<Notice>())); });
    }
    /// Asks for what changes no store. `done` may use `this`; a redraw follows it.
    template <class Req, class Done>
    bool request(Req request, Done done, GamePlayer::Ask how = {}) {
        const auto answered = [this, done](const typename Req::Reply& reply) {
            redraw();
            done(reply);
        };
        return hub().ask(std::move(request), weakly(self_, answered), std::move(how));
    }
    /// The same for an answer that is only kept: `into` is a member of this.
    template <class Req, class Kept>
    bool fetch(Req what, Kept& into, GamePlayer::Ask how = {}) {
        return request(
            std::move(what), [&into](const typename Req::Reply& reply) { into = reply; }, std::move(how));
    }

    // For the two that are made of it
    virtual bool isOpen() const = 0;
    void follow();   // the hub of the moment; whoever calls this draws next
    void catchUp();  // once a frame while in view

 private:
    Node* self_;
    std::set<Change::What> refreshOn_;
    std::vector<std::pair<int, std::function<void(const AnyMessage&)>>> pushes_;  // by message
    bool stale_ = false;
    int64_t minute_ = 0;  // of the last look at the clock
    Weak<GamePlayer> heard_;
};

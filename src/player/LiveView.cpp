#include "player/LiveView.h"

#include <typeinfo>

#include "base/Log.h"
#include "engine/Director.h"

void LiveView::redraw() {
    stale_ = true;
    self_->scheduleUpdate();
}

static int64_t minuteNow() { return hasHub() ? hub().GetSvrTm() / 60'000 : 0; }

void LiveView::follow() {
    stale_ = false;
    minute_ = minuteNow();
    if (!hasHub() || heard_.get() == &hub()) return;
    heard_ = &hub();
    hub().changes.listen(self_, [this](const Change& change) {
        if (refreshOn_.contains(change.what)) redraw();
    });
    hub().hearPushes(self_, [this](const AnyMessage& push) {
        const Ref<Node> held = self_;  // it may close itself
        for (const auto& [id, take] : pushes_)
            if (id == push.id && isOpen()) redraw(), take(push);
    });
}

void LiveView::catchUp() {
    if (!refreshOn_.empty() && std::exchange(minute_, minuteNow()) != minuteNow()) stale_ = true;
    if (!stale_ || !hasHub() || director::isTouched(self_)) return;
    stale_ = false;
    const int before = hub().requestsMade();
    refresh();
    if (hasHub() && hub().requestsMade() != before)
        log(std::string(typeid(*this).name()) + " sends a request when it redraws; ask in opened().");
}

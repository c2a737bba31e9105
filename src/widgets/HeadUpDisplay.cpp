#include "widgets/HeadUpDisplay.h"

#include "engine/Action.h"
#include "engine/Director.h"

void HudText::ShowInfo(const std::string& text) {
    stopAllActions();
    step_ = FadingIn;
    if (!label_) {
        add(plate_ = make<Shapes>());
        add(label_ = make<MyLabelTTF>(text, "Arial", 24));
        label_->SetStoke(kInk, 1);
        label_->SetFit(SCR_W - 60);
    }
    label_->SetString(text);
    const float half = label_->size().w * label_->scaleX() / 2;
    plate_->clear();
    plate_->line({-half, 0}, {half, 0}, 21, kPlate);
    setPosition(SCR_W2, 0);
    setOpacity(0);
    run(sequence({ease::expoIn(fadeIn(0.2f)), call([this] { hold(); })}));
}

/// An action of its own: it can be read from the next picture on, however long the frame until then was.
void HudText::hold() {
    step_ = Holding;
    run(sequence({delay(1.2f), call([this] { step_ = Drifting; }),
                  together({ease::expoOut(moveBy(3, {0, 60})), ease::expoOut(fadeOut(3))}),
                  call([this] { step_ = Finished; })}));
}

void HudText::setOpacity(uint8_t opacity) {
    Layer::setOpacity(opacity);
    if (!label_) return;
    label_->setOpacity(opacity);
    plate_->setOpacity(opacity);
}

void HeadUpDisplay::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
}

HudText* HeadUpDisplay::GetFreeHt() {
    if (pool_.size() < 3) {
        pool_.push_back(make<HudText>());
        add(pool_.back());
        return pool_.back();
    }
    for (auto* text : pool_)
        if (text->GetStep() == HudText::Finished) return text;
    return nullptr;
}

bool HeadUpDisplay::DoShowInfo(const std::string& text) {
    if (current_ && current_->GetStep() <= HudText::Holding) return false;
    HudText* free = GetFreeHt();
    if (!free) return false;
    free->ShowInfo(text);
    current_ = free;
    return true;
}

void HeadUpDisplay::update(float) {
    if (!queue_.empty() && DoShowInfo(queue_.front())) queue_.pop_front();
}

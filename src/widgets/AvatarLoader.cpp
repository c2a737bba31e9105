#include "widgets/AvatarLoader.h"

#include <cstdlib>

#include "engine/Action.h"
#include "engine/Http.h"
#include "foundation/Func.h"
#include "text/AvatarLoader.h"

namespace text = texts::AvatarLoader;

namespace {
constexpr int kHeads = 23;
constexpr Phrase<> kRobotNames[] = {
    text::robot1,  text::robot2,  text::robot3,  text::robot4,  text::robot5,  text::robot6,  text::robot7,
    text::robot8,  text::robot9,  text::robot10, text::robot11, text::robot12, text::robot13, text::robot14,
    text::robot15, text::robot16, text::robot17, text::robot18, text::robot19, text::robot20, text::robot21,
    text::robot22, text::robot23, text::robot24, text::robot25};

Frame* defaultHead(int64_t number) {
    const auto n = (number % kHeads + kHeads) % kHeads + 1;
    return frames::get("sj_" + std::to_string(n) + ".jpg");
}
}  // namespace

AvatarLoader::AvatarLoader(Size size) : target_(size) {}

void AvatarLoader::DoLoad(int index, const std::string& name) {
    name_ = name;
    showName();
    ShowDefault(index);
}

void AvatarLoader::showName() {
    if (alias_) alias_->SetString(name_);
}

void AvatarLoader::ShowDefault(int index) {
    index_ = index;
    ShowHeadSp(defaultHead(index));
}

void AvatarLoader::LoadRobotLadderHead(int robotId, int playerId) {
    const int64_t hash = Func::JavaHash(std::to_string(robotId) + "name" + std::to_string(playerId));
    name_ = kRobotNames[std::llabs(hash) % std::ssize(kRobotNames)]();
    ShowHeadSp(defaultHead(std::llabs(hash)));
    showName();
}

void AvatarLoader::showSpinner(bool on) {
    if (spinner_) spinner_->removeFromParent();
    spinner_ = nullptr;
    if (!on) return;
    add(spinner_ = make<Sprite>("set_up_icon.png"), 5);
    spinner_->run(forever(rotateBy(1, 360)));
}

void AvatarLoader::HttpGetImg(const std::string& url) {
    if (auto* texture = textures::find(url)) return ShowHeadSp(frames::whole(texture));
    showSpinner(true);
    http::get(url, "get head img", weakly(this, [this, url](const HttpAnswer& answer) {
                  auto* texture = answer.ok() ? textures::add(url, answer.body) : nullptr;
                  if (texture) ShowHeadSp(frames::whole(texture));
                  else ShowDefault(index_);
              }));
}

void AvatarLoader::ShowHeadSp(Frame* frame) {
    showSpinner(false);
    if (head_) head_->removeFromParent();
    add(head_ = make<Sprite>(frame), 10);
    Scale2(target_.w, target_.h);
}

void AvatarLoader::Scale2(float width, float height) {
    target_ = {width, height};
    if (head_ && head_->size().w > 0 && head_->size().h > 0)
        head_->setScale(width / head_->size().w, height / head_->size().h);
}

const std::string& AvatarLoader::GetAlias() {
    if (name_.empty()) name_ = texts::AvatarLoader::nameless();
    return name_;
}

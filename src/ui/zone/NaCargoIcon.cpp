#include "ui/zone/NaCargoIcon.h"

#include "widgets/Board.h"
#include "widgets/Icons.h"

NaCargoIcon::NaCargoIcon() {
    Board on(this);
    num_ = on.line({43, 35}, "", 86, {.size = 18, .align = Align::Right, .stroke = 2, .strokeColor = kWhite});
    name_ = on.label({0, -36}, "", {.size = 16, .stroke = 2, .strokeColor = kWhite, .fit = 90});
}

void NaCargoIcon::initIcon(int cargo, const std::string& name, const std::string& num) {
    loadImg(cargo);
    setName(name);
    SetNum(num);
}

void NaCargoIcon::loadImg(int cargo) {
    if (picture_) picture_->removeFromParent();
    picture_ = Func::newNaCargoImg(cargo, {}, {60, 60});
    if (picture_) add(picture_.get());
}

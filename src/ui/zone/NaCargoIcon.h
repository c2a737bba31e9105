// The small picture of one zone cargo, with a figure above it and its name below.
#pragma once

#include "widgets/MyLabelTTF.h"

class NaCargoIcon : public Node {
 public:
    NaCargoIcon();
    void initIcon(int cargo, const std::string& name, const std::string& num);
    void loadImg(int cargo);  // none for a cargo without a picture
    void setName(const std::string& name) { name_->SetString(name); }
    void SetNum(const std::string& num) { num_->SetString(num); }

 private:
    Weak<Sprite> picture_;
    MyLabelTTF *name_, *num_;
};

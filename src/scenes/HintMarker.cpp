#include "scenes/HintMarker.h"

#include "foundation/media/AniMgr.h"
#include "text/NewbieGuideMgr.h"

namespace text = texts::NewbieGuideMgr;

MyLabelTTF* hintLabel(NewbieGuide::Text hint) {
    // By NewbieGuide::Text
    static constexpr Phrase<> kHints[] = {text::enterStation, text::fullNowStart,  text::tapToLoad,
                                          text::depart,       text::cargoGoesHere, text::seeOtherTrains,
                                          text::openMap,      text::canOpen,       text::buyTrain};
    auto* label = make<MyLabelTTF>(kHints[hint](), FN_HEITI, 24);
    constexpr Color kPlate{11, 42, 86, 225}, kRim{65, 219, 255};
    label->SetBk(kPlate, 2, kRim);
    label->setOpacityInherited(true);
    return label;
}

Node* CreateDownNode(NewbieGuide::Text text, bool above) {
    auto* marker = make<Node>();
    auto* label = hintLabel(text);
    const float side = above ? 1 : -1;
    label->setPosition(0, side * 129);
    marker->add(label);
    AniMgr::NewAniRF(marker, 0, side * 85, "arrow_down")->setScale(1, side);
    marker->add(make<Sprite>("yuanquankuang.png"));
    return marker;
}

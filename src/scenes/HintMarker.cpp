#include "scenes/HintMarker.h"

#include "foundation/Lang.h"
#include "foundation/media/AniMgr.h"

MyLabelTTF* hintLabel(NewbieGuide::Text text) {
    auto* label = make<MyLabelTTF>(lang("NewbieGuideMgr", text), FN_HEITI, 24);
    label->SetStoke({65, 219, 255}, 2);
    return label;
}

Node* CreateDownNode(NewbieGuide::Text text) {
    auto* marker = make<Node>();
    auto* label = hintLabel(text);
    label->setPosition(0, 129);
    marker->add(label);
    AniMgr::NewAniRF(marker, 0, 85, "arrow_down");
    marker->add(make<Sprite>("yuanquankuang.png"));
    return marker;
}

// The guide's overlay: dims all but one spot, points at it, and lets the station master speak. It shows
// whichever step the hub's guide is at.
#pragma once

#include "player/HubWatch.h"
#include "widgets/MyMsgBox.h"

class MyMaskLayer;

class GuidePanel : public Layer {
 public:
    GuidePanel();
    void update(float seconds) override;
    /// For questions that the guide asks the player to answer: beneath its arrows.
    MyMsgBox& question() { return *question_; }

 private:
    void ShowGuide(const StaticGuideBean& step);
    void ShowGuideUI(const StaticGuideUiBean* spot);
    void ShowDlgUI(const StaticGuideDlgBean* tip);
    void OnNext(int next);
    void HideAllGuide();

    HubWatch watch_;
    Node* highlight_;
    Sprite* frame_;
    Shapes* hole_;
    MyMaskLayer* dim_;
    Node* arrows_;
    MyMsgBox *tip_, *question_;
};

// Shows the words of a web page: policies, age tip. Tags are left out; what is longer than the box is
// dragged.
#pragma once

#include <string>

#include "engine/Label.h"
#include "engine/Sprite.h"

class WebView : public ClipBox {
 public:
    /// Placed by its middle; begins to load at once.
    WebView(const std::string& url, Size size, float fontSize = 18);
    const std::string& url() const { return url_; }

    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;

    static std::string plainText(const std::string& html);

 private:
    void show(std::string text);
    void scrollTo(float offset);
    std::string url_;
    Label* label_ = nullptr;
    float offset_ = 0;
};

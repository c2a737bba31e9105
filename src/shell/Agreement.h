// The pages in front of the first login: user agreement, policies, age tip, and the form for a real name.
#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"
#include "ui/main/PolicySheet.h"

class MyButton;
class MyInput;

class AgreementDialog : public Layer {
 public:
    struct Calls {
        std::function<void()> agree;
        std::function<void(Policy)> read;
    };
    AgreementDialog(bool accepted, Calls calls);

 private:
    MyButton* agree_;
};

class PolicyPage : public Layer {
 public:
    PolicyPage(Policy policy, std::function<void()> close);
    bool covers(Vec2) const override { return true; }  // also where it is scaled down
};

class RealNameForm : public Layer {
 public:
    explicit RealNameForm(std::function<void(const std::string& name, const std::string& id)> send);
    void enableSend();

    /// 17 digits and a digit or letter.
    static bool IsValidCardID(const std::string& id);

 private:
    void submit();
    std::function<void(const std::string&, const std::string&)> send_;
    MyInput *name_, *id_;
    MyButton* button_;
};

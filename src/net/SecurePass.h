// Which requests are guarded by the player's secure pass: the client puts it in, the server looks at it
// first.
#pragma once

#include <concepts>

#include "net/Messages.h"

/// Where a guarded request carries the pass; null in any other.
template <class Req>
constexpr int Req::* passField() {
    constexpr bool asksItself =
        std::same_as<Req, CGDropAccountWaitReq>;                     // in its own form, with its own answers
    constexpr bool isFree = std::same_as<Req, CGTrainLevelDownReq>;  // its field stays empty
    if constexpr (asksItself || isFree) return nullptr;
    else if constexpr (requires { &Req::KeyCode; }) return &Req::KeyCode;
    else if constexpr (requires { &Req::Keycode; }) return &Req::Keycode;
    else return nullptr;
}

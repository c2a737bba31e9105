#include "ui/main/PlayerIdBox.h"

#include <charconv>

std::optional<int> playerIdIn(const std::string& typed) {
    int id = 0;
    const bool read = std::from_chars(typed.data(), typed.data() + typed.size(), id).ec == std::errc{};
    return read && id >= 0 ? std::optional(id) : std::nullopt;
}

void PlayerIdBox::build() {
    const Vec2 middle{480, 370};
    ground(middle, "msgboxbg.png");
    field_ = input(middle + Vec2{0, 20}, {.placeholder = words_.hint(),
                                          .fontSize = 20,
                                          .background = "shurukuang.jpg",
                                          .box = {300, 30},
                                          .charLimit = 10,
                                          .allowed = MyInput::Spec::Number});
    button(middle + Vec2{0, -92}, Look::Blue, words_.button(),
           [this] {
               const std::string typed = field_->GetContentStr();
               if (const auto id = playerIdIn(typed)) take(*id);
               else ui::notice(typed.empty() ? words_.missing() : words_.notNumber());
           },
           {.scale = 0.83f});
    button(middle + Vec2{228, 100}, Look::Close, "", [this] { close(); });
}

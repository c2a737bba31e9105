#include "ui/main/SearchField.h"

MyInput* searchField(Board& on, Vec2 at, float width, const SearchWords& words,
                     std::function<void(const std::string&)> search) {
    auto* field = on.input(at, {.placeholder = words.hint,
                                .fontSize = 18,
                                .background = "shurukuang.jpg",
                                .box = {width, 32},
                                .charLimit = 20,
                                .widthLimit = width,
                                .allowed = MyInput::Spec::Name});
    on.button(at + Vec2{width / 2 + 49, 0}, Look::Blue, words.find,
              [field, search = std::move(search)] { search(field->GetContentStr()); }, {.scale = 0.8f});
    return field;
}

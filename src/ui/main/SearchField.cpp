#include "ui/main/SearchField.h"

void searchField(Board& on, Vec2 at, float width, const SearchWords& words, std::string& into,
                 std::function<void()> refresh) {
    auto* field = on.input(at, {.placeholder = words.hint,
                                .fontSize = 18,
                                .background = "shurukuang.jpg",
                                .box = {width, 32},
                                .charLimit = 20,
                                .widthLimit = width,
                                .allowed = MyInput::Spec::Name});
    on.button(at + Vec2{width / 2 + 49, 0}, Look::Blue, words.find,
              [field, &into, refresh = std::move(refresh)] {
                  into = field->GetContentStr();
                  refresh();
              },
              {.scale = 0.8f});
}

#include "features/devtools/button_factory.h"

void UIButtonFactory::Create(const DevButton& data) {
  Button* const button = pbButton.Make(Buttons.Get());
  button->node->name = std::string(data.states.front().caption) + " Button";
  button->SetCaption(data.states.front().caption);
  button->Click([button, data, now = std::size_t(0)]() mutable {
    const std::size_t next = (now + 1) % data.states.size();
    button->SetCaption(data.states[data.caption == DevButton::Caption::OfNext ? next : now].caption);
    data.states[std::exchange(now, next)].act();
  });
}

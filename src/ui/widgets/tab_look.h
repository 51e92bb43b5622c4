#pragma once
// A tab holds two pictures of itself, one for when it is chosen and one for when it isn't.

#include "engine/node.h"

inline void ShowTabAs(const Node& tab, bool isChosen) {
  // Screens name them differently. One that has a mere mark only shows and hides that.
  constexpr std::array<std::pair<std::string_view, std::string_view>, 4> kLooks{
      {{"show", "hide"}, {"enable", "disable"}, {"cur", "Off"}, {"Active", "Off"}}};
  for (const auto& [on, off] : kLooks) {
    Node* const chosen = tab.Find(on);
    if (!chosen) continue;
    chosen->SetActive(isChosen);
    if (Node* const other = tab.Find(off)) other->SetActive(!isChosen);
    return;
  }
}

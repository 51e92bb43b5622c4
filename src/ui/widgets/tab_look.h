#pragma once
// Shows a tab as selected or not selected. The tab has a node for each of the two looks.

#include "engine/node.h"

inline void ShowTabAs(const Node& tab, bool isChosen) {
  // The names of the two nodes in different layouts. Some layouts only have the node for a selected tab.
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

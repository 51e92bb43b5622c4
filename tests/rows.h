#pragma once
// What a row of a panel shows, wherever its list has been scrolled to.

#include <initializer_list>
#include <string>

#include "engine/element.h"
#include "engine/ui.h"
#include "ui/panels/layer_manager.h"

inline Node& RowOf(const char* panel, const std::string& row) {
  const Ref<UIPanel> open = LayerManager::FindPanel(panel);
  Node* const found = open ? open->node->FindDeep(row) : nullptr;
  if (!found) throw std::runtime_error(std::string(panel) + " has no " + row);
  return *found;
}
// Those of its parts that are shown: "lock done ".
inline std::string Marks(const Node& row, std::initializer_list<const char*> parts) {
  std::string shown;
  for (const std::string part : parts) {
    const Node* node = FindElement(row, part);
    while (node && node != &row && node->ActiveSelf()) node = node->Parent();
    if (node == &row) shown += part + " ";
  }
  return shown;
}
inline std::string TextIn(const Node& row, std::string_view part) {
  const Node* const found = FindElement(row, part);
  const auto* const text = found ? found->GetBelow<Text>(Inactive::Include) : nullptr;
  return text ? text->GetText() : "no text";
}
inline bool Shows(const Node& row, const std::string& part) { return !Marks(row, {part.c_str()}).empty(); }
// Those of a list that are shown.
inline std::vector<const Node*> RowsOf(const Node& list) {
  std::vector<const Node*> rows;
  std::ranges::copy_if(list.Children(), std::back_inserter(rows), [](const Node* row) { return row->ActiveSelf(); });
  return rows;
}

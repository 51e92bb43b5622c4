#pragma once
// Reads the visible elements of a page, or of a row in a list. The row may be scrolled out of view:
//
//   const Node& row = game.Find("UIWishGem/place0");
//   Shown::Words(row, "coins")                      // "From 150M"
//   Shown::Marks(row, {"none", "gem", "gem/glow"})  // names of the visible ones: "gem gem/glow "
//
// An element is found by its name, at any depth. If several have this name, the nearest one is used. "gem/glow" is an
// element "glow" below an element "gem".

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/element.h"
#include "engine/ui.h"

namespace Shown {

// Returns the element, or null if it is hidden.
inline const Node* Part(const Node& in, std::string_view name) {
  const Node* const part = FindElement(in, name);
  return part && part->Active() ? part : nullptr;
}
inline bool Is(const Node& in, std::string_view name) { return Part(in, name) != nullptr; }
inline std::string Marks(const Node& in, std::initializer_list<std::string> names) {
  std::string marks;
  for (const std::string& name : names)
    if (Is(in, name)) marks += name + " ";
  return marks;
}
// Returns the text of the element, or the first text below it. Empty if the element is hidden.
inline std::string Words(const Node& in, std::string_view name) {
  const Node* const part = Part(in, name);
  const auto* const text = part ? part->GetBelow<Text>() : nullptr;
  return text ? text->GetText() : "";
}
inline std::string Picture(const Node& in, std::string_view name) {
  const Node* const part = Part(in, name);
  const auto* const image = part ? part->GetBelow<Image>() : nullptr;
  return image && image->sprite ? image->sprite->name : "";
}
// Returns how far the element's image is filled, in percent.
inline long Fill(const Node& in, std::string_view name) {
  return std::lround(FindElement(in, name)->Get<Image>()->fillAmount * 100);
}
// Returns the visible rows, from the top down.
inline std::vector<const Node*> Rows(const Node& list) {
  std::vector<const Node*> rows;
  for (const Node* const row : list.Children())
    if (row->Active()) rows.push_back(row);
  std::ranges::stable_sort(rows, std::greater(), [](const Node* row) { return row->WorldRect().Center().y; });
  return rows;
}

inline bool IsJackpotDialog(const Node& panel) {
  constexpr std::string_view kNames[] = {"UIJPDialog", "UIJpDialog", "UIJackpotDialog", "UIJackpot_Collect",
                                         "UIPayDialog"};
  return panel.name.find("_JP_") != panel.name.npos ||
         std::ranges::any_of(kNames, [&](std::string_view name) { return panel.name.starts_with(name); });
}

}  // namespace Shown

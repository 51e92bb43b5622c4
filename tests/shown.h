#pragma once
// What a player sees of a page, or of a row of one of its lists, wherever that has been scrolled to:
//
//   const Node& row = game.Find("UIWishGem/place0");
//   Shown::Words(row, "coins")                      // "From 150M"
//   Shown::Marks(row, {"none", "gem", "gem/glow"})  // those that are there: "gem gem/glow "
//
// A name stands for the nearest part that has it, at any depth; "gem/glow" is below a gem.

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/element.h"
#include "engine/ui.h"

namespace Shown {

// None while it isn't to be seen.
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
// Its own text, or the first below it; "" while it isn't to be seen.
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
// In percent.
inline long Fill(const Node& in, std::string_view name) {
  return std::lround(FindElement(in, name)->Get<Image>()->fillAmount * 100);
}
// From the top down.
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

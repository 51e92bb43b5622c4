#pragma once
// What a player finds in a row of a list, or on a page.

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui.h"

namespace Shown {

inline bool Is(const Node& in, std::string_view name) {
  const Node* const part = in.FindDeep(name);
  return part && part->Active();
}
// Its own text, or the first below it; "" while it isn't to be seen.
inline std::string Words(const Node& in, std::string_view name) {
  const Node* const part = in.FindDeep(name);
  const auto* const text = part && part->Active() ? part->GetBelow<Text>() : nullptr;
  return text ? text->GetText() : "";
}
inline std::string Picture(const Node& in, std::string_view name) {
  const Node* const part = in.FindDeep(name);
  const auto* const image = part && part->Active() ? part->GetBelow<Image>() : nullptr;
  return image && image->sprite ? image->sprite->name : "";
}
// In percent.
inline long Fill(const Node& in, std::string_view name) {
  return std::lround(in.FindDeep(name)->Get<Image>()->fillAmount * 100);
}
// From the top down.
inline std::vector<const Node*> Rows(const Node& list) {
  std::vector<const Node*> rows;
  for (const Node* const row : list.Children())
    if (row->Active()) rows.push_back(row);
  std::ranges::stable_sort(rows, std::greater(), [](const Node* row) { return row->WorldRect().Center().y; });
  return rows;
}

}  // namespace Shown

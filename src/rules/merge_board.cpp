#include "rules/merge_board.h"

#include <algorithm>

namespace MergeBoard {

std::vector<int> CellsOf(int area) {
  struct Area {
    int first, width, height;
  };
  constexpr Area kAreas[kLevels] = {{15, 3, 3}, {12, 3, 3}, {3, 3, 2}, {0, 3, 2}, {30, 3, 2}, {33, 3, 2}};
  std::vector<int> cells;
  if (area < 0 || area >= kLevels) return cells;
  for (int row = 0; row < kAreas[area].height; ++row)
    for (int column = 0; column < kAreas[area].width; ++column)
      cells.push_back(kAreas[area].first + row * kColumns + column);
  return cells;
}

bool IsOpen(int cell, int level) {
  for (int area = 0; area < std::min(level, kLevels); ++area)
    if (std::ranges::count(CellsOf(area), cell) > 0) return true;
  return false;
}

const Item* Items::Find(int id) const {
  const auto found = std::ranges::find(all_, id, &Item::id);
  return found == all_.end() ? nullptr : &*found;
}

int Items::TopLevel(int family) const {
  int top = 0;
  for (const Item& item : all_)
    if (item.family == family) top = std::max(top, item.level);
  return top;
}

bool Items::CanMerge(int moved, int onto) const {
  constexpr int kTooHighForSmall = 5;
  const Item *const one = Find(moved), *const other = Find(onto);
  if (!one || !other || one->family == kGifts || other->family == kGifts) return false;
  if (one->id == other->id) return !one->isWild && one->level < TopLevel(one->family);
  if (one->isWild == other->isWild) return false;
  const Item &wild = one->isWild ? *one : *other, &plain = one->isWild ? *other : *one;
  return plain.level < TopLevel(plain.family) && (wild.level > 1 || plain.level < kTooHighForSmall);
}

int Items::Merged(int moved, int onto) const {
  const Item* const one = Find(moved);
  return (one && one->isWild ? onto : moved) + 1;
}

int Items::Lower(int id) const {
  const Item* const item = Find(id);
  return item && item->level > 1 ? id - 1 : id;
}

}  // namespace MergeBoard

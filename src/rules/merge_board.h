#pragma once
// The merge board of the challenge: its open cells, and the items that can merge.

#include <utility>
#include <vector>

namespace MergeBoard {

inline constexpr int kColumns = 6, kRows = 7, kCells = kColumns * kRows, kLevels = 6;

std::vector<int> CellsOf(int area);  // each level opens one area; level 1: area 0
bool IsOpen(int cell, int level);

// Families that pay when an item is pressed. Gifts never merge.
enum Family { kCoins = 6, kDiamonds = 7, kGifts = 8 };

struct Item {
  int id = 0, family = 0, level = 0;  // within a family, IDs rise with the level
  bool isWild = false;                // merges with other families; at level 1, only with items below level 5
};

class Items {
 public:
  Items() = default;
  explicit Items(std::vector<Item> all) : all_(std::move(all)) {}
  const Item* Find(int id) const;  // none: unknown ID
  int TopLevel(int family) const;  // 0: unknown family
  bool CanMerge(int moved, int onto) const;
  int Merged(int moved, int onto) const;  // ID of the merged item
  int Lower(int id) const;                // ID of the item one level below; on the first level, the same ID

 private:
  std::vector<Item> all_;
};

}  // namespace MergeBoard

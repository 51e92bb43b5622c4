#pragma once
// Rules of the challenge's merge board: which cells are open, and which items can be merged into a better one.

#include <utility>
#include <vector>

namespace MergeBoard {

inline constexpr int kColumns = 6, kRows = 7, kCells = kColumns * kRows, kLevels = 6;

// Cells of an area. Level 1 of the challenge opens area 0, and each further level opens one more.
std::vector<int> CellsOf(int area);
bool IsOpen(int cell, int level);

// Families of items that bring a reward when the player presses them. Gifts can't be merged.
enum Family { kCoins = 6, kDiamonds = 7, kGifts = 8 };

struct Item {
  int id = 0, family = 0, level = 0;  // within a family, `id` rises by one with each level
  bool isWild = false;                // merges with items of all families
};

class Items {
 public:
  Items() = default;
  explicit Items(std::vector<Item> all) : all_(std::move(all)) {}
  const Item* Find(int id) const;  // null if there is no such item
  int TopLevel(int family) const;  // highest level in the family; 0: no such family
  bool CanMerge(int moved, int onto) const;
  int Merged(int moved, int onto) const;  // ID of the merged item
  int Lower(int id) const;                // ID of the item one level below; an item of level 1 returns its own ID

 private:
  std::vector<Item> all_;
};

}  // namespace MergeBoard

#pragma once
// The merge board of the challenge: which cells are open, and which items become one.

#include <utility>
#include <vector>

namespace MergeBoard {

inline constexpr int kColumns = 6, kRows = 7, kCells = kColumns * kRows, kLevels = 6;

std::vector<int> CellsOf(int area);  // each level opens one: the first level area 0
bool IsOpen(int cell, int level);

// Those that pay when they are pressed. Gifts never merge.
enum Family { kCoins = 6, kDiamonds = 7, kGifts = 8 };

struct Item {
  int id = 0, family = 0, level = 0;  // the ids of a family count up with its levels
  bool isWild = false;                // goes with others; a small one only with those below the fifth level
};

class Items {
 public:
  Items() = default;
  explicit Items(std::vector<Item> all) : all_(std::move(all)) {}
  const Item* Find(int id) const;  // none for an unknown one
  int TopLevel(int family) const;  // 0 for an unknown one
  bool CanMerge(int moved, int onto) const;
  int Merged(int moved, int onto) const;  // what they become
  int Lower(int id) const;                // one level below; on the first level itself

 private:
  std::vector<Item> all_;
};

}  // namespace MergeBoard

#include "rules/theme10016/dice_town.h"

namespace DiceTown {

Merge MergeOf(const Grid& reels) {
  constexpr int kLastOfBest = 4, kNeededColumns = 3;
  if (reels.empty() || reels.front().empty()) return {};
  int symbol = reels.front().front();
  for (const std::vector<int>& reel : reels)
    for (const int other : reel)
      if (reels.front().front() == kWild && other != kWild) symbol = other;
  if (symbol < 1 || symbol > kLastOfBest) return {};
  const auto isFull = [symbol](const std::vector<int>& reel) {
    return std::ranges::all_of(reel, [symbol](int other) { return other == symbol || other == kWild; });
  };
  const int full = int(std::ranges::find_if_not(reels, isFull) - reels.begin());
  return full >= kNeededColumns ? Merge{symbol, full} : Merge{};
}

}  // namespace DiceTown

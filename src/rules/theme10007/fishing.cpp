#include "rules/theme10007/fishing.h"

#include <algorithm>

namespace Fishing {

std::vector<int> WithHook(std::vector<int> reel) {
  const auto first = std::ranges::find_if(reel, IsLine);
  if (first == reel.end()) return reel;
  const bool hangs = first == reel.begin();
  const auto end = std::find_if_not(first, reel.end(), IsLine);
  std::fill(first, end, int(kLine));
  *(hangs ? end - 1 : first) = hangs ? kHookBelow : kHookAbove;
  return reel;
}

std::vector<Fish> FishOn(std::span<const std::vector<int>> reels) {
  std::vector<Fish> all;
  for (int x = 0; x < int(reels.size()); ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y)
      if (const int symbol = reels[std::size_t(x)][std::size_t(y)]; IsFish(symbol)) all.push_back({{x, y}, symbol});
  std::ranges::stable_sort(all, {}, [](const Fish& fish) {
    return IsCoinFish(fish.symbol) ? 0 : IsJackpot(fish.symbol) ? 1 : 2;
  });
  return all;
}

}  // namespace Fishing

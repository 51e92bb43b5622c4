#include "slot/machine/anticipation.h"

#include <algorithm>
#include <numeric>

#include "rules/bits.h"

ReelMarks Anticipate(const std::vector<std::vector<int>>& reels, std::span<const Promise> promises,
                     std::span<const int> order) {
  std::vector<int> fromLeft(reels.size());
  std::iota(fromLeft.begin(), fromLeft.end(), 0);
  if (order.empty()) order = fromLeft;

  ReelMarks marks{std::vector<float>(reels.size()), std::vector<int>(reels.size(), -1),
                  std::vector<int>(reels.size(), -1)};
  marks.promises.assign(promises.begin(), promises.end());
  std::vector<int> landed(promises.size());
  float delay = 0;
  for (const int number : order) {
    const auto reel = std::size_t(number);
    if (reel >= reels.size()) continue;
    for (std::size_t i = 0; i < promises.size(); ++i) {
      const Promise& promise = promises[i];
      const bool mayBeLate = HasBit(promise.reels, number);
      if (marks.light[reel] < 0 && mayBeLate && landed[i] >= promise.from && landed[i] <= promise.to) {
        marks.light[reel] = int(i);
        delay += promise.seconds;
        marks.keepsPace = marks.keepsPace || promise.keepsPace;
      }
    }
    marks.delay[reel] = delay;
    for (std::size_t i = 0; i < promises.size(); ++i) {
      const int here = int(std::ranges::count_if(reels[reel], promises[i].counts));
      if (here > 0 && marks.sound[reel] < 0) marks.sound[reel] = int(i);
      landed[i] += here;
    }
  }
  return marks;
}

ReelMarks AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const Promise> promises) {
  const ReelMarks all = Anticipate(reels, promises);
  const auto first = std::ranges::find_if(all.light, [](int promise) { return promise >= 0; });
  if (first == all.light.end()) return all;
  std::vector<Promise> one(promises.begin(), promises.end());
  for (int i = 0; i < int(one.size()); ++i)
    if (i != *first) one[std::size_t(i)].reels = 0;
  return Anticipate(reels, one);
}

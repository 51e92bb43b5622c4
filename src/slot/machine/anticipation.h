#pragma once
// What the reels promise while they land. Enough symbols of a kind on those before make a reel late, and light it up.

#include <functional>
#include <span>
#include <vector>

struct Promise {
  std::function<bool(int symbol)> counts;
  int from = 2, to = 99;   // so many on the reels before
  unsigned reels = ~0U;    // those that may be late, as bits
  float seconds = 0;       // that such a reel takes longer, and with it all after it
  bool keepsPace = false;  // stop doesn't hurry the reels then
};

struct ReelMarks {
  std::vector<float> delay;
  std::vector<int> light, sound;  // which promise, for each reel; -1: none
  bool keepsPace = false;
  std::vector<std::function<bool(int symbol)>> counts;  // of each promise
  bool Lit(int reel) const { return reel >= 0 && std::size_t(reel) < light.size() && light[std::size_t(reel)] >= 0; }
};

// `reels` from the top; `order` is that in which they stop, from left to right without one. Of several promises that
// hold for a reel the first one counts, and so does the first whose symbols have landed on it.
ReelMarks Anticipate(const std::vector<std::vector<int>>& reels, std::span<const Promise> promises,
                     std::span<const int> order = {});

// The kind that makes a reel late first is the only one that does.
ReelMarks AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const Promise> promises);

#pragma once
// What the reels promise while they land. Enough symbols of a kind on those before make a reel late, and light it up.

#include <functional>
#include <optional>
#include <span>
#include <vector>

constexpr float kWithLight = -1;  // those that stand stir at once, and who lands later once he has jumped

struct Promise {
  std::function<bool(int symbol)> counts;
  int from = 2, to = 99;   // so many on the reels before
  unsigned reels = ~0U;    // those that may be late, as bits
  float seconds = 0;       // that such a reel takes longer, and with it all after it
  bool keepsPace = false;  // stop doesn't hurry the reels then
  // What counts for it stirs so long after the reel before a late one has come to rest, until the last one lands.
  std::optional<float> stirs = {};  // none: it stays calm
  bool stirsEarly = false;          // from the first reel on, if any will be late
};

struct ReelMarks {
  std::vector<float> delay;
  std::vector<int> light, sound;  // which promise, for each reel; -1: none
  bool keepsPace = false;
  std::vector<Promise> promises;
  bool Lit(int reel) const { return reel >= 0 && std::size_t(reel) < light.size() && light[std::size_t(reel)] >= 0; }
  const Promise* PromiseOf(int reel) const {  // none: it isn't late, or for something that isn't on the reels
    const auto promise = Lit(reel) ? std::size_t(light[std::size_t(reel)]) : promises.size();
    return promise < promises.size() ? &promises[promise] : nullptr;
  }
};

// `reels` from the top; `order` is that in which they stop, from left to right without one. Of several promises that
// hold for a reel the first one counts, and so does the first whose symbols have landed on it.
ReelMarks Anticipate(const std::vector<std::vector<int>>& reels, std::span<const Promise> promises,
                     std::span<const int> order = {});

// The kind that makes a reel late first is the only one that does.
ReelMarks AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const Promise> promises);

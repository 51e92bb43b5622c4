#pragma once
// Anticipation: once enough symbols of a kind have landed, the next reels turn longer, with a light.

#include <functional>
#include <optional>
#include <span>
#include <vector>

// A value of `animateDelay`: landed symbols react as soon as a reel begins to turn longer. Only those that have just
// landed first finish their landing animation.
constexpr float kWithLight = -1;

struct AnticipationRule {
  std::function<bool(int symbol)> counts;
  int from = 2, to = 99;  // the rule applies to a reel if `from` to `to` such symbols have landed on the reels before
  unsigned reels = ~0U;   // bit mask of the reels that may turn longer
  float seconds = 0;      // seconds by which such a reel turns longer; the reels after it also stop later
  bool ignoresStop = false;  // true: once a reel turns longer by this rule, STOP doesn't stop the reels in this spin
  // While a reel turns longer, the landed symbols that count can be animated, until the last reel lands. This is the
  // time from a reel's landing until they react, in seconds.
  std::optional<float> animateDelay = {};  // none: they don't react
  bool animatesEarly = false;  // true: they react from the first landing on, if any reel of this spin will turn longer
};

struct AnticipationPlan {
  std::vector<float> delay;
  // For each reel, the index of a rule in `rules`; -1: none. `light`: the rule by which the reel turns longer, with a
  // light around it. `sound`: the rule that counts a symbol on this reel; it decides on the sound with which the reel
  // lands.
  std::vector<int> light, sound;
  bool ignoresStop = false;
  std::vector<AnticipationRule> rules;
  bool Lit(int reel) const { return reel >= 0 && std::size_t(reel) < light.size() && light[std::size_t(reel)] >= 0; }
  // returns none if the reel isn't lit, or if the machine lights it without a rule
  const AnticipationRule* RuleOf(int reel) const {
    const auto rule = Lit(reel) ? std::size_t(light[std::size_t(reel)]) : rules.size();
    return rule < rules.size() ? &rules[rule] : nullptr;
  }
};

// Works out which reels turn longer. `reels`: their symbols, from the top. `order`: in which they stop; default: from
// left to right. If several rules apply to a reel, the first one counts.
AnticipationPlan Anticipate(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules,
                            std::span<const int> order = {});

// Like Anticipate, but if several rules make reels turn longer, only one of them does: the one that comes first in the
// spin.
AnticipationPlan AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules);

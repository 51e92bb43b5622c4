#pragma once
// Anticipation: once enough symbols of a kind have landed, the next reels turn longer, with a light.

#include <functional>
#include <optional>
#include <span>
#include <vector>

// Value of `animateDelay`: landed symbols are animated as soon as the next reel gets a light and turns longer.
constexpr float kWithLight = -1;

struct AnticipationRule {
  std::function<bool(int symbol)> counts;
  int from = 2, to = 99;     // the rule applies if `from` to `to` of these symbols have landed
  unsigned reels = ~0U;      // bit mask of the reels that may turn longer
  float seconds = 0;         // seconds by which the reel turns longer
  bool ignoresStop = false;  // true: STOP has no effect once a reel turns longer
  // Seconds from a reel's landing until its symbols are animated, while the next reel turns longer.
  std::optional<float> animateDelay = {};  // none: the symbols aren't animated
  bool animatesEarly = false;              // true: symbols are animated already when the first of them lands
};

struct AnticipationPlan {
  std::vector<float> delay;
  // For each reel, the index of a rule in `rules`; -1: none.
  //  light: the rule by which the reel turns longer, with a light around it
  //  sound: the rule that counts a symbol on this reel, and decides on its landing sound
  std::vector<int> light, sound;
  bool ignoresStop = false;
  std::vector<AnticipationRule> rules;
  bool Lit(int reel) const { return reel >= 0 && std::size_t(reel) < light.size() && light[std::size_t(reel)] >= 0; }
  // returns none if no rule lights this reel
  const AnticipationRule* RuleOf(int reel) const {
    const auto rule = Lit(reel) ? std::size_t(light[std::size_t(reel)]) : rules.size();
    return rule < rules.size() ? &rules[rule] : nullptr;
  }
};

// Works out which reels turn longer. `order`: the order in which the reels stop; default: from left to right.
AnticipationPlan Anticipate(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules,
                            std::span<const int> order = {});

// Like Anticipate, but only one rule makes reels turn longer: the one that applies first in the spin.
AnticipationPlan AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules);

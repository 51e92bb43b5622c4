#pragma once
// Anticipation: once enough symbols of a kind have landed, the next reels turn longer, with a light.

#include <functional>
#include <optional>
#include <span>
#include <vector>

// A value of `animateDelay`: landed symbols react at once when the next reel is lit. Symbols that land later first
// finish the jump with which they land.
constexpr float kWithLight = -1;

struct AnticipationRule {
  std::function<bool(int symbol)> counts;
  int from = 2, to = 99;     // the rule applies if the earlier reels have `from` to `to` such symbols
  unsigned reels = ~0U;      // bit mask of the reels that may turn longer
  float seconds = 0;         // seconds by which such a reel turns longer; all reels after it also stop later
  bool ignoresStop = false;  // true: STOP doesn't stop the reels while this rule lets one turn longer
  // While a reel turns longer, the landed symbols for which `counts` is true can react with an animation, until the
  // last reel lands. `animateDelay`: seconds from when the reel before it has come to rest until they react.
  std::optional<float> animateDelay = {};  // none: no reaction
  bool animatesEarly = false;              // true: symbols react from the first reel on, if any reel will turn longer
};

struct AnticipationPlan {
  std::vector<float> delay;
  // For each reel, the index of a rule in `rules`; -1: none. `light`: the rule that makes the reel turn longer, with a
  // light around it. `sound`: the rule whose symbols land on the reel, which decides on the landing sound.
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

// Like Anticipate, but only one rule makes reels turn longer: the one that applies to the first such reel.
AnticipationPlan AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules);

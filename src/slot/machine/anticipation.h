#pragma once
// Anticipation: once enough symbols of a kind have landed, the next reels turn longer, with a light.

#include <functional>
#include <optional>
#include <span>
#include <vector>

// A value of `animateDelay`: symbols react as soon as the next reel is lit. Symbols that land later react after their
// jump.
constexpr float kWithLight = -1;

struct AnticipationRule {
  std::function<bool(int symbol)> counts;
  int from = 2, to = 99;     // the rule applies if the earlier reels have `from` to `to` such symbols
  unsigned reels = ~0U;      // bit mask of the reels that may turn longer
  float seconds = 0;         // seconds by which such a reel turns longer; all reels after it also stop later
  bool ignoresStop = false;  // true: STOP doesn't stop the reels while this rule lets one turn longer
  // Seconds until the symbols that count react to a reel that turns longer, from the moment when the reel before it has
  // come to rest. They react until the last reel lands.
  std::optional<float> animateDelay = {};  // none: no reaction
  bool animatesEarly = false;              // true: symbols react from the first reel on, if any reel will turn longer
};

struct AnticipationPlan {
  std::vector<float> delay;
  // For each reel, the index in `rules` of the rule that lights it, and of the rule whose symbols land on it; -1: none.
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

// Like Anticipate, but only with the rule that is the first to make a reel turn longer.
AnticipationPlan AnticipateOneKind(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules);

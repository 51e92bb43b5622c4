#include "slot/machine/anticipation.h"

#include <algorithm>
#include <numeric>

#include "rules/bits.h"

AnticipationPlan Anticipate(const std::vector<std::vector<int>>& reels, std::span<const AnticipationRule> rules,
                            std::span<const int> order) {
  std::vector<int> fromLeft(reels.size());
  std::iota(fromLeft.begin(), fromLeft.end(), 0);
  if (order.empty()) order = fromLeft;

  AnticipationPlan plan{std::vector<float>(reels.size()), std::vector<int>(reels.size(), -1),
                        std::vector<int>(reels.size(), -1)};
  plan.rules.assign(rules.begin(), rules.end());
  std::vector<int> landed(rules.size());
  float delay = 0;
  for (const int number : order) {
    const auto reel = std::size_t(number);
    if (reel >= reels.size()) continue;
    for (std::size_t i = 0; i < rules.size(); ++i) {
      const AnticipationRule& rule = rules[i];
      const bool mayBeLate = HasBit(rule.reels, number);
      if (plan.light[reel] < 0 && mayBeLate && landed[i] >= rule.from && landed[i] <= rule.to) {
        plan.light[reel] = int(i);
        delay += rule.seconds;
        plan.ignoresStop = plan.ignoresStop || rule.ignoresStop;
      }
    }
    plan.delay[reel] = delay;
    for (std::size_t i = 0; i < rules.size(); ++i) {
      const int here = int(std::ranges::count_if(reels[reel], rules[i].counts));
      if (here > 0 && plan.sound[reel] < 0) plan.sound[reel] = int(i);
      landed[i] += here;
    }
  }
  return plan;
}

AnticipationPlan AnticipateOneKind(const std::vector<std::vector<int>>& reels,
                                   std::span<const AnticipationRule> rules) {
  const AnticipationPlan all = Anticipate(reels, rules);
  const auto first = std::ranges::find_if(all.light, [](int rule) { return rule >= 0; });
  if (first == all.light.end()) return all;
  std::vector<AnticipationRule> one(rules.begin(), rules.end());
  for (int i = 0; i < int(one.size()); ++i)
    if (i != *first) one[std::size_t(i)].reels = 0;
  return Anticipate(reels, one);
}

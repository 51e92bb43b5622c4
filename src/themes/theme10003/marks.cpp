#include "themes/theme10003/marks.h"

#include "themes/theme10003/define.h"

namespace Theme10003 {

AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds) {
  const auto has = [&](std::size_t reel, int symbol) {
    return reel < reels.size() && std::ranges::count(reels[reel], symbol) != 0;
  };
  const auto isSiren = [](int symbol) { return symbol == kScatter; };
  const bool areTwoLocks = has(1, kSafe) && has(2, kSafe);
  constexpr float kStirTime = 0.67F;
  const AnticipationRule rules[] = {
      {.counts = isSiren, .reels = 0b00110, .seconds = seconds, .animateDelay = kStirTime},
      {.counts = isSiren, .reels = 0b01000, .seconds = seconds, .animateDelay = kStirTime},
      {.counts = isSiren, .reels = 0b10000, .seconds = seconds, .animateDelay = kStirTime},
      {.counts = [](int symbol) { return symbol == kSafe; },
       .reels = areTwoLocks ? 0b01000U : 0,
       .seconds = seconds,
       .animateDelay = kStirTime}};
  AnticipationPlan plan = Anticipate(reels, rules);
  // Chooses the landing sounds. A symbol that can't complete a feature any more has none.
  constexpr std::size_t kFirstReels = 3;
  std::ptrdiff_t sirens = 0;
  bool isEarly = false, isLockRow = true;
  for (std::size_t reel = 0; reel < reels.size(); ++reel) {
    const auto here = std::ranges::count(reels[reel], kScatter);
    sirens += here;
    isEarly = isEarly || (here > 0 && reel < kFirstReels);
    isLockRow = isLockRow && (reel == 0 || has(reel, kSafe));
    const bool isLast = reel + 1 == reels.size();
    plan.sound[reel] = here > 0 && isEarly && (!isLast || sirens >= kSafesNeeded) ? int(reel)
                       : isLockRow && reel > 0 && !isLast                         ? kLockSounds + int(reel)
                                                                                  : -1;
  }
  return plan;
}

}  // namespace Theme10003

#include "themes/theme10052/settlement.h"

#include "engine/tween.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10052 {

Task<> Settlement::Count(Bars& bars, std::int64_t won) {
  constexpr float kBegins = 0.5F, kLifts = 0.15F, kRolls = 0.4F, kNext = 1, kEnds = 0.5F;
  constexpr int kDigits = 12, kSounds = 5;
  total->SetText(Coins::TransGoldValue(won, kDigits));
  node->SetActive(true);
  co_await WaitTimeAsync(kBegins);
  int sound = 0;
  for (int column = 0; column < kReels; ++column) {
    const std::int64_t coins = bars.CoinsOf(column);
    if (coins == 0) continue;
    PunchScale(*bars.PlaceOf(column), {0.3F, 0.3F, 0}, kRolls, 2);
    Play("freegame_clearing" + std::to_string(sound + 1));
    sound = (sound + 1) % kSounds;
    co_await WaitTimeAsync(kLifts);
    bars.Pay(column);
    Coins::ShowCoinAnimation(*total, won, won + coins, {}, EGoldShowType::Default, kDigits, -1, kRolls);
    won += coins;
    co_await WaitTimeAsync(kNext);
  }
  co_await WaitTimeAsync(kEnds);
}

}  // namespace Theme10052

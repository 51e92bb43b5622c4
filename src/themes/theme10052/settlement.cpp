#include "themes/theme10052/settlement.h"

#include "engine/tween.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10052 {

Task<> Settlement::Count(Bars& bars, std::int64_t won) {
  constexpr float kStartDelay = 0.5F, kLiftTime = 0.15F, kRollTime = 0.4F, kNextDelay = 1, kPause = 0.5F;
  constexpr int kDigits = 12, kSounds = 5;
  total->SetText(Coins::TransGoldValue(won, kDigits));
  FadeIn(*node);
  co_await WaitTimeAsync(kStartDelay);
  int sound = 0;
  for (int column = 0; column < kReels; ++column) {
    const std::int64_t coins = bars.CoinsOf(column);
    if (coins == 0) continue;
    PunchScale(*bars.PlaceOf(column), {0.3F, 0.3F, 0}, kRollTime, 2);
    Play("freegame_clearing" + std::to_string(sound + 1));
    sound = (sound + 1) % kSounds;
    co_await WaitTimeAsync(kLiftTime);
    bars.Empty(column);
    Coins::ShowCoinAnimation(*total, won, won + coins, {}, EGoldShowType::Default, kDigits, -1, kRollTime);
    won += coins;
    co_await WaitTimeAsync(kNextDelay);
  }
  co_await WaitTimeAsync(kPause);
}

}  // namespace Theme10052

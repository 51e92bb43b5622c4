#include "themes/theme10018/sun_wheel.h"
#include "ui/panels/panel_transitions.h"

#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10018/prize.h"
#include "themes/theme10018/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10018 {

Task<> SunWheel::Play(int prize, std::int64_t coins, WonJackpot won) {
  constexpr float kStartDelay = 0.4F, kEntryTime = 0.75F, kPause = 0.66F, kStartTime = 0.6F, kSpinTime = 7,
                  kTimePerStep = 0.07F;
  constexpr float kPlateTime = 0.5F, kShowTime = 2, kCountTime = 0.5F, kDisplayTime = 1.5F, kShrinkTime = 0.9F,
                  kExitTime = 0.12F;
  constexpr int kDigits = 12;
  for (int i = 0; i < sectors.Count(); ++i) DrawPrize(*sectors[i], kPrizes[i]);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10018_wheelgame");
  Theme10018::Play("wheel_eject");
  shine->SetActive(false);
  words->SetText("TURN THE WHEEL!");
  plate->SetActive(false);
  FadeIn(*node);
  root->scale = {0.01F, 0.01F, 1};
  co_await WaitTimeAsync(kStartDelay);
  ScaleTo(*root, 1, kEntryTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kEntryTime);
  FadeIn(*plate, kPlateTime);
  co_await WaitTimeAsync(kPause);
  buttonSpin->Show(true);
  co_await AwaitTap({buttonSpin.Get()});
  buttonSpin->Show(false);
  words->SetText("GOOD LUCK!");
  Theme10018::Play("wheel_spin");
  co_await WaitTimeAsync(kStartTime);
  SlotSound::Instance().StopSound("th10018_wheel_spin");
  Theme10018::Play("wheel_turn");
  const auto way = float(std::ranges::find(kPrizes, prize) - std::begin(kPrizes));
  co_await SpinWheelTo(*face, AngleOf(kPrizes, prize), {.seconds = kSpinTime + kTimePerStep * way, .turns = 8});
  SlotSound::Instance().StopSound("th10018_wheel_turn");
  Theme10018::Play("wheel_stop");
  shine->SetActive(true);
  co_await WaitTimeAsync(kShowTime);
  if (won) co_await ShowJackpot(won);
  Theme10018::Play("coin_number");
  Coins::ShowCoinAnimation(*words, 0, won ? *won->jpWin : coins, {}, EGoldShowType::Default, kDigits, -1, kCountTime);
  PunchScale(*words->node, {0.3F, 0.3F, 0}, kCountTime, 2);
  co_await WaitTimeAsync(kDisplayTime);
  ScaleTo(*root, 0.01F, kShrinkTime);
  co_await WaitTimeAsync(kShrinkTime);
  Theme10018::Play("wheel_result");
  co_await WaitTimeAsync(kExitTime);
  FadeOut(*node);
  SlotSound::Instance().DealMusic_EnterBonusGame("th10018_pickgame_bg");
}

}  // namespace Theme10018

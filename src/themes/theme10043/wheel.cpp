#include "engine/random.h"
#include "engine/tween.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10043/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10043 {

int Wheel::TenthsOf(int result) { return result == kGold ? 10 : std::max(result - kGold, 0); }

// Highlights the prize's sector, and writes the prize on the ribbon.
void Wheel::ShowPrize(int result, std::int64_t bet) {
  constexpr const char* kJackpots[] = {"MINI", "MINOR", "MAJOR", "GRAND"};
  constexpr int kFirstJackpot = 21;
  constexpr float kGlowTime = 0.3F, kDimAlpha = 0.4F;
  const int jackpot = result - kFirstJackpot;
  const std::int64_t coins = bet * TenthsOf(result) / 10;
  youWin->SetText(jackpot >= 0 && jackpot < int(std::size(kJackpots)) ? kJackpots[jackpot] + std::string(" JACKPOT!")
                  : coins > 0                                         ? "YOU WIN " + Coins::TransSymbolValue(coins, 3)
                                                                      : "GOLD RESPINS!");
  wheelWin->SetActive(true);
  wheelWin->scale = {0.3F, 0.3F, 1};
  ScaleTo(*wheelWin, 1, kGlowTime)->SetEase(Ease::OutBack);
  wheelShine->SetActive(true);
  FadeTo(*wheelShine, kDimAlpha, kGlowTime)->SetLoops(-1, Loop::Yoyo);
}

Task<> Wheel::Turn(int result, std::int64_t bet) {
  // The wheel's prizes, counter-clockwise from the pointer:
  // - 21 to 24: jackpots, MINI to GRAND
  // - 25 and 26: respins
  // - 3100, 3200 and 3500: coins, worth 10, 20 and 50 times the bet
  constexpr int kSectors[] = {24, 3100, 23, 3200, 22, 3500, 26, 21, 25, 3100}, kCoins[] = {3100, 3200, 3500, 3100};
  constexpr float kEntryTime = 0.7F, kFadeTime = 0.4F, kShowTime = 4.5F;
  FadeIn(*wheelRoom, kFadeTime);
  wheelWin->SetActive(false);
  wheelShine->SetActive(false);
  wheelFace->rotation = {};
  for (int i = 0; i < prizes.Count(); ++i)
    prizes[i]->SetText(Coins::TransSymbolValue(bet * TenthsOf(kCoins[i]) / 10, 3));
  wheelButton->node->SetActive(false);
  co_await WaitTimeAsync(kEntryTime);
  wheelButton->node->SetActive(true);
  co_await AwaitTap({wheelButton.Get()});
  wheelButton->node->SetActive(false);
  Play("wheel_spin");
  const auto beyond = float(Random::Int(6, 16));
  co_await SpinWheelTo(*wheelFace, AngleOf(kSectors, result) + beyond, {.seconds = 8.7F, .turns = 10});
  co_await SettleWheel(*wheelFace, beyond);
  SlotSound::Instance().StopSound("th10043_wheel_spin");
  Play("wheel_end");
  ShowPrize(result, bet);
  co_await WaitTimeAsync(kShowTime);
}

void Wheel::Hide() { FadeOut(*wheelRoom); }

}  // namespace Theme10043

#include "engine/random.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/turning.h"
#include "themes/theme10043/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10043 {

int Wheel::TenthsOf(int result) { return std::max(result - kGold, 0); }

Task<> Wheel::Turn(int result, std::int64_t bet) {
  // Counter-clockwise from the pointer: jackpots from 21 on, gold, and coins by their tenths of the bet.
  constexpr int kOnFace[] = {24, 3100, 23, 3200, 22, 3500, 26, 21, 25, 3100}, kCoins[] = {3100, 3200, 3500, 3100};
  constexpr float kComesIn = 0.7F, kCelebration = 4.5F;
  wheelRoom->SetActive(true);
  wheelWin->SetActive(false);
  wheelFace->rotation = {};
  for (int i = 0; i < prizes.Count(); ++i)
    prizes[i]->SetText(Coins::TransSymbolValue(bet * TenthsOf(kCoins[i]) / 10, 3));
  wheelButton->node->SetActive(false);
  co_await WaitTimeAsync(kComesIn);
  wheelButton->node->SetActive(true);
  co_await Tapped({wheelButton.Get()});
  wheelButton->node->SetActive(false);
  Play("wheel_spin");
  // It goes a little too far, and creeps back.
  const Turning how{.seconds = 7, .beyond = float(Random::Int(6, 16)), .turns = 10};
  co_await TurnTo(*wheelFace, AngleOf(kOnFace, result), how);
  SlotSound::Instance().StopSound("th10043_wheel_spin");
  Play("wheel_end");
  wheelWin->SetActive(true);
  co_await WaitTimeAsync(kCelebration);
}

}  // namespace Theme10043

#include "themes/theme10062/prizes.h"

#include <numbers>

#include "engine/tween.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

namespace Theme10062 {

void Prizes::Show(std::int64_t bet, const std::vector<int>& counts) {
  constexpr int kDigits = 3;
  for (int i = 0; i < ZombieLab::kAmounts; ++i)
    amounts[i]->SetText(Coins::TransSymbolValue(ZombieLab::AmountOf(i, bet), kDigits));
  for (int i = 0; i < ZombieLab::kPrizes; ++i)
    ShowTimes(i, std::size_t(i) < counts.size() ? counts[std::size_t(i)] : 1);
}

// Shows a prize's multiplier on a badge. Amounts move aside to make room for the badge.
void Prizes::ShowTimes(int prize, int count) {
  constexpr float kShiftX = -22, kAmountScale = 0.74F, kLargeScale = 1.08F, kBeatTime = 1;
  const bool isShown = count > 1;
  Node& badge = *badges[prize];
  badge.SetActive(isShown);
  times[prize]->SetText("x" + std::to_string(count));
  if (prize < ZombieLab::kAmounts) {
    Node& amount = *amounts[prize]->node;
    amount.anchoredPosition.x = isShown ? kShiftX : 0;
    amount.scale = isShown ? Vec3{kAmountScale, kAmountScale, 1} : Vec3{1, 1, 1};
  }
  Tweens::Kill(&badge);
  badge.scale = {1, 1, 1};
  if (isShown) ScaleTo(badge, kLargeScale, kBeatTime)->SetEase(Ease::InOutSine)->SetLoops(-1, Loop::Yoyo);
}

void Prizes::Strike(Vec3 from, int prize) {
  constexpr float kWidth = 74, kFlickerTime = 0.12F, kShowTime = 2;
  Node* const struck = bolt.Make();
  const Vec3 to = prizes[prize]->Position();
  const Vec2 start = struck->Parent()->FromWorld({from.x, from.y}), end = struck->Parent()->FromWorld({to.x, to.y});
  const Vec2 way = end - start;
  struck->SetSize({kWidth, std::hypot(way.x, way.y)});
  struck->SetLocalPosition({(start.x + end.x) / 2, (start.y + end.y) / 2});
  struck->rotation = {0, 0, -std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>};
  const auto turn = [struck] { struck->scale.x = -struck->scale.x; };
  Sequence(*struck)->AppendInterval(kFlickerTime)->AppendCallback(turn)->SetLoops(-1);
  DelayManager::WaitTime(kShowTime, [struck = Ref(struck)] {
    if (struck) struck->DestroyLater();
  });
}

// Makes the prize larger. Jackpots grow less, because they are already wide.
void Prizes::Swell(int prize, float seconds) {
  constexpr float kLargeScale = 1.18F, kJackpotScale = 1.07F;
  Node& place = *prizes[prize];
  glow->SetParent(place.Parent());
  glow->SetPosition(place.Position());
  glow->SetActive(true);
  glow->SetAsLastSibling();
  place.SetAsLastSibling();
  ScaleTo(place, prize < ZombieLab::kAmounts ? kLargeScale : kJackpotScale, seconds);
}
void Prizes::Shrink(int prize) {
  glow->SetActive(false);
  Tweens::Kill(prizes[prize].Get());  // the prize may still be growing
  ScaleTo(*prizes[prize], 1, 0.2F);
}

Task<> Prizes::Raise(int prize, int count, Vec3 from) {
  constexpr float kStrikeTime = 0.5F, kGrowTime = 0.7F, kShowTime = 1;
  Strike(from, prize);
  Swell(prize, kStrikeTime);
  co_await DelayManager::WaitTimeAsync(kStrikeTime);
  SlotSound::Instance().PlaySound("th10062_muti_add");
  co_await DelayManager::WaitTimeAsync(kGrowTime);
  ShowTimes(prize, count);
  PunchScale(*times[prize]->node, {0.6F, 0.6F, 0}, kShowTime / 2, 2);
  co_await DelayManager::WaitTimeAsync(kShowTime);
  Shrink(prize);
}

Task<> Prizes::Take(int prize, Vec3 from, float seen) {
  constexpr float kStrikeTime = 0.3F;
  Strike(from, prize);
  co_await DelayManager::WaitTimeAsync(kStrikeTime);
  Swell(prize, kStrikeTime);
  co_await DelayManager::WaitTimeAsync(seen);
  Shrink(prize);
}

}  // namespace Theme10062

#include "themes/theme10020/pots.h"

#include "api/jackpots.h"
#include "base/numbers.h"
#include "engine/tween.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"

using namespace Candies;

namespace Theme10020 {

void Pots::OnInit() {
  for (int i = 0; i < kPots; ++i) heights_[std::size_t(i)] = rows[i]->anchoredPosition.y;
  ShowRows(false);
}

void Pots::Show(std::int64_t bet, const Pumpkins& now, bool isRolling) {
  constexpr int kDigits = 12;
  constexpr float kRollTime = 1;
  const Ref<IJackPotSystem> jackpots = GetSystem<IJackPotSystem>();
  const int unit = jackpots->Indent();
  for (int i = 0; i < kFixedPots; ++i) {
    const std::int64_t worth = BoundedMul(bet, jackpots->GetJpMultiple(i) + now.more[std::size_t(i)]);
    const std::int64_t before = std::exchange(shown_[std::size_t(i)], worth);
    if (isRolling && before != worth)
      Coins::ShowCoinAnimation(*amounts[i], before, worth, {}, EGoldShowType::Default, kDigits, unit, kRollTime);
    else
      amounts[i]->SetText(Coins::GetNumberIndent(worth, unit));
  }
}

// ---- Symbols of the jackpots ----

// Shows the rows in which jackpot symbols are collected. The jackpots move apart to make room.
void Pots::ShowRows(bool isShown) {
  constexpr float kSpreadFactor = 1.375F, kRiseDistance = 24;
  for (int i = 0; i < kPots; ++i) {
    const float height = heights_[std::size_t(i)];
    rows[i]->anchoredPosition.y = isShown ? height * kSpreadFactor - kRiseDistance : height;
    treats[i]->SetActive(isShown);
  }
}

void Pots::Fill(int pot, int count, bool isNew) {
  Node& row = *treats[pot];
  for (int i = 0; i < row.ChildCount(); ++i) {
    Node* const treat = row.Child(i)->Child(0);
    const bool wasThere = treat->ActiveSelf();
    treat->SetActive(i < count);
    if (isNew && i < count && !wasThere) PunchScale(*treat, {0.8F, 0.8F, 0}, 0.5F, 2);
    // If only one symbol is missing, animates its place.
    Tweens::Kill(row.Child(i));
    row.Child(i)->scale = {1, 1, 1};
    if (i == count && count == row.ChildCount() - 1)
      ScaleTo(*row.Child(i), 1.25F, 0.5F)->SetLoops(-1, Loop::Yoyo)->SetTarget(*row.Child(i));
  }
}

void Pots::Count(const std::vector<int>& counts) {
  for (int i = 0; i < kPots; ++i) Fill(i, std::size_t(i) < counts.size() ? counts[std::size_t(i)] : 0, false);
}
void Pots::Empty(int pot) {
  if (pot >= 0 && pot < kPots) Fill(pot, 0, false);
}

Task<> Pots::Collect(const std::vector<Special>& found, std::vector<int> counts) {
  constexpr float kFlightTime = 0.333F;
  counts.resize(kPots);
  Play("jackpot_fly");
  std::set<int> fed;
  for (const Special& treat : found) {
    const int pot = treat.symbol - kFirstPot;
    if (pot < 0 || pot >= kPots) continue;
    fed.insert(pot);
    FlyTo(treat, treats[pot]->Position(), kFlightTime, [] { Play("jackpot_hit"); });
  }
  co_await DelayManager::WaitTimeAsync(kFlightTime);
  for (const int pot : fed) Fill(pot, counts[std::size_t(pot)], true);
}

}  // namespace Theme10020

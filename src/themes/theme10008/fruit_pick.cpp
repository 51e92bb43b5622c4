#include "themes/theme10008/fruit_pick.h"

#include "engine/random.h"
#include "engine/time.h"
#include "slot/picks/taps.h"
#include "themes/theme10008/define.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10008 {

constexpr int kDigits = 3;
constexpr float kGravity = 300, kFoot = -860;

// They rise to the upper half of the screen, towards its middle.
void FruitPick::Throw(int fruit, float waits) {
  constexpr float kAside = 270, kDrift = 25, kLow = 850, kHigh = 1150, kTurns = 40;
  const float x = Random::Float(-kAside, kAside);
  fruits[fruit]->node->SetActive(true);
  fruits[fruit]->node->anchoredPosition = {x, kFoot};
  flights_[std::size_t(fruit)] = {
      .speed = {Random::Float(0, kDrift) * (x > 0 ? -1.F : 1.F), std::sqrt(2 * kGravity * Random::Float(kLow, kHigh))},
      .turn = Random::Float(-kTurns, kTurns),
      .waits = waits};
}

void FruitPick::OnFrame() {
  if (!areFlying_) return;
  for (int i = 0; i < kFruits; ++i) {
    Flight& flight = flights_[std::size_t(i)];
    Node& fruit = *fruits[i]->node;
    const float seconds = Time::Delta();
    if ((flight.waits -= seconds) > 0) continue;
    fruit.anchoredPosition += flight.speed * seconds;
    fruit.rotation.z += flight.turn * seconds;
    flight.speed.y -= kGravity * seconds;
    if (fruit.anchoredPosition.y < kFoot && flight.speed.y < 0) Throw(i, 0);
  }
}

void FruitPick::ShowCut(int fruit, std::int64_t value) {
  constexpr float kRises = 0.8F;
  Node& label = *textCut->node;
  textCut->SetText("+" + Coins::TransSymbolValue(value, kDigits));
  label.SetActive(true);
  label.SetPosition(fruits[fruit]->node->Position());
  Tweens::Kill(&label);
  MoveTo(label, textSum->node->Position(), kRises)->SetEase(Ease::InQuad)->OnComplete([&label] {
    label.SetActive(false);
    Theme10008::Play("fruit_coin");
  });
}

Task<> FruitPick::Play(std::vector<std::int64_t> values, KeptPlace<>& cuts) {
  constexpr float kBegins = 1, kSeen = 1.4F, kApart = 0.6F;
  node->SetActive(true);
  const auto sum = [&](int count) {
    std::int64_t coins = 0;
    for (int i = 0; i < std::min(count, int(values.size())); ++i) coins += values[std::size_t(i)];
    return Coins::TransSymbolValue(coins, kDigits);
  };
  textSum->SetText(cuts.Get() > 0 ? sum(cuts.Get()) : "0");
  textCut->node->SetActive(false);
  for (int i = 0; i < kFruits; ++i) Throw(i, kApart * float(i));
  areFlying_ = true;
  co_await WaitTimeAsync(kBegins);
  std::vector<Ref<Button>> all;
  for (Element<Button>& fruit : fruits) all.push_back(fruit);
  while (cuts.Get() < int(values.size())) {
    const int cut = co_await Tapped(all), count = cuts.Get();
    cuts.Set(count + 1);
    Theme10008::Play("respin_cut");
    ShowCut(cut, values[std::size_t(count)]);
    Throw(cut, kApart);
    textSum->SetText(sum(count + 1));
    PunchScale(*textSum->node, {0.3F, 0.3F, 0}, 0.4F, 2);
  }
  co_await WaitTimeAsync(kSeen);
  areFlying_ = false;
  node->SetActive(false);
}

}  // namespace Theme10008

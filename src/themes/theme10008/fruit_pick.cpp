#include "themes/theme10008/fruit_pick.h"
#include "ui/panels/panel_transitions.h"

#include <numbers>

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/time.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10008/define.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10008 {

constexpr int kDigits = 3;
constexpr float kGravity = 300, kFoot = -860;

// Throws a fruit from below into the upper half of the screen, to the left or to the right.
void FruitPick::Throw() {
  constexpr float kFarDistance = 510, kNearDistance = 110, kMinHeight = 750, kMaxHeight = 1150, kMinTurn = 4,
                  kMaxTurn = 40;
  std::vector<int> idle;
  for (int i = 0; i < kFruits; ++i)
    if (!fruits[i]->node->ActiveSelf()) idle.push_back(i);
  if (idle.empty()) return;
  const int fruit = idle[std::size_t(Random::Int(0, int(idle.size())))];
  const bool goesRight = Random::Int(0, 2) == 0;
  const float x = goesRight ? Random::Float(-kFarDistance, kNearDistance) : Random::Float(-kNearDistance, kFarDistance);
  // the longer a fruit's way across the screen, the faster it is
  const float way = x + (goesRight ? kFarDistance : kNearDistance);
  const float speed = Random::Float(way / 4, (way + 100) / 2) * (goesRight ? 1.F : -1.F);
  fruits[fruit]->node->SetActive(true);
  fruits[fruit]->node->anchoredPosition = {x, kFoot};
  flights_[std::size_t(fruit)] = {.speed = {speed, std::sqrt(2 * kGravity * Random::Float(kMinHeight, kMaxHeight))},
                                  .turn = Random::Float(kMinTurn, kMaxTurn) * (Random::Int(0, 2) == 0 ? 1.F : -1.F)};
  constexpr float kSoundTime = 0.25F;
  After(*this, kSoundTime, [] { Theme10008::Play("respin_fruit"); });
}

void FruitPick::OnFrame() {
  const float seconds = Time::Delta();
  for (int i = 0; i < kFruits; ++i) {
    Flight& flight = flights_[std::size_t(i)];
    Node& fruit = *fruits[i]->node;
    if (!fruit.ActiveSelf()) continue;
    fruit.anchoredPosition += flight.speed * seconds;
    fruit.rotation.z += flight.turn * seconds;
    flight.speed.y -= kGravity * seconds;
    if (fruit.anchoredPosition.y < kFoot && flight.speed.y < 0) fruit.SetActive(false);
  }
}

// Shows pieces of a fruit that fly apart.
void FruitPick::Burst(const Node& fruit) {
  constexpr int kPieceCount = 7;
  constexpr float kDistance = 230, kFlightTime = 0.7F, kFallDistance = 120;
  for (int i = 0; i < kPieceCount; ++i) {
    Node* const piece = fruit.Copy(node);
    piece->Get<Button>()->SetEnabled(false);
    piece->scale = {0.34F, 0.34F, 1};
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / kPieceCount;
    const Vec2 end =
        piece->anchoredPosition + Vec2{std::cos(angle) * kDistance, std::sin(angle) * kDistance - kFallDistance};
    AnchorMoveTo(*piece, end, kFlightTime)->SetEase(Ease::OutQuad);
    ScaleTo(*piece, 0, kFlightTime)->SetEase(Ease::InQuad)->OnComplete([piece] { piece->DestroyLater(); });
  }
}

void FruitPick::ShowCut(int fruit, std::int64_t value, std::int64_t sum) {
  constexpr float kGrowTime = 0.3F, kRiseTime = 0.5F;
  Node& label = *textCut->node->Copy(node);
  label.Get<Text>()->SetText("+" + Coins::TransSymbolValue(value, kDigits));
  label.SetActive(true);
  label.SetPosition(fruits[fruit]->node->Position());
  Sequence(label)
      ->Append(ScaleTo(label, 1.5F, kGrowTime))
      ->Append(ScaleTo(label, 1, kGrowTime))
      ->Append(MoveTo(label, textSum->node->Position(), kRiseTime)->SetEase(Ease::InQuad))
      ->AppendCallback([&label] { label.DestroyLater(); });
  After(*this, 2 * kGrowTime + kRiseTime, [this, sum] {
    Theme10008::Play("fruit_coin");
    textSum->SetText(Coins::TransSymbolValue(sum, kDigits));
    PunchScale(*textSum->node, {0.3F, 0.3F, 0}, 0.4F, 2);
  });
}

// Shows a start button. The game begins after a press, or by itself after a few seconds.
Task<> FruitPick::Begin() {
  constexpr float kEntryTime = 0.75F, kTapTimeout = 5, kFreezeTime = 1.18F, kFirstFruitDelay = 0.82F;
  co_await WaitTimeAsync(kEntryTime);
  start->node->SetActive(true);
  co_await AwaitTap({start.Get()}, "th10008_fruit_click", kTapTimeout);
  start->node->SetActive(false);
  co_await WaitTimeAsync(kFreezeTime);
  Theme10008::Play("fruit_freeze");
  co_await WaitTimeAsync(kFirstFruitDelay);
}

Task<> FruitPick::Play(std::vector<std::int64_t> values, SavedProgress<>& cuts) {
  constexpr float kCountTime = 1.383F, kExitTime = 1.9F, kInterval = 0.5F;
  FadeIn(*node);
  start->node->SetActive(false);
  textCut->node->SetActive(false);
  for (Element<Button>& fruit : fruits) fruit->node->SetActive(false);
  std::int64_t sum =
      std::accumulate(values.begin(), values.begin() + std::min(cuts.Get(), int(values.size())), std::int64_t{});
  textSum->SetText(cuts.Get() == 0 ? "" : Coins::TransSymbolValue(sum, kDigits));
  if (cuts.Get() == 0) co_await Begin();
  Throw();
  throws_ = Every(*this, kInterval, [this] { Throw(); });
  std::vector<Ref<Button>> all;
  for (Element<Button>& fruit : fruits) all.push_back(fruit);
  while (cuts.Get() < int(values.size())) {
    const int cut = co_await AwaitTap(all, "th10008_respin_cut"), count = cuts.Get();
    cuts.Set(count + 1);
    sum += values.at(std::size_t(count));
    ShowCut(cut, values[std::size_t(count)], sum);
    Burst(*fruits[cut]->node);
    fruits[cut]->node->SetActive(false);
  }
  Cancel(throws_);
  for (Element<Button>& fruit : fruits)
    if (fruit->node->ActiveSelf()) Burst(*fruit->node), fruit->node->SetActive(false);
  co_await WaitTimeAsync(kCountTime);
  SlotSound::Instance().StopAllLoopMusic();
  Theme10008::Play("fruit_end");
  co_await WaitTimeAsync(kExitTime);
}

}  // namespace Theme10008

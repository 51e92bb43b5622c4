#include "themes/theme10080/train.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/machine/flights.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

namespace Theme10080 {

static constexpr float kCar = 190;
static constexpr const char* kRolls = "th10080_respin_collection";

// It drives to the right, and its pictures look to the left.
Ref<Node> Train::Car(Node& train, const char* sprite, int place) const {
  Image* const car = AddImage(&train, "Car", {kCar, kCar}, Resources::Load<Sprite>(sprite));
  car->rayTarget = false;
  car->node->anchoredPosition = {-kCar * float(place), 0};
  car->node->scale = {-1, 1, 1};
  return car->node;
}

Task<> Train::Drive(Ref<Node> train, float to) const {
  constexpr float kSpeed = 264, kHurried = 5;
  const auto move = [&](float speed) {
    const float seconds = (to - train->anchoredPosition.x) / speed;
    AnchorMoveTo(*train, {to, 0}, seconds)->SetEase(Ease::Linear);
    return seconds;
  };
  if (!MachineState::IsHurried()) co_await MachineState::Pass(move(kSpeed));
  if (!MachineState::IsHurried()) co_return;
  Tweens::Kill(train.Get());
  co_await DelayManager::WaitTimeAsync(move(kSpeed * kHurried));
}

Task<> Train::Bring(std::vector<Load> loads, Ref<Node> to, std::function<void(std::int64_t coins)> unload) {
  constexpr float kEdge = 460, kLands = 0.2F;
  constexpr int kDigits = 3, kFont = 40;
  constexpr const char *kEngine = "🚂", *kPlain = "🚃", *kGold = "🚃/gold";
  const Ref<Node> train = Node::Create("Train", track.Get());
  Car(*train, kEngine, 0);
  std::vector<Ref<Node>> cargo;
  for (std::size_t i = 0; i < loads.size(); ++i) {
    const int place = int(i) + 1;
    Car(*train, loads[i].jackpot ? kGold : kPlain, place);
    Text* const worth = AddSymbolText(*train, "Cargo", 0, kFont);
    worth->node->anchoredPosition = {-kCar * float(place), 0};
    worth->SetText(Coins::TransSymbolValue(loads[i].coins, kDigits));
    cargo.push_back(worth->node);
  }
  SlotSound::Instance().PlaySound(kRolls);
  train->anchoredPosition = {-kEdge, 0};
  for (std::size_t i = 0; i < loads.size(); ++i) {
    co_await Drive(train, kCar * float(i + 1));  // so far that the car stands in the middle
    const Load& load = loads[i];
    if (load.jackpot && !load.jackpot.isTold && onJackpot) {  // it stands still meanwhile
      SlotSound::Instance().StopSound(kRolls);
      co_await onJackpot(load.jackpot);
      SlotSound::Instance().PlaySound(kRolls);
    }
    const Ref<Node> flying = cargo[i];
    Play("coin_fly");
    if (to)
      FlyCopy(*flying, flying->Position(), *to, [unload, load] {
        Play(load.jackpot ? "coin_large" : "coin_small");
        unload(load.coins);
      });
    flying->SetActive(false);
  }
  co_await Drive(train, kEdge + kCar * float(loads.size()));
  SlotSound::Instance().StopSound(kRolls);
  train->DestroyLater();
  co_await DelayManager::WaitTimeAsync(kLands);
}

}  // namespace Theme10080

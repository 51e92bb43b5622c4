#include "themes/theme10080/train.h"

#include "engine/frame.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "slot/machine/flights.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

namespace Theme10080 {

static constexpr float kCar = 190;

// It drives to the right, and its pictures look to the left.
Ref<Node> Train::Car(Node& train, const char* sprite, int place) const {
  Image* const car = AddImage(&train, "Car", {kCar, kCar}, Resources::Load<Sprite>(sprite));
  car->rayTarget = false;
  car->node->anchoredPosition = {-kCar * float(place), 0};
  car->node->scale = {-1, 1, 1};
  return car->node;
}

Task<> Train::Bring(std::vector<Load> loads, Ref<Node> to, std::function<void(std::int64_t coins)> unload) {
  constexpr float kSpeed = 264, kEdge = 460, kLands = 0.2F;
  constexpr int kDigits = 3, kFont = 40;
  constexpr const char *kEngine = "🚂", *kPlain = "🚃", *kGold = "🚃/gold";
  pace_ = 1;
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
  Play("respin_collection");
  std::size_t next = 0;
  float at = -kEdge;
  const float end = kEdge + kCar * float(loads.size());
  for (; at < end; co_await NextFrame()) {
    at += kSpeed * pace_ * Time::Delta();
    train->anchoredPosition = {at, 0};
    if (next == loads.size() || at < kCar * float(next + 1)) continue;
    const Load& load = loads[next];
    if (load.jackpot && onJackpot) co_await onJackpot(load.jackpot);
    const Ref<Node> flying = cargo[next++];
    Play("coin_fly");
    if (to)
      FlyCopy(*flying, flying->Position(), *to, [unload, coins = load.coins] {
        Play(coins > 0 ? "coin_small" : "coin_large");
        unload(coins);
      });
    flying->SetActive(false);
  }
  SlotSound::Instance().StopSound("th10080_respin_collection");
  train->DestroyLater();
  co_await DelayManager::WaitTimeAsync(kLands);
}

}  // namespace Theme10080

#include "themes/theme10080/train.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/machine/flights.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10080 {

static constexpr const char* kDriveSound = "th10080_respin_collection";

// Adds a car. The picture is mirrored, because the train drives to the right.
Ref<Node> Train::AddCar(Node& train, const char* sprite, float behind) const {
  constexpr float kCarSize = 190;
  Image* const car = AddImage(&train, "Car", {kCarSize, kCarSize}, Resources::Load<Sprite>(sprite));
  car->rayTarget = false;
  car->node->anchoredPosition = {-behind, 0};
  car->node->scale = {-1, 1, 1};
  return car->node;
}

Task<> Train::DriveTo(Ref<Node> train, float to) const {
  constexpr float kSpeed = 122;
  const float seconds = (to - train->anchoredPosition.x) / kSpeed;
  AnchorMoveTo(*train, {to, 0}, seconds)->SetEase(Ease::Linear);
  co_await WaitTimeAsync(seconds);
}

Task<> Train::Bring(int kind, std::vector<Load> loads, Ref<Node> to, std::function<void(std::int64_t coins)> unload) {
  constexpr float kEdgeX = 460, kUnloadX = -46,
                  kCarDistance[] = {190, 224, 190, 220};  // distance of the cars, by the kind of train
  constexpr float kPause = 0.6F;
  constexpr int kDigits = 3, kFont = 40;
  constexpr const char *kEngine = "🚂", *kPlain = "🚃", *kGold = "🚃/gold";
  const float apart = kCarDistance[std::clamp(kind, 1, int(std::size(kCarDistance))) - 1];
  const Ref<Node> train = Node::Create("Train", track.Get());
  AddCar(*train, kEngine, 0);
  std::vector<Ref<Node>> cargo;
  for (std::size_t i = 0; i < loads.size(); ++i) {
    const float behind = apart * float(i + 1);
    AddCar(*train, loads[i].jackpot ? kGold : kPlain, behind);
    Text* const worth = AddSymbolText(*train, "Cargo", 0, kFont);
    worth->node->anchoredPosition = {-behind, 0};
    worth->SetText(Coins::TransSymbolValue(loads[i].coins, kDigits));
    cargo.push_back(worth->node);
  }
  SlotSound::Instance().PlaySound(kDriveSound);
  train->anchoredPosition = {-kEdgeX, 0};
  for (std::size_t i = 0; i < loads.size(); ++i) {
    co_await DriveTo(train, kUnloadX + apart * float(i + 1));
    const Load& load = loads[i];
    if (load.jackpot && !load.jackpot.isTold && onJackpot) {  // the train stops for a jackpot
      SlotSound::Instance().StopSound(kDriveSound);
      co_await onJackpot(load.jackpot);
      co_await WaitTimeAsync(kPause);
      SlotSound::Instance().PlaySound(kDriveSound);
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
  co_await DriveTo(train, kEdgeX + apart * float(loads.size()));
  SlotSound::Instance().StopSound(kDriveSound);
  train->DestroyLater();
}

}  // namespace Theme10080

#include "themes/theme10006/meters.h"

#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/turn.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10006/define.h"

namespace Theme10006 {

void Meters::OnInit() {
  AbstractMonoController::OnInit();
  node->Add<BetLock>()->Init(
      {.lock = lock,
       .tip = tip,
       .button = buttonUnLock,
       .sounds = {"th10006_", "raise_lock", "raise_unlock"},
       .displayTime = 3},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [](bool) {});
  Show();
}

void Meters::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { Show(); });
}

void Meters::Show() {
  ShowDragons();
  ShowLamps();
  ShowCoins();
}

void Meters::ShowDragons(bool showsFull) {
  const auto dragons = OwnMessage<Slot2::TDragonFireThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  const int awakeNow = dragons->waterLv >= kDragons && !showsFull ? 0 : *dragons->waterLv;
  for (int i = 0; i < kDragons; ++i) {
    const bool isAwake = i < awakeNow;
    if (isAwake && !awake[i]->ActiveSelf()) PunchScale(*awake[i], {0.4F, 0.4F, 0}, 0.5F, 2);
    awake[i]->SetActive(isAwake);
  }
}

// The server resets a finished feature's meter only with the next spin. Here, the meter is empty at once.
void Meters::ShowLamps() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto bonus = OwnMessage<Slot2::TDragonFireBonusGame>(slot->BonusGame);
  const int respins = bonus->isSRespin && !slot->HasBonusGame ? 0 : *bonus->bgTime;
  for (int i = 0; i < kRespins; ++i) {
    const bool isLit = i < respins;
    if (isLit && !lamps[i]->ActiveSelf()) PunchScale(*lamps[i], {0.6F, 0.6F, 0}, 0.8F, 3);
    lamps[i]->SetActive(isLit);
  }
}

void Meters::ShowCoins() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto bonus = OwnMessage<Slot2::TDragonFireBonusGame>(slot->BonusGame);
  const auto dragons = OwnMessage<Slot2::TDragonFireThemeInfo>(slot->MainGame);
  const int coins = bonus->isSuperMerge && !slot->HasBonusGame ? 0 : *dragons->colBonusNum;
  textCoins->SetText(std::to_string(coins));
  textCoins->node->SetActive(coins > 0);
}

void Meters::Collect(const std::vector<Vec3>& from) {
  constexpr float kLastDragonDelay = 1, kFlightTime = 0.4F;
  const bool isMatchNext =
      OwnMessage<Slot2::TDragonFireThemeInfo>(GetModel<ISlotGameModel>()->MainGame)->waterLv >= kDragons;
  isMatchNext ? void(After(*this, kLastDragonDelay, [this] { ShowDragons(true); })) : ShowDragons();
  ShowLamps();
  if (from.empty()) return ShowCoins();
  Play("land_collection");
  for (const Vec3& coin : from) FlyCopy(*coinReceive, coin, *coinReceive, {}, kFlightTime);
  After(*this, kFlightTime, [this] {
    PunchScale(*coinReceive, {0.3F, 0.3F, 0}, 0.4F, 2);
    ShowCoins();
  });
}

}  // namespace Theme10006

#include "themes/theme10008/meters.h"

#include "api/bets.h"
#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/config/machine_data.h"
#include "slot/events/turn.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10008/define.h"

namespace Theme10008 {

namespace {

// Each bet has its own chest. The server sends only the chest of the played bet, so the device saves those of all bets.
struct Chest {
  std::int64_t Bet = 0;
  int Level = 0;
  template <class T>
  using Members = MemberTable<&T::Bet, &T::Level>;
};
struct Chests {
  std::vector<Chest> all;
  template <class T>
  using Members = MemberTable<&T::all>;
};
constexpr const char* kKey = "InCollect";

int LevelAt(std::int64_t bet) {
  const Chests chests = LoadMachineData<Chests>(kKey);
  const auto found = std::ranges::find(chests.all, bet, &Chest::Bet);
  return found == chests.all.end() ? 0 : found->Level;
}
void Keep(std::int64_t bet, int level) {
  Chests chests = LoadMachineData<Chests>(kKey);
  std::erase_if(chests.all, [&](const Chest& chest) { return chest.Bet == bet; });
  chests.all.push_back({bet, level});
  SaveMachineData(kKey, chests);
}

}  // namespace

void Meters::OnInit() {
  AbstractMonoController::OnInit();
  node->Add<BetLock>()->Init(
      {.lock = lock,
       .tip = tip,
       .button = buttonUnLock,
       .sounds = {"th10008_", "raise_lock", "raise_unlock"},
       .displayTime = 3},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [](bool) {});
  FollowBetChanges(*this, [this](std::int64_t bet, bool) { ShowChest(LevelAt(bet)); });
  Show();
}

void Meters::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { Show(); });
}

void Meters::Show() {
  ShowLamps();
  KeepChest();
}

void Meters::ShowLamps() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto free = OwnMessage<Slot2::TZuduRuzaFreeGame>(slot->FreeGame);
  // After super free games, the server switches the lamps off only with the next spin. Here, the lamps go off at once.
  const int freeGames = free->isSFG && !slot->HasFreeGame ? 0 : *free->trFgTimes;
  for (int i = 0; i < kFreeGames; ++i)
    if (slot->HasFreeGame && i == freeGames - 1 && !lamps[i]->ActiveSelf())
      LightNewLamp(i);
    else
      lamps[i]->SetActive(i < freeGames);
}

void Meters::KeepChest() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!slot->SpinResult || !slot->MainGame) return;
  const auto bonus = OwnMessage<Slot2::TZuduRuzaBonusGame>(slot->BonusGame);
  const bool isOpen = slot->HasBonusGame && (bonus->isJpMerge || bonus->isSJpMerge);
  Keep(slot->SpinResult->betCoin,
       isOpen ? kLevels - 1 : *OwnMessage<Slot2::TZuduRuzaThemeInfo>(slot->MainGame)->coinLv);
  ShowChest(LevelAt(GetSystem<IBetSystem>()->GetCurBet()));
}

// Lets a new lamp glow before it is lit.
void Meters::LightNewLamp(int lamp) {
  constexpr float kGlowTime = 1;
  glow->SetPosition(lamps[lamp]->Parent()->Position());
  glow->SetActive(true);
  PunchScale(*glow, {0.4F, 0.4F, 0}, kGlowTime, 2);
  After(*this, kGlowTime, [this, lamp] {
    glow->SetActive(false);
    lamps[lamp]->SetActive(true);
  });
}

void Meters::ShowChest(int level) {
  if (level > std::exchange(chestLevel_, level)) Play("coin_bet");
  for (int i = 0; i < kLevels; ++i) levels[i]->SetActive(i == std::clamp(level, 0, kLevels - 1));
}

void Meters::EmptyChest() {
  Keep(GetSystem<IBetSystem>()->GetCurBet(), 0);
  ShowChest(0);
}

void Meters::Collect(const std::vector<Vec3>& from) {
  ShowLamps();
  if (from.empty()) return KeepChest();
  Play("wild_coin");
  for (const Vec3& place : from) FlyCopy(*wild, place, *chest);
  After(*this, kCopyFlies, [this] {
    PunchScale(*chest, {0.25F, 0.25F, 0}, 0.4F, 2);
    KeepChest();
  });
}

}  // namespace Theme10008

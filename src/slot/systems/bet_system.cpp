#include "slot/systems/bet_system.h"

#include <algorithm>

#include "api/constants.h"
#include "api/hunts.h"
#include "api/lifecycle.h"
#include "api/plat_system.h"
#include "engine/log.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "rules/extra_stake.h"
#include "slot/events/wins.h"
#include "slot/sound/slot_sound.h"

using Define::C_Common::EnumCollectSys;

void BetSystem::OnInit() {
  OnReset();
  // The next player must not get the last player's bet.
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] { OnReset(); });
  // When the list of bets changes, keeps the player's bet. If the new list doesn't have this bet, takes the lowest one.
  Listen<BetListChangeEvent>([this](const BetListChangeEvent&) {
    const auto& list = BetList();
    if (!list.empty()) SetCurBet(list[std::size_t(std::max(0, GetBetIndex(curBet_)))], true);
  });
}

void BetSystem::RefreshBetList(const std::vector<std::int64_t>& betList, int line) {
  std::vector<std::int64_t> bets = betList;
  for (std::int64_t& bet : bets) bet *= line;
  GetModel<ISlotGameModel>()->BetList(std::move(bets));
}

void BetSystem::ChangeToUpBet() {
  const auto& list = BetList();
  const int index = GetBetIndex(curBet_);
  if (index >= 0) return SetCurBet(list[std::size_t(index + 1) % list.size()], false);
  const auto larger = std::ranges::upper_bound(list, curBet_);
  if (larger != list.end()) SetCurBet(*larger, false);
}

void BetSystem::ChangeToDownBet() {
  const auto& list = BetList();
  const int index = GetBetIndex(curBet_);
  if (index >= 0) return SetCurBet(list[(std::size_t(index) + list.size() - 1) % list.size()], false);
  const auto larger = std::ranges::lower_bound(list, curBet_);
  if (larger != list.begin()) SetCurBet(*std::prev(larger), false);
}

std::int64_t BetSystem::GetCurBet() {
  if (curBet_ == -1) SetMinBet();
  return curBet_;
}
std::int64_t BetSystem::GetMaxBet() { return BetList().empty() ? GetCurBet() : BetList().back(); }
std::int64_t BetSystem::GetMinBet() const { return BetList().empty() ? 10000 : BetList().front(); }

// Returns the current bet. During a feature that is played with an average bet, returns the feature's own bet.
std::int64_t BetSystem::GetAverageBet() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (slot->HasBonusGame && slot->BonusGame) return slot->BonusGame->avgBet.has() ? *slot->BonusGame->bet : GetCurBet();
  if (slot->HasFreeGame && slot->FreeGame && slot->FreeGame->avgBet.has()) return slot->FreeGame->bet;
  return GetCurBet();
}

void BetSystem::SetCurBet(std::int64_t theBet, bool bInit) {
  if (theBet == curBet_ || theBet < 1) return;
  const Ref<IWorldHuntModel> hunt = GetModel<IWorldHuntModel>();
  // After the world hunt, restores the bet that the player had before.
  if (hunt->CurBet > 1 && !hunt->InWorldHunt() && GetBetIndex(hunt->CurBet) >= 0) theBet = hunt->CurBet;
  curBet_ = theBet;
  SetCurBetSound();
  LogInfo("SetCurBet: theBet = " + std::to_string(theBet) + ",bInit = " + (bInit ? "True" : "False"));
  NotifyChangeBet(theBet, bInit);
}

// Plays a tone: the higher the bet, the higher the tone.
void BetSystem::SetCurBetSound() {
  constexpr int kSounds = 22;
  const auto& list = BetList();
  if (list.empty()) return;
  const int place = curBet_ > list.back() ? 0 : int(std::ranges::upper_bound(list, curBet_) - list.begin());
  if (place == int(list.size())) SlotSound::Instance().PlaySound("global_max_bet");
  if (place > 0) SlotSound::Instance().PlaySound("Bet" + std::to_string(std::min(place, kSounds)));
}

void BetSystem::SetMaxBet() {
  if (!BetList().empty()) SetCurBet(BetList().back(), false);
}
void BetSystem::SetMinBet() {
  if (!BetList().empty()) SetCurBet(BetList().front(), false);
}

void BetSystem::CheckCurBet() {
  SetCurBetSound();
  NotifyChangeBet(GetCurBet(), false);
}

void BetSystem::NotifyChangeBet(std::int64_t theBet, bool bInit) {
  SendEvent(BetChangeEvent{.CurBet = theBet, .MaxBet = GetMaxBet(), .IsInit = bInit});
}

std::int64_t BetSystem::GetExtraBet(EnumCollectSys feature, bool bMax) {
  const std::int64_t base = bMax ? GetMaxBet() : GetCurBet();
  if (!GetSystem<IPlatSystem>()->GetCollectSysisoping(int(feature))) return 0;
  return ExtraStake(base, GetSystem<IWorldHuntSystem>()->BetIncrease(feature));
}

std::int64_t BetSystem::GetTotalBet(bool bMax) {
  return (bMax ? GetMaxBet() : GetCurBet()) + GetExtraBet(EnumCollectSys::WorldHunt, bMax) +
         GetExtraBet(EnumCollectSys::ThreeDExtraBet, bMax);
}

int BetSystem::GetBetIndex(std::int64_t bet) const {
  const auto& list = BetList();
  const auto found = std::ranges::find(list, bet == -1 ? curBet_ : bet);
  return found == list.end() ? -1 : int(found - list.begin());
}

#include "slot/models/slot_game_model.h"

#include <algorithm>

#include "api/auto_spin.h"
#include "api/balance.h"
#include "api/lifecycle.h"
#include "api/lobby_areas.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/events/auto_play.h"
#include "slot/events/wins.h"
#include "slot/systems/turn.h"

using enum E_FEATURE_GAME;

void SlotGameModel::OnInit() {
  ThemeArea = Define::C_UILobby::LobbyEntryAreaEnum::Normal;
  OnReset();
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] {
    CurMaxBet = LastMaxBet = 0;  // otherwise the next player's maximum bet would seem to have changed
    IsMaxBetChange = false;
    LevelUpChangeMaxBetCache.clear();
    SelectSpinIndex = -1;
    betList_.clear();
    // Otherwise the next player could enter the last player's VIP lounge.
    Lounge = 0;
  });
}

void SlotGameModel::OnReset() {
  betList_.clear();
  bonusLevel_.clear();
  BetAllList.clear();
  BetRankPointList.clear();
  PyramidMulList.clear();
  UnLockJPList.clear();
  Lines = 0;
  UnLockBgCoin = 0;
  // Clears the last machine's data. The new screen is built before the new data arrive.
  SpinResult.clear(), MainGame.clear(), FreeGame.clear(), BonusGame.clear(), PickGame.clear(), MapInfo.clear();
  CBGame.clear();
  HasFreeGame = HasBonusGame = HasPickGame = HasFreeGameInSpin = HasBonusGameInSpin = HasPickGameInSpin = false;
  FeatureNum = 0;
  totalWin_ = 0;  // already paid in the last machine
  MinPosBet = 1;
}

void SlotGameModel::BetList(std::vector<std::int64_t> list) {
  betList_ = std::move(list);
  SendEvent(BetListChangeEvent{});
}

void SlotGameModel::BonusLevel(std::vector<std::int64_t> list) {
  bonusLevel_ = std::move(list);
  SendEvent(BonusLevelListChangeEvent{});
}

bool SlotGameModel::IsAutoSpin() {
  if (!isAutoSpin_) return false;
  if (GetArchitecture().GetSystem<ISlotGameSystem>()->BettingDisplayStatus != BettingDisplayStatus::Empty) return true;
  const Ref<IAutoSpinSystem> rules = GetArchitecture().GetSystem<IAutoSpinSystem>();
  if (rules->CheckIsMonthCardMode() ? rules->CheckCanAutoSpin() : rules->CheckNormalAutoSpin()) return true;
  SendEvent(AutoSpinTrigCompleteEvent{});
  return false;
}

float SlotGameModel::SpinSpeed() const {
  return ListSpinSpeed[std::size_t(std::clamp(SelectSpinIndex, 0, int(ListSpinSpeed.size()) - 1))];
}

// --- Data of the machine ---

void SlotGameModel::SetSlotMachineInfo(const Slot2::Rsp_NotifyEnterTheme& notice) {
  SetBaseMaxBet(notice.baseMaxBet, notice.normalMinBet);
  JpResetInfo.clear();
  for (const auto& info : notice.jpResetInfo)
    for (const BaseJpMultipleConfig& row : JpMultiple)
      if (row.serveId == info->jpId) JpResetInfo[row.multiple] = info;
  BaseBet = notice.baseBet;
  DefaultBet = notice.defaultBet;
  const auto& last = notice.lastSpin;
  if (last && last->featureList.empty())
    BonusLevel(last->themeInfo ? last->themeInfo->bonusLvBetList : std::vector<std::int64_t>());
  else
    BonusLevel(notice.bonusLvBetList);
  BetRankPointList = notice.rankPoints;
  PyramidMulList = notice.pyramidMul;
  UpdateBetList(notice.betList);
}

void SlotGameModel::UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>& info) {
  if (!info) return;
  BetRankPointList = info->rankPoints;
  PyramidMulList = info->pyramidMul;
  SetBaseMaxBet(info->baseMaxBet, info->normalMinBet);
  UpdateBetList(info->betList);
}

void SlotGameModel::SetBaseMaxBet(std::int64_t baseMaxBet, std::int64_t normalMinBet) {
  CurNormalMinBet = normalMinBet;
  const bool isFirst = LastMaxBet == 0;
  LastMaxBet = isFirst ? baseMaxBet : CurMaxBet;
  CurMaxBet = baseMaxBet;
  if (CurMaxBet == LastMaxBet) return;
  IsMaxBetChange = true;
  LevelUpChangeMaxBetCache.emplace_back(LastMaxBet, CurMaxBet);
}

// Takes over the server's list of bets. An empty list is ignored.
void SlotGameModel::UpdateBetList(const std::vector<std::int64_t>& serverList) {
  if (serverList.empty()) return LogError("The server sent no bets.");
  BetAllList = serverList;
  MinPosBet = std::clamp(MinPosBet, 1, int(serverList.size()));
  BetList({serverList.begin() + MinPosBet - 1, serverList.end()});
  if (std::ranges::find(betList_, DefaultBet) == betList_.end()) DefaultBet = betList_.front();
  LogInfo("_minPosBet:" + std::to_string(MinPosBet) + ",serverBetListCount:" + std::to_string(serverList.size()) +
          ",SaveBetListCount:" + std::to_string(betList_.size()));
}

// --- Wins ---

const std::vector<msg::Sub<Slot2::TJpWin>>* SlotGameModel::JackpotWins(E_FEATURE_GAME state) const {
  if (state == FeatureMainGame && MainGame) return &MainGame->jpWin;
  if (state == FeatureFreeGame && FreeGame) return &FreeGame->jpWin;
  if (state == FeatureBonusGame && BonusGame) return &BonusGame->jpWin;
  return nullptr;
}

std::int64_t SlotGameModel::TotalJpWin(E_FEATURE_GAME state) const {
  const auto* wins = JackpotWins(state);
  if (!wins) LogError("GetJpWinInfo not exist eState:" + std::to_string(int(state)));
  std::int64_t sum = 0;
  if (wins)
    for (const auto& win : *wins) sum = BoundedAdd(sum, win->jpWin);
  return sum;
}

msg::Sub<Slot2::TJpWin> SlotGameModel::GetJpWinInfo(int jpId, E_FEATURE_GAME state) const {
  const auto* wins = JackpotWins(state);
  if (wins && !wins->empty()) return wins->front();
  LogError("GetJpWinInfo not exist jpId:" + std::to_string(jpId) + ",eState:" + std::to_string(int(state)));
  return {};
}

std::int64_t SlotGameModel::FeatureBaseWin(E_FEATURE_GAME state) const {
  if (state == FeatureMainGame && MainGame) return MainGame->baseWin;
  if (state == FeatureFreeGame && FreeGame) return FreeGame->baseWin;
  if (state == FeatureBonusGame && BonusGame) return BonusGame->bonusWin;
  return 0;
}

std::int64_t SlotGameModel::FeatureTotalWin(E_FEATURE_GAME state) const {
  if (state == FeatureMainGame && MainGame) return MainGame->ngWin;
  if (state == FeatureFreeGame && FreeGame) return FreeGame->fgWin;
  return 0;
}

bool SlotGameModel::AwardPreview() const {
  if (HasFreeGame && FreeGame && *FreeGame->freeSpins != *FreeGame->totalFreeSpins) return FreeGame->awardPreview;
  return MainGame && MainGame->awardPreview;
}

void SlotGameModel::AddTotalWin(std::int64_t addWin) {
  SendEvent(CheckGoldSyncEvent{.type = GoldChangeType::ADD_WIN,
                               .oldGold = totalWin_,
                               .newGold = BoundedAdd(totalWin_, addWin),
                               .addGold = addWin,
                               .reason = -3});
  totalWin_ = BoundedAdd(totalWin_, addWin);
}

// --- Jackpots ---

int SlotGameModel::GetJpResetTime(int jpMul) const {
  const auto found = JpResetInfo.find(jpMul);
  return found == JpResetInfo.end() ? 0 : int(*found->second->jpResetTime);
}

void SlotGameModel::SetJpResetTime(int jpMul, int resetTime) {
  const auto found = JpResetInfo.find(jpMul);
  if (jpMul > 0 && found != JpResetInfo.end()) found->second->jpResetTime = resetTime;
}

int SlotGameModel::ServeIdToJpMul(int serveId) const {
  const auto row = std::ranges::find(JpMultiple, serveId, &BaseJpMultipleConfig::serveId);
  return row == JpMultiple.end() ? -1 : row->multiple;
}

int SlotGameModel::ServeJpMulToId(int jpMul) const {
  const auto row = std::ranges::find(JpMultiple, jpMul, &BaseJpMultipleConfig::multiple);
  return row == JpMultiple.end() ? -1 : row->serveId;
}

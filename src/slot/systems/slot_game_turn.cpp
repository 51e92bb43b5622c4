// A turn: one spin with all that follows from it.

#include <algorithm>
#include <set>

#include "api/account.h"
#include "api/balance.h"
#include "api/bets.h"
#include "api/free_games.h"
#include "api/gems.h"
#include "api/hunts.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/machine_events.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/profile_model.h"
#include "api/scene.h"
#include "api/slot.h"
#include "api/spin_finish.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/user.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/time.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/slot_game.h"
#include "slot/config/config_rows.h"
#include "slot/events/bars.h"
#include "slot/events/wins.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/net/slot_game_net.h"
#include "slot/systems/slot_game_system.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_scene_manager.h"

using enum E_FEATURE_GAME;

namespace {

bool Has(const std::vector<int>& list, int value) { return std::ranges::find(list, value) != list.end(); }
bool Has(const std::vector<int>& list, E_FEATURE_GAME state) { return Has(list, int(state)); }

constexpr float kSixtieth = 1 / 60.0F;

}  // namespace

void SlotGameSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::UnseenRewards - 1, *this, UnseenJackpots::HandOver);
  Lifecycle::At(LifecycleEvent::Machine, *this,
                // announces the last machine's unseen jackpots, before a new turn replaces them
                UnseenJackpots::HandOver);
}

void SlotGameSystem::LocalCurStatus(E_FEATURE_GAME state) {
  LogInfo("LocalCurStatus set " + std::to_string(int(state)));
  localCurStatus_ = state;
}

bool SlotGameSystem::CheckIsSpinFinish() const {
  // The list of open features may still contain the main game, which doesn't count.
  const auto& result = GetModel<ISlotGameModel>()->SpinResult;
  return !result ||
         std::ranges::all_of(result->featureList, [](int feature) { return feature == int(FeatureMainGame); });
}

TURN_SPIN_STATUS SlotGameSystem::GetCurTurnStatus(int cur, const std::vector<int>& open,
                                                  const std::vector<int>& finished) const {
  using enum TURN_SPIN_STATUS;
  if (Has(finished, cur) && Has(finished, FeatureFreeGame) && Has(finished, FeatureBonusGame)) return Start;
  if (!Has(open, cur)) return Finish;
  const auto& free = GetModel<ISlotGameModel>()->FreeGame;
  if (cur == int(FeatureFreeGame) && free) {
    if (free->freeSpins < 1) return Finish;
    return *free->freeSpins != *free->totalFreeSpins ? Do : Start;
  }
  return cur == int(FeatureMainGame) || cur == int(FeatureBonusGame) ? Start : Do;
}

// --- Coins of a finished turn ---

bool SlotGameSystem::CheckUseSpinCoin() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  return slot->SpinResult && (slot->GetTotalWin() > 0 || slot->SpinResult->curFeature == 0);
}

void SlotGameSystem::HandleUserCoin(bool bCheckIsFinish) {
  if (!CheckUseSpinCoin()) return;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const std::int64_t before = slot->SpinResult->coin, won = slot->GetTotalWin();
  SendEvent(CheckGoldSyncEvent{.type = GoldChangeType::SPIN_WIN,
                               .oldGold = before,
                               .newGold = BoundedAdd(before, won),
                               .addGold = won,
                               .reason = -1,
                               .needSyncValue = bCheckIsFinish});
  if (bCheckIsFinish) GetModel<IUserModel>()->RevealTurnWin();
}

void SlotGameSystem::HandleClearCoinModel(bool isReEnter) {
  if (!CheckUseSpinCoin()) return;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  ChangeBonusLevel();
  if (std::exchange(slot->IsResumeGame, false)) GetSystem<IBetSystem>()->SetCurBet(slot->DefaultBet, false);
  UnseenJackpots::SawAll();
  if (!isReEnter) HandOverSpinFinish().Detach();
  handedOut_.clear();
  slot->SpinResult.clear();
}

// Opens the panels that follow a turn, one after the other, once other panels have closed.
Task<> SlotGameSystem::HandOverSpinFinish() {
  if (const int level = GetSystem<ILevelSystem>()->CurLv; level >= 0) GetModel<ILevelModel>()->PerformPopLevel(level);
  SendEvent(HandleSpinFinishEvent{});
  GetSystem<ISpinFinishSystem>()->HandleSpinFinishPopUI();
  if (QueuedPopUp::IsAwaited(PopUpPriority::AfterSpin)) co_return;
  const QueuedPopUp mine =
      // the wait ends if the player leaves the machine
      co_await WaitInPopUpQueue(PopUpPriority::AfterSpin, *SlotGame::instance);
  co_await GetSystem<IThreeDExtraBetSystem>()->CheckSpinFinish();
  GetSystem<IWishGemSystem>()->ShowThemeEntry();
  GetSystem<IPopUISystem>()->PopSceneUI(PopScene::SpinFinish);
  co_await Until([] { return PopSceneManager::Instance().CheckPopSceneFinish(PopScene::SpinFinish); });
}

void SlotGameSystem::ChangeBonusLevel() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!slot->SpinResult || !slot->SpinResult->themeInfo) return;
  const auto& list = slot->SpinResult->themeInfo->bonusLvBetList;
  if (list.empty() || list == slot->BonusLevel()) return;
  slot->BonusLevel(list);
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  SendEvent(BetChangeEvent{.CurBet = bets->GetCurBet(), .MaxBet = bets->GetMaxBet()});
}

// --- What the player can do now ---

bool SlotGameSystem::CheckHasSpinBack() const { return !GetModel<ISlotGameModel>()->ReqSpining.Value(); }
bool SlotGameSystem::CheckCanUnLock() const {
  return CanStartSpin() && CheckIsSpinFinish() && !GetSystem<IFreeGameSystem>()->InFreeSpin() &&
         BettingDisplayStatus == ::BettingDisplayStatus::Empty && !GetModel<ISlotGameModel>()->IsAutoSpin();
}
bool SlotGameSystem::CanStartSpin() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool isWithinTurn = GetSystem<IFreeGameSystem>()->InFreeSpin() || GetSystem<IReSpinGameSystem>()->InEpicSpin();
  return SlotGame::instance && SlotGame::instance->Spinable() &&
         (isWithinTurn ? !slot->WaitingSocial : !slot->IsInTurn()) && !QueuedPopUp::CoversReels();
}
bool SlotGameSystem::CanChangeBet() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  return SlotGame::instance && !SlotGame::instance->InSpin && !GetSystem<IFreeGameSystem>()->InFreeSpin() &&
         !slot->IsAutoSpin() && !slot->HasFreeGame && !slot->HasBonusGame && !slot->HasPickGame;
}

bool SlotGameSystem::CheckExistErrorFeature(E_FEATURE_GAME state, bool bCollect,
                                            std::function<void(const Slot2::Rsp_CollectCoin&)> callback) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!slot->SpinResult || !Has(slot->SpinResult->featureList, state)) return false;
  if (state != FeatureBonusGame || !slot->BonusGame || !slot->BonusGame->jpShow.empty()) return false;
  constexpr int kBonusGame = 1;
  if (bCollect && SlotGameNet::Instance) SlotGameNet::Instance->ReqCollectCoin(kBonusGame, std::move(callback));
  return true;
}

// --- Results for the board ---

std::vector<std::vector<int>> SlotGameSystem::HandleCommonSpinResultMsg(const CommonSpinResult& msg) const {
  std::vector<std::vector<int>> columns(msg.Wheel ? msg.Wheel->reels.size() : 0);
  for (const auto& wheel : {msg.UpWheel, msg.Wheel, msg.DownWheel}) {
    if (!wheel) continue;
    for (std::size_t i = 0; i < std::min(columns.size(), wheel->reels.size()); ++i)
      columns[i].insert(columns[i].end(), wheel->reels[i]->symbols.begin(), wheel->reels[i]->symbols.end());
  }
  return columns;
}

std::vector<std::vector<int>> SlotGameSystem::HandleCommonSpinResultMsg(const msg::Sub<Slot2::TWheelInfo>& wheel,
                                                                        int startIdx, int totalCount) const {
  std::vector<std::vector<int>> columns;
  if (!wheel) return columns;
  const int end = std::min(int(wheel->reels.size()), totalCount == 0 ? 1 << 30 : startIdx + totalCount);
  for (int i = startIdx; i < end; ++i) columns.push_back(wheel->reels[std::size_t(i)]->symbols);
  return columns;
}

msg::Sub<Slot2::TWheelInfo> SlotGameSystem::HandleWheelInfo(const msg::Sub<Slot2::TWheelInfo>& wheel, int startIdx,
                                                            int totalCount) const {
  Slot2::TWheelInfo part;
  for (std::vector<int>& symbols : HandleCommonSpinResultMsg(wheel, startIdx, totalCount)) {
    Slot2::TReelInfo reel;
    reel.symbols = std::move(symbols);
    part.reels.emplace_back(std::move(reel));
  }
  return part;
}

void SlotGameSystem::HandleLineInfoMsg(std::vector<WinLinesPos>& lines) const {
  if (lines.size() < 2) return;
  WinLinesPos all{.lineId = -1};
  std::set<Cell> seen;
  for (const WinLinesPos& line : lines)
    for (const Cell at : line.pos)
      if (seen.insert(at).second) all.pos.push_back(at);
  lines.insert(lines.begin(), std::move(all));
}

void SlotGameSystem::HandleWayInfoMsg(std::vector<msg::Sub<Slot2::TWinWays>>& ways) const {
  if (ways.size() < 2) return;
  Slot2::TWinWays all;
  std::set<Cell> seen;
  for (const auto& way : ways)
    for (const auto& at : way->winPos)
      if (seen.insert({at->x, at->y}).second) all.winPos.push_back(at);
  ways.insert(ways.begin(), std::move(all));
}

void SlotGameSystem::HandleDownWheel(const msg::Sub<Slot2::TWheelInfo>& downWheel,
                                     const std::vector<BaseRandomReel>& fillers, int belowCount) const {
  if (!downWheel || downWheel->reels.empty() || fillers.empty()) return;
  if (int(downWheel->reels.front()->symbols.size()) >= belowCount) return;
  for (std::size_t i = 0; i < downWheel->reels.size(); ++i) {
    const std::vector<int>& strip = fillers[i % fillers.size()].symbolList;
    std::vector<int>& symbols = downWheel->reels[i]->symbols;
    while (!strip.empty() && int(symbols.size()) < belowCount)
      symbols.push_back(strip[std::size_t(Random::Int(0, int(strip.size())))]);
  }
}

void SlotGameSystem::ErgodicWheel(const std::function<void(int, int, int)>& onceSymbol, E_FEATURE_GAME state) const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  msg::Sub<Slot2::TWheelInfo> wheel;
  if (state == FeatureMainGame && slot->MainGame) wheel = slot->MainGame->wheel;
  if (state == FeatureFreeGame && slot->FreeGame) wheel = slot->FreeGame->wheel;
  const auto columns = HandleCommonSpinResultMsg(wheel, 0, 0);
  for (std::size_t x = 0; x < columns.size(); ++x)
    for (std::size_t y = 0; y < columns[x].size(); ++y) onceSymbol(int(x), int(y), columns[x][y]);
}

// --- Speeds of the reels ---

ReelStartCfg SlotGameSystem::GetCommonReelStartCfg(int, int cellHeight) const {
  const float speed = GetModel<ISlotGameModel>()->SpinSpeed();
  return {.upBounce = 2 * float(cellHeight) / 3,
          .upBounceMaxSpeed = 360,
          .speedUpTime = 5 * kSixtieth / speed,
          .maxSpeed = -2100 * speed,
          .mulSpeed = speed};
}

ReelStopCfg SlotGameSystem::GetCommonReelStopCfg(int col, int cellHeight, float delayStopTime, float stopDelay) const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const float speed = slot->SpinSpeed(), bounce = slot->DownBounceSpeed.Value() ? speed : 1;
  return {.stopDelay = float(col + 1) * stopDelay * kSixtieth / speed + delayStopTime,
          .maxSpeed = -2100 * speed,
          .speedDownTime = 35 * kSixtieth / speed,
          .downBounce = float(cellHeight) / 5,
          .downBounceMaxSpeed = 600 * bounce,
          .downBounceTime = 10 * kSixtieth / bounce,
          .shakeDistance = 35,
          .mulSpeed = speed};
}

float SlotGameSystem::GetFirstStopTime(const SlotGame& slot, float stopDelay) const {
  const float speed = GetModel<ISlotGameModel>()->SpinSpeed();
  return stopDelay * kSixtieth / speed + slot.GetExtraDelayTime(speed);
}

void SlotGameSystem::SetCanFastStop(bool bCan) {
  SendEvent(BottomButtonChangeEvent{.State = bCan ? BottomButtonState::Stop : BottomButtonState::ForbidStop});
}

void SlotGameSystem::InitSelectSpinIndex() {
  GetModel<ISlotGameModel>()->SelectSpinIndex =
      GetSystem<IStorageSystem>()->GetDataByIdOr<int>(Define::S_UIThemeUser::SpinSpeedIndex);
}
void SlotGameSystem::SetSelectSpinIndex(int index) {
  GetModel<ISlotGameModel>()->SelectSpinIndex = index;
  GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::SpinSpeedIndex, index);
}

// --- Bets and jackpots ---

SlotBetCfg SlotGameSystem::FeatureSlotBetCfg(E_FEATURE_GAME eState) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (eState == FeatureNone || eState == FeatureMainGame)
    slotBetCfg_ = {.bet = GetSystem<IBetSystem>()->GetCurBet()};
  else if (eState == FeatureFreeGame && slot->FreeGame)
    slotBetCfg_ = {.isAvg = slot->FreeGame->avgBet, .bet = slot->FreeGame->bet};
  else if (eState == FeatureBonusGame && slot->BonusGame)
    slotBetCfg_ = {.isAvg = slot->BonusGame->avgBet, .bet = slot->BonusGame->bet};
  return slotBetCfg_;
}
std::int64_t SlotGameSystem::GetDefaultValue(int mul) { return BoundedMul(FeatureSlotBetCfg(FeatureNone).bet, mul); }
std::int64_t SlotGameSystem::GetDefaultValueById(int id) {
  return GetDefaultValue(GetModel<ISlotGameModel>()->ServeIdToJpMul(id));
}

msg::Sub<Slot2::TJpWin> SlotGameSystem::GetJPAward(int jpType,
                                                   const std::vector<msg::Sub<Slot2::TJpWin>>& jpInfo) const {
  for (const auto& win : jpInfo)
    if (win->jpId == jpType) return win;
  return {};
}

const std::vector<msg::Sub<Slot2::TJpWin>>& SlotGameSystem::JackpotWins(E_FEATURE_GAME eState) const {
  static const std::vector<msg::Sub<Slot2::TJpWin>> kNone;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (eState == FeatureBonusGame) return slot->BonusGame ? slot->BonusGame->jpWin : kNone;
  if (eState == FeatureFreeGame) return slot->FreeGame ? slot->FreeGame->jpWin : kNone;
  return slot->MainGame ? slot->MainGame->jpWin : kNone;
}

std::int64_t SlotGameSystem::GetTotalJackpotWin(E_FEATURE_GAME eState) const {
  std::int64_t sum = 0;
  for (const auto& win : JackpotWins(eState)) sum = BoundedAdd(sum, win->jpWin);
  return sum;
}

std::int64_t SlotGameSystem::GetJackpotWin(int id, E_FEATURE_GAME eState) {
  const auto& answer = GetModel<ISlotGameModel>()->SpinResult;
  const std::int64_t when = answer ? *answer->curMill : 0;
  if (std::exchange(jackpotsOf_, when) != when) handedOut_.clear();
  int& handedOut = handedOut_[{eState, id}];
  int place = 0;
  for (const auto& win : JackpotWins(eState))
    if (win->jpId == id && place++ == handedOut) {
      ++handedOut;
      return win->jpWin;
    }
  return 0;
}

int SlotGameSystem::GetBetIndex(std::int64_t curBet) {
  const auto& list = GetModel<ISlotGameModel>()->BetAllList;
  const auto found = std::ranges::find(list, curBet == -1 ? GetSystem<IBetSystem>()->GetCurBet() : curBet);
  return found == list.end() ? 0 : int(found - list.begin());
}

std::int64_t SlotGameSystem::GetRankPoint(bool bNeedMul) {
  const auto& points = GetModel<ISlotGameModel>()->BetRankPointList;
  const auto index = std::size_t(GetBetIndex(-1));
  if (index >= points.size()) return 0;
  return GetModel<IProfileModel>()->TransRankPoint(std::int64_t(points[index]) * (bNeedMul ? GetRankMul() : 1));
}

static int RankDoubleIndex(const IPlatConfig& config) {
  const auto ranks = config.Section<PlatEvent::RankMachinePointCfg>();
  return ranks ? int(*ranks->rankDoubleIndex) : 0;
}
int SlotGameSystem::GetRankMul() {
  return GetModel<IProfileModel>()->GetRankDoubleExist() && GetBetIndex(-1) >= RankDoubleIndex(*GetModel<IPlatConfig>())
             ? 2
             : 1;
}
int SlotGameSystem::GetNextDoublePointIndex() {
  const int index = RankDoubleIndex(*GetModel<IPlatConfig>());
  return GetBetIndex(-1) < index ? index : -1;
}
int SlotGameSystem::GetUserIdToAb() const { return GetModel<IAccountModel>()->UserID() % 2 == 0 ? 1 : 0; }

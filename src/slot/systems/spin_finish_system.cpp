#include "slot/systems/spin_finish_system.h"

#include "api/bets.h"
#include "api/guide.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/lobby_panels.h"
#include "api/mission.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/user.h"
#include "base/time_units.h"
#include "engine/log.h"
#include "engine/random.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/events/board.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;
namespace StorageKey = Define::S_UIThemeUser;

namespace {

constexpr int kAfterWin = 1;
constexpr int kMinLevel = 3;  // lowest level at which a higher bet is suggested

// Counts how often a higher bet was suggested on one day.
struct LocalAddBetCfg {
  std::int64_t time = 0;
  int count = 0;
  template <class T>
  using Members = MemberTable<&T::time, &T::count>;
};

bool Draw(float probability) { return Random::Float(0, 1) <= probability; }

template <class... Numbers>
void ReportBets(IReportSystem& reports, Define::C_Report::ReportData action, Numbers... numbers) {
  std::string name;
  ((name += (name.empty() ? "" : "-") + std::to_string(numbers)), ...);
  action.Name = name;
  reports.ReportClickAction(action);
}

}  // namespace

void SpinFinishSystem::OnInit() {
  Reset();
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { OnSpinStart(); });
  Listen<PopUIFinishEvent>([this](const PopUIFinishEvent& event) {
    if (event.popScene != PopScene::SpinFinish) return;
    GetSystem<IQuestSystem>()->CheckSpinFinsh();
    GetSystem<ILevelSystem>()->CurLv = -1;
  });
}

void SpinFinishSystem::OnReset() {
  rateUsCfg_.reset();
  rateStarCfg_.reset();
  addBetCfg_.reset();
}

// --- After a turn ---

void SpinFinishSystem::HandleSpinFinishPopUI() {
  const int level = GetModel<ILevelModel>()->PerformLevel();
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (GetModel<IUserModel>()->Gold() < GetSystem<IBetSystem>()->GetTotalBet(false))
    return GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Bankruptcy);
  AskForFeedback(level);
  AskForCard();

  if (std::exchange(slot->IsMaxBetChange, false) && level >= kMinLevel &&
      GetSystem<IGuideSystem>()->ShowAddBet(GuideAddBet::NewMaxBet))
    return;
  ShowAddBetCfg();
}

void SpinFinishSystem::AskForCard() {
  constexpr int kWithFeature = 900;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool hadFeature = slot->HasFreeGameInSpin || slot->HasBonusGameInSpin || slot->HasPickGameInSpin;
  const int card = slot->SceneID + (hadFeature ? kWithFeature : 0);
  if (GetSystem<INewSlotsPassSystem>()->IsNewSlotsTheme(card)) GetNet<IPlatNet>()->ReqOutNewThemeCard(card);
}

// --- Ratings ---

void SpinFinishSystem::AskForFeedback(int level) {
  if (!rateStarCfg_) rateStarCfg_ = GetModel<IQHModel>()->GetRateStarCfg();
  if (rateStarCfg_->bDKShow && level < rateStarCfg_->upLv)
    AskForStars(level);
  else
    AskForRating();
}

// Decides by chance whether to ask for a rating. The larger the win, the more likely.
bool SpinFinishSystem::DrawByWin(const std::vector<QHModelData::RateUsMultCfg>& odds) const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (!slot->SpinResult || slot->SpinResult->betCoin <= 0) return false;
  const double ratio = double(slot->GetTotalWin()) / double(*slot->SpinResult->betCoin);
  const auto row = std::find_if(odds.rbegin(), odds.rend(), [&](const auto& odd) { return odd.mult <= ratio; });
  return row != odds.rend() && Draw(row->probability);
}

bool SpinFinishSystem::AskForStars(int level) {
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  if (level <= rateStarCfg_->downLv || storage->GetDataByIdOr<std::int64_t>(StorageKey::PopRateStarTime) > 0 ||
      !DrawByWin(*rateStarCfg_->multResolveLst))
    return false;
  LayerManager::OpenPanel(LayerID::UIRateStar, UIRateData{.type = kAfterWin, .closeBack = [](bool) {}});
  storage->SetDataById(StorageKey::PopRateStarTime, GetSystem<IServerClock>()->GetServerTime());
  return true;
}

bool SpinFinishSystem::AskForRating() {
  if (!rateUsCfg_) rateUsCfg_ = GetModel<IQHModel>()->GetRateUsCfg();
  if (!rateUsCfg_->bDKShow) return false;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const int days =
      storage->GetDataByIdOr<int>(StorageKey::PopRateUSChoice) == 1 ? rateUsCfg_->okCD : rateUsCfg_->closeCD;
  if (now < storage->GetDataByIdOr<std::int64_t>(StorageKey::PopRateUSTime) + days * kDaySeconds ||
      !DrawByWin(*rateUsCfg_->multResolveLst))
    return false;
  LayerManager::OpenPanel(LayerID::UIRateUS, UIRateData{.type = kAfterWin, .closeBack = [storage](bool accepted) {
                                                          storage->SetDataById(StorageKey::PopRateUSChoice,
                                                                               int(accepted));
                                                        }});
  storage->SetDataById(StorageKey::PopRateUSTime, now);
  return true;
}

// --- A higher bet ---

int SpinFinishSystem::ShownToday() const {
  const auto shown =
      GetSystem<IStorageSystem>()->GetDataByIdOr<std::optional<LocalAddBetCfg>>(StorageKey::ShowAddBetTip);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  return shown && !GetSystem<IPlatSystem>()->CheckIsDiffDay(shown->time, now, true) ? shown->count : 0;
}

const QHModelData::BetTimeCfg* SpinFinishSystem::OddsOfHigherBet(int level) const {
  const auto& table = level > addBetCfg_->NewLevel ? addBetCfg_->OldBetCfg : addBetCfg_->NewBetCfg;
  const auto row =
      std::ranges::find_if(table, [this](const auto& cfg) { return cfg.betTimes == -1 || cfg.betTimes >= betTimes_; });
  return row == table.end() ? nullptr : &*row;
}

void SpinFinishSystem::ShowAddBetCfg() {
  if (!addBetCfg_) addBetCfg_ = GetModel<IQHModel>()->GetAddBetCfg();
  if (!addBetCfg_->bDKShow) return;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const std::int64_t won = GetModel<ISlotGameModel>()->GetTotalWin(), bet = bets->GetCurBet();
  const int level = GetModel<ILevelModel>()->PerformLevel();
  if (won < 1 || level < kMinLevel) return;
  if (bet == bets->GetMaxBet()) return LogInfo("ShowAddBetCfg curBet == maxBet");
  const int shown = ShownToday();
  if (shown >= addBetCfg_->TotalTimes) return LogInfo("ShowAddBetCfg count over");
  const QHModelData::BetTimeCfg* const row = OddsOfHigherBet(level);
  if (!row) return;
  const std::int64_t ratio = bet == 0 ? 0 : won / bet;
  const auto odds = std::ranges::find_if(*row->multResolveLst, [&](const auto& odd) { return odd.mult <= ratio; });
  if (odds == row->multResolveLst->end() || !Draw(odds->probability)) return;

  lastBet_ = bet;
  GetSystem<IStorageSystem>()->SetDataById(
      StorageKey::ShowAddBetTip,
      LocalAddBetCfg{.time = GetSystem<IServerClock>()->GetServerTime(), .count = shown + 1});
  IsShowAddBet = true;
  ReportBets(*GetSystem<IReportSystem>(), Define::C_Report::ClickAction::ChangeShowAddBetAction, bet,
             bets->GetBetIndex(lastBet_), GetModel<IUserModel>()->Gold());
  GetSystem<IGuideSystem>()->ShowAddBet(GuideAddBet::Raise);
}

// Reports whether the player has raised the bet after a higher bet was suggested.
void SpinFinishSystem::OnSpinStart() {
  constexpr int kMaxReports = 5;
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const std::int64_t bet = bets->GetCurBet(), gold = GetModel<IUserModel>()->Gold();
  betTimes_ = bet < 1 ? 0 : gold / bet;  // -1: the server has sent no bets
  if (spinCount_ <= kMaxReports) {
    ++spinCount_;
    if (!IsShowAddBet.Value()) return;
    ReportBets(*GetSystem<IReportSystem>(), Define::C_Report::ClickAction::ChangeAddBetAction, lastBet_,
               bets->GetBetIndex(lastBet_), bet, bets->GetBetIndex(bet), gold);
  }
  IsShowAddBet = false;
}

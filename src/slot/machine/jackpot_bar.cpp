#include "slot/machine/jackpot_bar.h"

#include "api/bets.h"
#include "api/slot.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "slot/events/wins.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/saved_progress.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/jackpot_score.h"
#include "slot/systems/turn.h"
#include "slot/widgets/jackpot_lock_tip.h"
#include "ui/delay_manager.h"

void JackpotBar::Fill(std::vector<Row> rows) {
  const std::vector<BaseJpMultipleConfig> all = AbstractSlotLocalCfg::instance->JpMultipleConfig();
  rows_ = std::move(rows);
  locked_.assign(rows_.size(), true);
  for (std::size_t i = 0; i < rows_.size(); ++i) {
    Row& row = rows_[i];
    if (row.type == -1 && i < all.size()) row.type = all[i].type;
    scores_.push_back(row.score->node->GetOrAdd<SlotJPScoreChange>());
    scores_.back()->JPType = row.type;
    if (row.unlock) row.unlock->Click(*this, [this, i] { Unlock(i); });
  }
  tip_ = node->GetOrAdd<JackpotLockTip>();
}

void JackpotBar::FillFromLayout(std::set<int> fixed, int first) {
  const std::vector<BaseJpMultipleConfig> all = AbstractSlotLocalCfg::instance->JpMultipleConfig();
  const auto part = [this](const char* name, int number) { return node->FindDeep(name + std::to_string(number)); };
  std::vector<Row> rows;
  for (int i = first; Node* const score = part("textJp", i); ++i) {
    Node* const unlock = part("buttonUnLock", i);
    rows.push_back({.type = std::size_t(i) < all.size() ? all[std::size_t(i)].type : -1,
                    .score = score->Get<Text>(),
                    .unlock = unlock ? unlock->Get<Button>() : nullptr,
                    .lock = part("jpLockMask", i),
                    .opens = part("objectUnlock", i),
                    .closes = part("objectLock", i),
                    .opensEffect = part("unlockEffect", i),
                    .closesEffect = part("lockEffect", i),
                    .isFixed = fixed.contains(i)});
  }
  Fill(std::move(rows));
}

void JackpotBar::OnListenEvent() {
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) { Follow(event); });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) { Follow(event); });
  Listen<BoardShownEvent>([this](const BoardShownEvent& event) { Follow(event); });
}

// Uses the machine's current state. The state in the event may be outdated already.
void JackpotBar::Follow(const RspNotifyCommonSpinEvent& event) {
  const E_FEATURE_GAME now = GetSystem<ISlotGameSystem>()->LocalCurStatus();
  const bool isBonus = now == E_FEATURE_GAME::FeatureBonusGame;
  if (!isBonus && std::exchange(frozen_, false)) Restart(StateBet());
  if (frozen_) return;
  if (isBonus && freezes != ByCall) return freezes == AtStart || event.IsReEnter ? FreezeForBonus() : void();
  if (event.isChangeNext) Show(StateBet());
}

void JackpotBar::FreezeForBonus() {
  const auto bonus = GetModel<ISlotGameModel>()->BonusGame;
  if (bonus) Freeze(bonus->jpShow.empty() ? StateBet() : *bonus->bet, bonus->jpShow);
}

void JackpotBar::Follow(const BoardShownEvent& event) {
  if (GetSystem<ISlotGameSystem>()->LocalCurStatus() != E_FEATURE_GAME::FeatureBonusGame)
    return void(boardBefore_ = event.Board);
  if (freezes != WithBoard) return;
  if (event.Board == boardBefore_) return ClimbAgain();
  if (!frozen_) FreezeForBonus();
}

void JackpotBar::ClimbAgain() {
  using enum E_FEATURE_GAME;
  const E_FEATURE_GAME next = GetModel<ISlotGameModel>()->HasFreeGame ? FeatureFreeGame : FeatureMainGame;
  if (!std::exchange(frozen_, false)) return;
  const std::int64_t bet = GetSystem<ISlotGameSystem>()->FeatureSlotBetCfg(next).bet;
  Restart(bet), Show(bet);
}

void JackpotBar::Follow(const BetChangeEvent& event) {
  if (event.MaxBet < event.CurBet || GetModel<ISlotGameModel>()->UnLockJPList.empty()) return;
  if (!frozen_) Restart(StateBet()), Show(StateBet());
  Tell(event);
  if (onBet) onBet(event);
}

void JackpotBar::LockAt(std::int64_t bet) {
  const std::vector<std::int64_t>& opensFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  for (std::size_t i = 0; i < rows_.size() && !opensFrom.empty(); ++i) {
    locked_[i] = !rows_[i].isFixed && i < opensFrom.size() && bet < opensFrom[i];
    if (rows_[i].unlock) rows_[i].unlock->SetInteractable(locked_[i]);
    if (rows_[i].lock) rows_[i].lock->SetActive(locked_[i]);
  }
  for (const auto& [text, words] : promises_) {
    const bool hasLines = words.find('\n') != std::string::npos;
    text->SetText(!locked_.back() ? words : hasLines ? "HIGHER BETS\nUNLOCK GRAND" : "HIGHER BETS UNLOCK GRAND");
  }
}

// Tells the player which jackpots a new bet opens or locks. On entering the machine, only prepares these tips.
void JackpotBar::Tell(const BetChangeEvent& event) {
  if (event.IsInit) {
    const SlotSound& sound = SlotSound::Instance();
    JackpotLockTipData data{
        .LastBet = event.CurBet, .LockSound = sound.Own("jp_lock"), .UnlockSound = sound.Own("jp_unlock")};
    for (const Row& row : rows_) {
      data.ObjectUnlock.push_back(row.opens), data.ObjectLock.push_back(row.closes);
      data.UnlockEffect.push_back(row.opensEffect), data.LockEffect.push_back(row.closesEffect);
    }
    return tip_->InitLockTip(std::move(data));
  }
  std::vector<std::int64_t> opensFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  opensFrom.resize(std::min(opensFrom.size(), rows_.size()));
  for (std::size_t i = 0; i < opensFrom.size(); ++i)
    if (rows_[i].isFixed || !rows_[i].score->node->Active()) opensFrom[i] = 0;
  tip_->UpdateBet(event.CurBet, opensFrom);
}

void JackpotBar::Restart(std::int64_t bet) {
  bet_ = bet;
  LockAt(bet);
  GetSystem<IJackPotSystem>()->StartScoreAnimation(bet, scores_, std::vector(rows_.size(), true));
}

void JackpotBar::Show(std::int64_t bet) {
  if (bet != bet_) Restart(bet);
  std::vector<Ref<SlotJPScoreChange>> climbing;
  std::vector<bool> locked;
  for (std::size_t i = 0; i < rows_.size(); ++i)
    if (!rows_[i].isFixed) climbing.push_back(scores_[i]), locked.push_back(locked_[i]);
  GetSystem<IJackPotSystem>()->StartScoreAnimation(bet, climbing, locked);
}

std::size_t JackpotBar::RowOf(int jackpot) const {
  const auto& all = GetModel<ISlotGameModel>()->JpMultiple;
  const auto known = std::ranges::find(all, jackpot, &BaseJpMultipleConfig::serveId);
  if (known == all.end()) return rows_.size();
  return std::size_t(std::ranges::find(rows_, known->type, &Row::type) - rows_.begin());
}

void JackpotBar::Freeze(std::int64_t bet, const std::vector<msg::Sub<Slot2::TJpWin>>& shown) {
  frozen_ = true;
  Restart(bet);
  for (std::size_t row = 0; row < rows_.size(); ++row)
    if (!rows_[row].isFixed && !locked_[row]) scores_[row]->Hold();
  for (std::size_t i = 0; i < shown.size(); ++i) {
    const std::size_t row = RowOf(int(i));
    const bool climbs = row < rows_.size() && !rows_[row].isFixed && !locked_[row];
    if (climbs && IsCollected(int(i)))
      scores_[row]->SetDefaultValue();  // this jackpot was won, so it starts again from its lowest amount
    else if (climbs && shown[i]->jpWin > 0)
      scores_[row]->Hold(shown[i]->jpWin);
  }
}

// Returns what each jackpot pays in the bonus. A locked jackpot pays its lowest amount.
std::vector<std::int64_t> JackpotBar::InBonus() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto game = slot->BonusGame;
  std::vector<std::int64_t> worths;
  for (std::size_t i = 0; i < locked_.size(); ++i) {
    const bool isFixed = locked_[i] || i >= game->jpShow.size();
    worths.push_back(isFixed ? game->bet * slot->ServeIdToJpMul(int(i)) : *game->jpShow[i]->jpWin);
  }
  return worths;
}

Task<> JackpotBar::HighlightJackpot(int jackpot, float seconds) {
  const std::size_t row = RowOf(jackpot);
  if (row < rows_.size() && bringForward) bringForward(int(row));
  if (row < rows_.size()) PunchScale(*scores_[row]->node->Parent(), {0.2F, 0.2F, 0}, seconds, 4);
  co_await DelayManager::WaitTimeAsync(seconds);
}

void JackpotBar::Unlock(std::size_t jackpot) {
  const std::vector<std::int64_t>& opensFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  if (jackpot < opensFrom.size() && GetSystem<ISlotGameSystem>()->CheckCanUnLock()) RaiseBetTo(opensFrom[jackpot]);
}

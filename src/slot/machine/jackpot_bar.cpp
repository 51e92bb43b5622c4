#include "slot/machine/jackpot_bar.h"

#include "slot/config/local_cfg.h"
#include "slot/systems/turn.h"

void JackpotBar::Fill(std::vector<Ref<Text>> scores, std::vector<Ref<Button>> unlockButtons) {
  const std::vector<BaseJpMultipleConfig> rows = AbstractSlotLocalCfg::instance->JpMultipleConfig();
  locked_.assign(scores.size(), true);
  for (std::size_t i = 0; i < scores.size(); ++i) {
    scores_.push_back(scores[i]->node->GetOrAdd<SlotJPScoreChange>());
    if (i < rows.size()) scores_.back()->JPType = rows[i].type;
  }
  buttons_ = std::move(unlockButtons);
  for (std::size_t i = 0; i < buttons_.size(); ++i) buttons_[i]->Click(*this, [this, i] { Unlock(i); });
}

std::optional<JackpotBar::Changes> JackpotBar::Follow(const BetChangeEvent& event) {
  const std::vector<std::int64_t>& opensFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  if (event.MaxBet < event.CurBet || opensFrom.empty()) return {};
  Changes changes;
  for (std::size_t i = 0; i < locked_.size(); ++i) {
    const bool isLocked = i < opensFrom.size() && event.CurBet < opensFrom[i];
    if (isLocked != locked_[i]) (isLocked ? changes.locked : changes.unlocked) = true;
    locked_[i] = isLocked;
    buttons_[i]->SetInteractable(isLocked);
  }
  Start();
  return changes;
}

void JackpotBar::Start() {
  GetSystem<IJackPotSystem>()->StartScoreAnimation(GetSystem<IBetSystem>()->GetCurBet(), scores_, locked_);
}

void JackpotBar::Unlock(std::size_t jackpot) {
  const Ref<ISlotGameSystem> slot = GetSystem<ISlotGameSystem>();
  const Ref<IBetSystem> bets = GetSystem<IBetSystem>();
  const std::vector<std::int64_t>& opensFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  if (jackpot >= opensFrom.size() || !slot->CheckCanUnLock() || GetSystem<IFreeGameSystem>()->InFreeSpin() ||
      slot->BettingDisplayStatus != BettingDisplayStatus::Empty || GetModel<ISlotGameModel>()->IsAutoSpin())
    return;
  // A bet that this player cannot make would be refused.
  const std::int64_t wanted = opensFrom[jackpot];
  if (bets->GetCurBet() < wanted && wanted <= bets->GetMaxBet()) bets->SetCurBet(wanted, false);
}

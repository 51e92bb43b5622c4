#include "slot/machine/jackpot_bar.h"

#include "api/machines.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/machine_view.h"
#include "slot/systems/turn.h"
#include "slot/widgets/jackpot_lock_tip.h"
#include "ui/coins/coins.h"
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
}

void JackpotBar::FillFromScreen(std::set<int> fixed) {
  const auto part = [this](const char* name, int number) { return node->FindDeep(name + std::to_string(number)); };
  std::vector<Row> rows;
  for (int i = 0; Node* const score = part("textJp", i); ++i) {
    Node* const unlock = part("buttonUnLock", i);
    rows.push_back({.score = score->Get<Text>(),
                    .unlock = unlock ? unlock->Get<Button>() : nullptr,
                    .lock = part("jpLockMask", i),
                    .opens = part("objectUnlock", i),
                    .closes = part("objectLock", i),
                    .isFixed = fixed.contains(i)});
  }
  Fill(std::move(rows));
}

void JackpotBar::OnListenEvent() {
  Listen<BetChangeEvent>([this](const BetChangeEvent& event) { Follow(event); });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) { BeginToTell(); });
}

void JackpotBar::BeginToTell() {
  const auto* const machine = node->GetAbove<MachineView>();
  if (tip_ || !machine || std::ranges::none_of(rows_, [](const Row& row) { return row.opens != nullptr; })) return;
  JackpotLockTipData data{.LastBet = GetSystem<IBetSystem>()->GetCurBet(),
                          .LockSound = machine->SoundOf("jp_lock"),
                          .UnlockSound = machine->SoundOf("jp_unlock")};
  for (const Row& row : rows_) data.ObjectUnlock.push_back(row.opens), data.ObjectLock.push_back(row.closes);
  tip_ = node->Add<JackpotLockTip>();
  tip_->InitLockTip(std::move(data));
}

void JackpotBar::Follow(const BetChangeEvent& event) {
  const std::vector<std::int64_t>& opensFrom = GetModel<ISlotGameModel>()->UnLockJPList;
  if (event.MaxBet < event.CurBet || opensFrom.empty()) return;
  Changes changes;
  for (std::size_t i = 0; i < rows_.size(); ++i) {
    const bool isLocked = !rows_[i].isFixed && i < opensFrom.size() && event.CurBet < opensFrom[i];
    if (isLocked != locked_[i]) (isLocked ? changes.locked : changes.unlocked) = true;
    locked_[i] = isLocked;
    if (rows_[i].unlock) rows_[i].unlock->SetInteractable(isLocked);
    if (rows_[i].lock) rows_[i].lock->SetActive(isLocked);
  }
  if (!frozen_) Start();
  if (tip_) {
    std::vector<std::int64_t> told(opensFrom.begin(),
                                   opensFrom.begin() + std::ptrdiff_t(std::min(opensFrom.size(), rows_.size())));
    for (std::size_t i = 0; i < told.size(); ++i)
      if (rows_[i].isFixed) told[i] = 0;
    tip_->UpdateBet(event.CurBet, told);
  }
  if (onBet) onBet(event, changes);
}

void JackpotBar::Start() {
  std::vector<bool> stands;
  for (std::size_t i = 0; i < rows_.size(); ++i) stands.push_back(StandsStill(i));
  GetSystem<IJackPotSystem>()->StartScoreAnimation(GetSystem<IBetSystem>()->GetCurBet(), scores_, stands);
}

void JackpotBar::Freeze(std::int64_t bet, const std::vector<msg::Sub<Slot2::TJpWin>>& shown) {
  constexpr int kWhole = 12;
  frozen_ = true;
  GetSystem<IJackPotSystem>()->StartScoreAnimation(bet, scores_, std::vector(rows_.size(), true));
  const int indent = Coins::GetIndent(Coins::GetNumberOfDigits(GetSystem<IBetSystem>()->GetMaxBet()) + 4, 15);
  for (std::size_t i = 0; i < rows_.size(); ++i) {
    const auto& all = GetModel<ISlotGameModel>()->JpMultiple;
    const auto row = std::ranges::find(all, rows_[i].type, &BaseJpMultipleConfig::type);
    if (row == all.end() || rows_[i].isFixed || locked_[i] || std::size_t(row->serveId) >= shown.size()) continue;
    const std::int64_t amount = shown[std::size_t(row->serveId)]->jpWin;
    rows_[i].score->SetText(Coins::GetNumberIndent(amount, indent, kWhole, EGoldShowType::Default));
  }
}

void JackpotBar::Thaw() {
  frozen_ = false;
  Start();
}

Task<> JackpotBar::Announce(int jackpot) {
  constexpr float kSeen = 1.1F;
  const auto& all = GetModel<ISlotGameModel>()->JpMultiple;
  for (const Row& row : rows_) {
    const auto known = std::ranges::find(all, row.type, &BaseJpMultipleConfig::type);
    if (known != all.end() && known->serveId == jackpot)
      PunchScale(*row.score->node->Parent(), {0.2F, 0.2F, 0}, kSeen, 4);
  }
  co_await DelayManager::WaitTimeAsync(kSeen);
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

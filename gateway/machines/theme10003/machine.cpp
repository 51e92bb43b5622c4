#include "gateway/play/begin_features.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1003.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10003/heist.h"

using namespace Slot2;
using namespace Heist;

// Wilds stay during free games, and safes bring a bonus.
class HeistMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that a test can ask for (gateway/README.md says how):
  //   "bonus 25000 0 12 0"  contents of the safes, in order: 25000 coins, a guard (0), a jackpot (11 to 14) ...
  //   "wilds 3"             this number of further wilds lands in a free spin
  std::vector<std::string> OwnWishes() const override { return {"bonus", "wilds"}; }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override {
    EvaluateAsWild(std::any_cast<const Cells&>(result.own), result, plan);
  }
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    constexpr std::int32_t kMaxExtraSpins = 5;
    const std::int32_t spins = SlotMachine::FreeSpins(result, plan);
    return plan.wheel == freeWheel ? std::min(spins, kMaxExtraSpins) : spins;
  }
  std::vector<std::int64_t> Fill(const Plan& plan, Rng& rng) const;
};

// In free games, wilds stay where they land. Adds the new wilds to the earlier ones.
void HeistMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Cells wildCells;
  if (plan.wheel == freeWheel) {
    wildCells = CellsIn(OwnMessage<THeistFreeGame>(plan.last->freeGame).wildGrid);
    if (plan.Wishes("wilds")) LandWilds(*result.window, wildCells, std::size_t(plan.wish->Number(0, 1)), kWild, rng);
    Add(wildCells, CellsOf(*result.window, kWild));
  }
  result.own = std::move(wildCells);
}

static std::size_t SafesOn(const SlotMachine::Result& result) { return CellsOf(*result.window, kSafe).size(); }

// Refuses results with more than one feature.
bool HeistMachine::Fits(const Result& result, const Plan& plan) const {
  if (plan.wheel != wheel) return plan.Wishes("wilds") || plan.Wishes("bonus") || SlotMachine::Fits(result, plan);
  const bool hasBonus = SafesOn(result) >= kSafesNeeded;
  if (plan.Wishes("bonus")) return hasBonus && result.freeSpins == 0;
  return !(hasBonus && (plan.wish || result.freeSpins > 0)) &&
         (plan.Wishes("wilds") ? result.freeSpins == 0 : SlotMachine::Fits(result, plan));
}

std::vector<std::int64_t> HeistMachine::Fill(const Plan& plan, Rng& rng) const {
  if (plan.Wishes("bonus") && !plan.wish->numbers.empty()) return plan.wish->numbers;
  constexpr std::int64_t kTenths[] = {10, 10, 20, 20, 30, 50, 80, 120};  // what a safe can hold, in tenths of the bet
  constexpr std::uint64_t kGuard = 27, kJackpot = 97, kPercent = 100;
  std::vector<std::int64_t> list;
  bool hasJackpot = false;
  while (CountOpened(list) == int(list.size()) && list.size() < kItems) {
    const std::uint64_t luck = rng() % kPercent;
    if (luck < kGuard) {
      list.push_back(0);
    } else if (luck < kJackpot || hasJackpot) {
      list.push_back(plan.bet * kTenths[rng() % std::size(kTenths)] / 10);
    } else {
      // Higher jackpots are rarer, and locked ones never come.
      std::size_t tier = 0;
      while (tier + 1 < jackpots.size() && plan.bet >= jackpots[tier + 1].unlockBet &&
             rng() % std::uint64_t(jackpots[tier + 1].multiple / jackpots[tier].multiple + 1) == 0)
        ++tier;
      list.push_back(std::int64_t(11 + tier));
      hasJackpot = true;
    }
  }
  return list;
}

void HeistMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  if (answer.curFeature == FEATURE_FREE_GAME) {
    const THeistFreeGame own{.wildGrid = ListOf(std::any_cast<const Cells&>(result.own))};
    answer.freeGame->msgBytes = msg::Serialize(own);
    return;
  }
  if (SafesOn(result) < kSafesNeeded) return;
  const std::vector<std::int64_t> list = Fill(plan, rng);
  TBonusGame game = BonusGame(plan);
  game.bonusWin = CoinsIn(list);
  for (const std::int64_t entry : std::span(list).first(std::size_t(CountOpened(list)))) {
    const Find find = FindOf(entry);
    if (find.kind != Find::Jackpot || !game.jpWin.empty()) continue;
    plan.jackpots->WinIn(game, std::int32_t(find.value), plan.bet);
  }
  BeginBonus(answer, std::move(game), THeistBonusGame{.pickList = list});
}

namespace Theme10003 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<HeistMachine>(); }
}  // namespace Theme10003

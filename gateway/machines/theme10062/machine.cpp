#include "gateway/play/boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1062.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10062/zombie_lab.h"

using namespace Slot2;
using namespace ZombieLab;

namespace {

constexpr std::int32_t kSuperFree = 1012, kMaxMultiplier = 4;
using Multipliers = std::vector<std::int32_t>;  // a multiplier for each prize
constexpr double kTakenShares[kPrizes] = {3000, 2200, 1600, 1100, 800, 500, 300, 150, 60, 90, 40, 14, 6, 2, 1};
// Rare prizes have low weights in `kTakenShares`. This minimum lets their multipliers rise sometimes, too.
constexpr double kMinShare = 100;

// Above the reels is a list of prizes: nine amounts and six jackpots.
//   - Flasks win prizes from the list if zombies on the reels come alive.
//   - Power symbols raise the multiplier of a prize, until the prize is won.
//   - Every seventh win of free games brings super free games, in which living zombies on the first reel are wild.
class ZombieMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    TRererudEzaveThemeInfo own;
    own.multipliers = Multipliers(kPrizes, 1);
    AddMissing(own);
    first.themeInfo->msgBytes = msg::Serialize(own);
    first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TRererudEzaveMapInfo{.avgBet = defaultBet, .mapCredits = 0})};
    first.freeGame.ensure();
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = last.freeGame->avgBet ? kSuperFree : freeWheel;
    plan.lines = freeWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Rsp_Spin& answer) const override;
  bool BringsMore(const Rsp_Spin& spin) const override {  // true if zombies have come alive and won prizes
    return !OwnMessage<TRererudEzaveThemeInfo>(spin.themeInfo).aliveRewardBoards.empty();
  }
  void Returned(Rsp_Spin& last) const override {
    auto own = OwnMessage<TRererudEzaveThemeInfo>(last.themeInfo);
    AddMissing(own);
    last.themeInfo->msgBytes = msg::Serialize(own);
  }
  void Collected(Rsp_Spin& last, std::int32_t) const override {
    auto map = OwnMessage<TRererudEzaveMapInfo>(last.mapInfo);
    if (map.mapCredits >= kSteps) map.mapCredits = 0;
    last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  }

 private:
  // Results that tests can wish for:
  //   "alive 2"     two symbols of living zombies
  //   "claim 2 10"  the spin wins the second and the tenth prize
  //   "power 11 4"  the multiplier of the twelfth prize rises to 4
  //   "meter 6"     free games, with this number of steps towards super free games
  //   "super"       super free games
  std::vector<std::string> OwnWishes() const override { return {"alive", "claim", "power", "meter", "super"}; }
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    if (plan.wheel == wheel) return SlotMachine::FreeSpins(result, plan);
    return result.scatters < 2 ? 0 : result.scatters == 2 ? 3 : 8;
  }
  void AddMissing(TRererudEzaveThemeInfo& own) const;
  Multipliers TimesFor(const Plan& plan) const;
  std::vector<double> Raisable(const Multipliers& times, const Plan& plan) const;
  void Raise(TRererudEzaveThemeInfo& own, const Plan& plan, Rng& rng) const;
  int DrawPrize(const Plan& plan, Rng& rng) const;
  void Take(auto& game, TRererudEzaveThemeInfo& own, const Multipliers& times, const Plan& plan, const Result& result,
            Rng& rng) const;
  void BeginFree(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
};

// ---- The reels ----

// Calculates the wins. In super free games, living zombies stay on the first reel, and are wild.
void ZombieMachine::EvaluateWins(Result& result, const Plan& plan) const {
  std::vector<Cell> living;
  if (plan.wheel == kSuperFree) {
    for (const std::int32_t row : OwnMessage<TRererudEzaveFreeGame>(plan.last->freeGame).fixedAlivePositions)
      living.push_back({0, row});
    for (const Cell at : CellsOf(GridOf(*result.window), IsAlive))
      if (std::ranges::count(living, at) == 0) living.push_back(at);
    std::ranges::sort(living);
  }
  EvaluateAsWild(living, result, plan);
  result.own = living;
}

bool ZombieMachine::Fits(const Result& result, const Plan& plan) const {
  const Grid reels = GridOf(*result.window);
  const auto living = CellsOf(reels, IsAlive).size(), flasks = CellsOf(reels, IsFlask).size();
  const auto powers = CellsOf(reels, [](int symbol) { return symbol == kPower; }).size();
  if (powers > 1) return false;  // the game can show only one power symbol in a spin
  const auto canRaise = [&] {
    return std::ranges::any_of(Raisable(TimesFor(plan), plan), [](double share) { return share > 0; });
  };
  if (!plan.wish) return powers == 0 || canRaise();
  if (plan.Wishes("power")) return powers == 1 && living == 0;
  if (plan.Wishes("alive")) {
    const auto wished = std::size_t(plan.wish->Number(0, 1));
    if (plan.wheel == kSuperFree) return std::any_cast<const std::vector<Cell>&>(result.own).size() == wished;
    return living == wished && flasks > 0;
  }
  if (plan.Wishes("claim")) return living * flasks >= std::max<std::size_t>(plan.wish->numbers.size(), 1);
  if (plan.Wishes("meter") || plan.Wishes("super")) return result.freeSpins > 0;
  return powers == 0 && (living == 0 || plan.wheel == kSuperFree) && SlotMachine::Fits(result, plan);
}

// ---- Prizes ----

// Adds default multipliers for bets that have none yet.
void ZombieMachine::AddMissing(TRererudEzaveThemeInfo& own) const {
  auto& rows = own.currentSavedMultipliers;
  for (const std::int64_t bet : bets) {
    if (std::ranges::any_of(rows, [bet](const auto& row) { return row->bet == bet; })) continue;
    TRererudEzaveMultiInfo row{.bet = bet};
    row.currentSavedMultipliers = Multipliers(kPrizes, 1);
    rows.push_back(std::move(row));
  }
}

Multipliers ZombieMachine::TimesFor(const Plan& plan) const {
  for (const auto& row : OwnMessage<TRererudEzaveThemeInfo>(plan.last->themeInfo).currentSavedMultipliers)
    if (*row->bet == plan.bet) return row->currentSavedMultipliers;
  return Multipliers(kPrizes, 1);
}

// Returns how likely each prize is to get a higher multiplier; 0: not possible.
std::vector<double> ZombieMachine::Raisable(const Multipliers& times, const Plan& plan) const {
  std::vector<double> shares(std::begin(kTakenShares), std::end(kTakenShares));
  for (std::size_t prize = 0; prize < shares.size(); ++prize) {
    const bool isOpen = prize < kAmounts || plan.bet >= jackpots[prize - kAmounts].unlockBet;
    const bool canRise = isOpen && (plan.wish || times[prize] < kMaxMultiplier);
    shares[prize] = canRise ? std::max(shares[prize], kMinShare) : 0;
  }
  return shares;
}

void ZombieMachine::Raise(TRererudEzaveThemeInfo& own, const Plan& plan, Rng& rng) const {
  std::int32_t prize = rng.Draw(Raisable(own.multipliers, plan));
  std::int32_t before = own.multipliers[std::size_t(prize)], after = before + 1;
  if (plan.Wishes("power") && !plan.wish->numbers.empty()) {
    prize = std::clamp(std::int32_t(plan.wish->Number(0)), 0, kPrizes - 1);
    before = own.multipliers[std::size_t(prize)];
    after = std::int32_t(plan.wish->Number(1, 2));
  }
  own.multipliers[std::size_t(prize)] = after;
  own.powerUpDeltas.push_back(TPowerUpDelta{.index = prize, .after = after, .delta = after - before});
}

int ZombieMachine::DrawPrize(const Plan& plan, Rng& rng) const {
  const int prize = rng.Draw(kTakenShares);
  const int jackpot = prize - kAmounts;
  return jackpot >= 0 && plan.bet < jackpots[std::size_t(jackpot)].unlockBet ? kAmounts : prize;
}

// Draws the prizes of a spin. Each flask symbol wins one prize for each living zombie on the reels.
void ZombieMachine::Take(auto& game, TRererudEzaveThemeInfo& own, const Multipliers& times, const Plan& plan,
                         const Result& result, Rng& rng) const {
  const Grid reels = GridOf(*result.window);
  const std::vector<Cell> flasks = CellsOf(reels, IsFlask);
  std::size_t taken = 0;
  for (std::size_t i = CellsOf(reels, IsAlive).size(); i > 0 && !flasks.empty(); --i) {
    IntList board;
    for (std::size_t j = 0; j < flasks.size(); ++j, ++taken) {
      int prize = DrawPrize(plan, rng);
      if (plan.Wishes("claim")) prize = std::clamp(int(plan.wish->Number(taken, 1)), 1, kPrizes) - 1;
      board.elements.insert(board.elements.end(), {flasks[j].x, flasks[j].y, prize + 1});
      if (prize < kAmounts) {
        game.baseWin = game.baseWin + AmountOf(prize, plan.bet, times[std::size_t(prize)]);
      } else if (std::ranges::none_of(game.jpWin, [&](const auto& won) { return won->jpId == prize - kAmounts; })) {
        game.jpWin.push_back(plan.jackpots->Win(prize - kAmounts, plan.bet));
      }
    }
    own.aliveRewardBoards.push_back(std::move(board));
  }
}

void ZombieMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  auto own = OwnMessage<TRererudEzaveThemeInfo>(plan.last->themeInfo);
  own.aliveRewardBoards.clear(), own.powerUpDeltas.clear();
  if (answer.curFeature == FEATURE_FREE_GAME) {
    auto free = OwnMessage<TRererudEzaveFreeGame>(answer.freeGame);
    if (plan.wheel == kSuperFree) {
      free.fixedAlivePositions.clear();
      for (const Cell at : std::any_cast<const std::vector<Cell>&>(result.own))
        free.fixedAlivePositions.push_back(at.y);
    } else {
      Take(*answer.freeGame, own, free.fgCurrentMultipliers, plan, result, rng);
    }
    answer.freeGame->msgBytes = msg::Serialize(free);
  } else {
    own.multipliers = TimesFor(plan);
    if (!CellsOf(GridOf(*result.window), [](int symbol) { return symbol == kPower; }).empty()) Raise(own, plan, rng);
    Take(*answer.themeInfo, own, own.multipliers, plan, result, rng);
    Multipliers saved = own.multipliers;
    for (const auto& board : own.aliveRewardBoards)
      for (std::size_t i = 2; i < board->elements.size(); i += 3) saved[std::size_t(board->elements[i] - 1)] = 1;
    std::erase_if(own.currentSavedMultipliers, [&](const auto& row) { return row->bet == plan.bet; });
    TRererudEzaveMultiInfo row{.bet = plan.bet};
    row.currentSavedMultipliers = std::move(saved);
    own.currentSavedMultipliers.push_back(std::move(row));
    AddMissing(own);
    if (result.freeSpins > 0) BeginFree(answer, plan, rng);
  }
  answer.themeInfo->msgBytes = msg::Serialize(own);
}

// Returns the spin's win. The reply lists jackpots without their multipliers, so these are applied here.
std::int64_t ZombieMachine::Won(const Rsp_Spin& answer) const {
  const auto own = OwnMessage<TRererudEzaveThemeInfo>(answer.themeInfo);
  const bool isFree = answer.curFeature == FEATURE_FREE_GAME;
  const Multipliers times =
      isFree ? OwnMessage<TRererudEzaveFreeGame>(answer.freeGame).fgCurrentMultipliers : own.multipliers;
  std::int64_t won = SlotMachine::Won(answer);
  for (const auto& board : own.aliveRewardBoards)
    for (std::size_t i = 2; i < board->elements.size(); i += 3)
      for (const auto& jackpot : isFree ? answer.freeGame->jpWin : answer.themeInfo->jpWin)
        if (const std::int32_t prize = board->elements[i] - 1; jackpot->jpId == prize - kAmounts)
          won += jackpot->jpWin * times[std::size_t(prize)];
  return won;
}

// ---- Free games ----

void ZombieMachine::BeginFree(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  constexpr std::int32_t kTimes[] = {1, 1, 1, 2, 2, 3, 5};
  constexpr std::int64_t kUnit = 1000;
  TRererudEzaveFreeGame own;
  for (int i = 0; i < kPrizes; ++i) {
    const bool isOpen = i < kAmounts || plan.bet >= jackpots.at(std::size_t(i - kAmounts)).unlockBet;
    own.fgCurrentMultipliers.push_back(i < kAmounts ? kTimes[rng() % std::size(kTimes)]
                                                    : 1 + (isOpen && rng() % 4 == 0));
  }
  auto map = OwnMessage<TRererudEzaveMapInfo>(plan.last->mapInfo);
  if (plan.bet >= levels.front()) {
    map.avgBet = MeanBet(map.avgBet, map.mapCredits, plan.bet) / kUnit * kUnit;
    map.mapCredits = map.mapCredits + 1;
    if (plan.Wishes("meter")) map.mapCredits = std::clamp(std::int32_t(plan.wish->Number(0, 1)), 1, kSteps);
    if (plan.Wishes("super")) map.mapCredits = kSteps;
    answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  }
  if (map.mapCredits == kSteps) {
    answer.freeGame->avgBet = true;
    answer.freeGame->bet = map.avgBet;
    own.fixedAlivePositions = {std::int32_t(rng() % 3)};
  }
  answer.freeGame->msgBytes = msg::Serialize(own);
}

}  // namespace

namespace Theme10062 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<ZombieMachine>(); }
}  // namespace Theme10062

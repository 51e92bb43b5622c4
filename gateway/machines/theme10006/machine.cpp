#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_coins.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hold_spins.h"
#include "rules/theme10006/dragon_spins.h"

using namespace Slot2;
using DragonSpins::IsCoin;

namespace {

constexpr std::size_t kCoinsForRespins = 6;
// kDragons: number of awake dragons that start a match, in which the player opens tiles for a jackpot.
constexpr std::int32_t kDragons = 6, kCoinsPerDragon = 30;
constexpr std::int64_t kAveragedCoins = 40;  // number of coins over which the average bet is calculated
constexpr std::int32_t kCoinsForSuperMatch = 450, kRespinsForSuper = 5;
// kFirstTier: the lowest jackpot's number in messages. kGrand: index of the highest jackpot.
constexpr std::int32_t kFirstTier = 11, kGrand = 3;

Coins KeptIn(const Rsp_Spin& answer) { return CoinsIn(OwnMessage<TDragonFireFreeGame>(answer.freeGame).bonusGrid); }

std::int32_t DrawCoin(Rng& rng) {
  constexpr std::int32_t kTenths[] = {1, 1, 2, 2, 3, 3, 5, 5, 5, 8, 10, 10, 20, 30};
  return DragonSpins::kNothing + kTenths[rng() % std::size(kTenths)];
}

// The player's progress, saved in the map's message:
//   `bgTime`: how often respins were won since the last super respins
//   `totalBet`: the average of the player's bets, which is the bet of the jackpot bonus
TDragonFireBonusGame Memory(const Rsp_Spin& answer) { return OwnMessage<TDragonFireBonusGame>(answer.mapInfo); }
void Remember(Rsp_Spin& answer, const TDragonFireBonusGame& memory) {
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(memory)};
}
void TellRespins(Rsp_Spin& answer) {
  answer.bonusGame =
      TBonusGame{.msgBytes = msg::Serialize(TDragonFireBonusGame{.bgTime = std::int32_t(Memory(answer).bgTime)})};
}

// Features:
//   - Six coins in a spin begin respins.
//   - Fewer coins wake dragons. Six awake dragons begin a match, in which the player opens tiles for a jackpot.
//   - In free games, coins stay until there are six.
class DragonMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), TellRespins(first); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& answer, std::int32_t feature) const override;

 private:
  // Results that a test can ask for (gateway/README.md says how). A match is a bonus that wins a jackpot. It begins
  // when six dragons are awake.
  //   "coins 4"         this number of coins lands
  //   "respin 2"        respins that reach this level
  //   "super respin 2"  super respins that reach this level
  //   "match 0"         a match that wins this jackpot
  //   "super match 4"   a super match that wins this jackpot; 4: the highest one, paid twice
  //   "dragons 5"       this number of dragons is awake
  std::vector<std::string> OwnWishes() const override {
    return {"coins", "respin", "super respin", "match", "super match", "dragons"};
  }
  static bool WishesRespin(const Plan& plan) { return plan.Wishes("respin") || plan.Wishes("super respin"); }
  static bool WishesMatch(const Plan& plan) { return plan.Wishes("match") || plan.Wishes("super match"); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  bool WakeDragons(Rsp_Spin& answer, const Plan& plan, std::size_t coins, bool mayWakeLast) const;
  void BeginRespins(Rsp_Spin& answer, const Plan& plan, const Coins& coins, Rng& rng) const;
  void BeginMatch(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
  std::int32_t DrawTier(const Plan& plan, std::int64_t bet, bool isSuper, Rng& rng) const;
};

// ---- The reels ----

// Adds coins to the reels, as the reel strips have none.
void DragonMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  const bool isFree = plan.wheel == freeWheel;
  const std::uint64_t oneIn = isFree ? 22 : 8;
  const Coins kept = isFree ? KeptIn(*plan.last) : Coins();
  std::optional<std::size_t> wanted;
  if (plan.Wishes("coins")) wanted = std::size_t(std::max<std::int64_t>(plan.wish->Number(), 0));
  if (WishesRespin(plan)) wanted = kCoinsForRespins - std::min(kCoinsForRespins, kept.size());
  result.own = kept.size() + LandCoins(*result.window, scatters, kept, oneIn, wanted, DrawCoin, rng);
}

bool DragonMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish || plan.Wishes("coins")) return SlotMachine::Fits(result, {.leastScatters = plan.leastScatters});
  if ((std::any_cast<std::size_t>(result.own) >= kCoinsForRespins) != WishesRespin(plan)) return false;
  if (WishesRespin(plan) || WishesMatch(plan) || plan.Wishes("dragons")) return result.freeSpins == 0;
  return SlotMachine::Fits(result, plan);
}

// ---- What follows ----

void DragonMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const bool isFree = answer.curFeature == FEATURE_FREE_GAME;
  Coins coins = CoinsOn(*result.window, IsCoin);
  answer.freeGame.ensure();
  if (isFree) {
    TDragonFireFreeGame own{.curBonusGrid = ListOf(coins)};
    coins.merge(KeptIn(answer));
    own.bonusGrid = ListOf(coins);
    answer.freeGame->msgBytes = msg::Serialize(own);
  } else {
    answer.themeInfo->msgBytes = plan.last->themeInfo->msgBytes;
  }
  TellRespins(answer);
  const bool haveRespinsBegun = coins.size() >= kCoinsForRespins;
  const bool isMatch = !isFree && WakeDragons(answer, plan, coins.size(), !haveRespinsBegun);
  if (haveRespinsBegun)
    BeginRespins(answer, plan, coins, rng);
  else if (isMatch)
    BeginMatch(answer, plan, rng);
}

void DragonMachine::Collected(Rsp_Spin& answer, std::int32_t feature) const {
  if (feature != FEATURE_BONUS_GAME) return answer.freeGame.ensure(), void();
  TDragonFireBonusGame memory = Memory(answer);
  auto dragons = OwnMessage<TDragonFireThemeInfo>(answer.themeInfo);
  if (memory.bgTime >= kRespinsForSuper) memory.bgTime = 0;
  if (dragons.waterLv >= kDragons) {
    dragons.waterLv = 0;
    if (dragons.colBonusNum >= kCoinsForSuperMatch) dragons.colBonusNum = 0;
  }
  Remember(answer, memory);
  answer.themeInfo->msgBytes = msg::Serialize(dragons);
  if (answer.freeGame) answer.freeGame->msgBytes = msg::Serialize(TDragonFireFreeGame{});
  TellRespins(answer);
}

// ---- Respins ----

std::vector<Grid> DrawBoards(Grid first, bool isSuper, Rng& rng) {
  using DragonSpins::State;
  constexpr std::uint64_t kCoinOneIn = 24, kDragonOneIn = 12;
  std::vector<Grid> boards = {std::move(first)};
  const auto now = [&] { return DragonSpins::StateAt(boards, int(boards.size()) - 1, isSuper); };
  for (State state = now(); state.next != State::Ends; state = now()) {
    if (state.next == State::Merges) {
      boards.push_back(DragonSpins::Merged(boards.back()));
      continue;
    }
    Grid next = boards.back();
    const std::vector<int*> open = OpenCells(next, rng);
    const bool mayWake = state.level < DragonSpins::kLastLevel && rng() % kDragonOneIn == 0;
    if (state.next == State::GetsDragon || mayWake) *open.front() = DragonSpins::kDragon;
    for (int* const cell : open)
      if (state.next == State::Spins && *cell == 0 && rng() % kCoinOneIn == 0) *cell = DrawCoin(rng);
    boards.push_back(std::move(next));
  }
  return boards;
}

void DragonMachine::BeginRespins(Rsp_Spin& answer, const Plan& plan, const Coins& coins, Rng& rng) const {
  // Each win of respins lights a lamp, and five lamps bring super respins. kLampsLevel: index in `levels` of the lowest
  // bet that counts.
  constexpr std::size_t kLampsLevel = 2;
  TDragonFireBonusGame memory = Memory(answer);
  if (plan.bet >= levels.at(kLampsLevel)) memory.bgTime = memory.bgTime + 1;
  if (plan.Wishes("super respin")) memory.bgTime = kRespinsForSuper;
  Remember(answer, memory);
  const bool isSuper = memory.bgTime >= kRespinsForSuper;
  Grid first(5, std::vector<int>(3));
  for (const auto& [at, symbol] : coins) first[std::size_t(at.x)][std::size_t(at.y)] = symbol;
  const auto reached = [&](const std::vector<Grid>& boards) {
    return DragonSpins::StateAt(boards, int(boards.size()) - 1, isSuper).level;
  };
  std::vector<Grid> boards = DrawBoards(first, isSuper, rng);
  const bool isWished = WishesRespin(plan) && !plan.wish->numbers.empty();
  const std::int64_t wished =
      isWished ? std::clamp<std::int64_t>(plan.wish->Number(), isSuper, DragonSpins::kLastLevel) : 0;
  while (isWished && reached(boards) != wished) boards = DrawBoards(first, isSuper, rng);
  TDragonFireBonusGame own{.bgTime = std::int32_t(memory.bgTime), .isSRespin = isSuper};
  own.themeRespin = BoardsOf(boards);
  BeginBonus(answer, {.bonusWin = plan.bet * DragonSpins::Tenths(boards.back()) / 10, .bet = plan.bet}, own);
}

// ---- Dragons and the match ----

// Wakes a dragon for every 30 coins. Returns true if all dragons are awake. `mayWakeLast`: false if the spin has won
// respins, because the match can't begin together with them. Then the next coin wakes the last dragon.
bool DragonMachine::WakeDragons(Rsp_Spin& answer, const Plan& plan, std::size_t coins, bool mayWakeLast) const {
  auto dragons = OwnMessage<TDragonFireThemeInfo>(answer.themeInfo);
  TDragonFireBonusGame memory = Memory(answer);
  if (memory.totalBet == 0) memory.totalBet = plan.bet;
  for (std::size_t i = 0; i < coins; ++i) {
    const bool isLast = dragons.waterLv == kDragons - 1 && (dragons.colBonusNum + 1) % kCoinsPerDragon == 0;
    if (isLast && !mayWakeLast) break;
    memory.totalBet = memory.totalBet + (plan.bet - memory.totalBet) / kAveragedCoins;
    dragons.colBonusNum = dragons.colBonusNum + 1;
    if (dragons.colBonusNum % kCoinsPerDragon == 0) dragons.waterLv = std::min(dragons.waterLv + 1, kDragons);
  }
  if (plan.Wishes("dragons"))
    dragons.waterLv = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kDragons - 1));
  if (WishesMatch(plan)) dragons.waterLv = kDragons;
  if (plan.Wishes("super match")) dragons.colBonusNum = std::max(*dragons.colBonusNum, kCoinsForSuperMatch);
  Remember(answer, memory);
  answer.themeInfo->msgBytes = msg::Serialize(dragons);
  return dragons.waterLv >= kDragons;
}

// Draws the jackpot that the player wins by opening tiles: 0 (MINI) to kGrand. kGrand + 1 means GRAND, paid twice.
std::int32_t DragonMachine::DrawTier(const Plan& plan, std::int64_t bet, bool isSuper, Rng& rng) const {
  constexpr double kWeights[] = {8500, 1330, 160, 10}, kSuperWeights[] = {9000, 985, 12, 3};
  if (WishesMatch(plan))
    return std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), isSuper, isSuper ? kGrand + 1 : kGrand));
  const std::int32_t tier = rng.Draw(isSuper ? kSuperWeights : kWeights) + isSuper;
  return bet < jackpots[std::size_t(std::min(tier, kGrand))].unlockBet ? std::int32_t(isSuper) : tier;
}

void DragonMachine::BeginMatch(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  constexpr std::int32_t kTiers = 4, kNeededAlike = 3;
  const bool isSuper = OwnMessage<TDragonFireThemeInfo>(answer.themeInfo).colBonusNum >= kCoinsForSuperMatch;
  // Finds the highest bet up to the average bet. The calculated average may be too low, by up to kAveragedCoins.
  const auto next = std::ranges::upper_bound(bets, Memory(answer).totalBet + kAveragedCoins);
  const std::int64_t bet = next == bets.begin() ? bets.front() : *std::prev(next);
  const std::int32_t won = DrawTier(plan, bet, isSuper, rng);
  std::vector<std::int32_t> picks(kNeededAlike - 1, won);
  for (std::int32_t tier = isSuper; tier < kTiers + isSuper; ++tier)
    if (tier != won) picks.insert(picks.end(), rng() % kNeededAlike, tier);
  std::ranges::shuffle(picks, rng);
  picks.push_back(won);
  for (std::int32_t& tier : picks) tier += kFirstTier;

  TDragonFireBonusGame own{
      .bgTime = std::int32_t(Memory(answer).bgTime), .isNormalMerge = !isSuper, .isSuperMerge = isSuper};
  own.pickList = std::move(picks);
  TBonusGame game = BonusGame(plan, bet);
  game.avgBet = bet != plan.bet;
  TJpWin jackpot = plan.jackpots->Win(std::min(won, kGrand), bet);
  if (won > kGrand) jackpot.jpWin = jackpot.jpWin * 2, jackpot.jpMulti = 2;
  game.bonusWin = jackpot.jpWin;
  game.jpWin.push_back(std::move(jackpot));
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10006 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<DragonMachine>(); }
}  // namespace Theme10006

#include "gateway/play/begin_features.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1010.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10010/buckets.h"

using namespace Slot2;
using namespace Buckets;

namespace {

constexpr std::int32_t kSpins = 8;
using Progress = std::vector<std::int32_t>;  // number of coins in each of the three buckets

struct Landed {
  std::array<int, kColours> coins{};
  int buffaloes = 0;
  Bags bags;
};

// Coins of three colours fill three buckets. A bucket that opens wins free games with an extra:
//   red: gold buffaloes, which turn other symbols into buffaloes
//   green: bags with prizes
//   purple: more rows
class BucketMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    const auto own = OwnMessage<TBuffaloFreeGame>(last.freeGame);
    plan.wheel = StripsFor(Has(own, Red), Has(own, Green), own.goldBuffalo);
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Rsp_Spin& answer) const override;

 private:
  // Results that a test can ask for (gateway/README.md says how). Coins fill three buckets, which win free games.
  // Buffaloes and bags are symbols.
  //   "buckets 1 0 1"  free games with the red and the purple bucket
  //   "coins 2 0 1"    number of coins that land, of each colour
  //   "buffaloes 2"    in free games: this number of gold buffaloes lands
  //   "bags 1 1"       in free games: number of green bags and of gold bags that land
  //   "bag jackpot 1"  the free games end, and the last bag wins this jackpot
  std::vector<std::string> OwnWishes() const override {
    return {"buckets", "coins", "buffaloes", "bags", "bag jackpot"};
  }
  static bool Has(const TBuffaloFreeGame& own, Colour colour) { return std::ranges::count(own.type, colour + 1) != 0; }
  static TBuffaloFreeGame FreeOf(const Plan& plan) {
    return plan.last ? OwnMessage<TBuffaloFreeGame>(plan.last->freeGame) : TBuffaloFreeGame{};
  }
  bool IsFree(const Plan& plan) const { return plan.wheel != wheel; }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override {
    std::int32_t times = 1;
    for (const Cell at : cells) {
      const std::int32_t symbol = result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
      if (IsWild(symbol)) times = std::max(times, symbol - kWild + 1);
    }
    return times;
  }
  Landed LandedOn(const Result& result, const Plan& plan) const;

  static Progress ProgressAt(const TBuffaloThemeInfo& own, std::int64_t bet);
  std::vector<std::int32_t> FillBuckets(Progress& progress, const Plan& plan, const Result& result, Rng& rng) const;
  static void BeginFree(Rsp_Spin& answer, const Plan& plan, const Result& result, std::vector<std::int32_t> open);
  void FillBags(Rsp_Spin& answer, TBuffaloFreeGame& own, const Plan& plan, Rng& rng) const;
};

// ---- The reels ----

// Turns symbols into buffaloes. The more gold buffaloes were collected, the more kinds of symbols turn.
void BucketMachine::ModifyReels(Result& result, const Plan& plan, Rng&) const {
  if (!IsFree(plan)) return;
  const int buffaloes = FreeOf(plan).goldBuffalo;
  for (const auto& rows : {result.window, result.above, result.below})
    for (const auto& reel : rows->reels)
      for (std::int32_t& symbol : reel->symbols) symbol = Become(symbol, buffaloes);
}

// Calculates the wins. In free games, gold buffaloes and bags count as plain buffaloes.
void BucketMachine::EvaluateWins(Result& result, const Plan& plan) const {
  if (!IsFree(plan)) return SlotMachine::EvaluateWins(result, plan);
  const auto landed = result.window;
  const bool hasMoreRows = Has(FreeOf(plan), Purple);
  result.window = msg::Clone(*landed);
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y) {
      std::int32_t& symbol = result.window->reels[std::size_t(x)]->symbols[std::size_t(y)];
      if (!Sees({x, y}, hasMoreRows))
        symbol = 0;
      else if (symbol == kGoldBuffalo || IsBag(symbol))
        symbol = kBuffalo;
    }
  SlotMachine::EvaluateWins(result, plan);
  result.window = landed;
}

Landed BucketMachine::LandedOn(const Result& result, const Plan& plan) const {
  Landed landed;
  const bool hasMoreRows = Has(FreeOf(plan), Purple);
  for (int x = 0; x < kReels; ++x) {
    const auto& symbols = result.window->reels[std::size_t(x)]->symbols;
    for (int y = 0; y < int(symbols.size()); ++y) {
      const std::int32_t symbol = symbols[std::size_t(y)];
      if (IsFree(plan) && !Sees({x, y}, hasMoreRows)) continue;
      if (IsCoin(symbol)) ++landed.coins[std::size_t(std::max(ColourOf(symbol), 0))];
      landed.buffaloes += symbol == kGoldBuffalo;
      landed.bags.green += symbol == kBag;
      landed.bags.gold += symbol == kGoldBag;
    }
  }
  return landed;
}

std::int32_t BucketMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kMore[] = {0, 0, 0, 5, 8, 12};
  if (!IsFree(plan)) return 0;
  return kMore[std::min(LandedOn(result, plan).coins[0], int(std::size(kMore)) - 1)];
}

bool BucketMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish) return true;
  const Landed landed = LandedOn(result, plan);
  const int coins = std::accumulate(landed.coins.begin(), landed.coins.end(), 0);
  const auto number = [&](std::size_t place) { return int(plan.wish->Number(place)); };
  if (plan.Wishes("coins")) return landed.coins == std::array{number(0), number(1), number(2)};
  if (plan.Wishes("buckets")) return coins > 0;
  if (plan.Wishes("buffaloes")) return landed.buffaloes == number(0);
  if (plan.Wishes("bags")) return landed.bags == Bags{number(0), number(1)};
  if (plan.Wishes("bag jackpot")) return landed.bags.Count() > 0 && result.freeSpins == 0;
  if (plan.Wishes("free game")) return IsFree(plan) ? result.freeSpins > 0 : coins > 0;
  return (IsFree(plan) || coins == 0) && SlotMachine::Fits(result, plan);
}

// ---- The buckets ----

Progress BucketMachine::ProgressAt(const TBuffaloThemeInfo& own, std::int64_t bet) {
  Progress progress(kColours);
  for (const auto& row : own.collectStatus)
    if (row->bet == bet)
      std::ranges::copy_n(row->status.begin(), std::min<std::ptrdiff_t>(kColours, std::ssize(row->status)),
                          progress.begin());
  return progress;
}

// Adds the spin's coins to the buckets. Returns the buckets that open; 1: red, 2: green, 3: purple.
std::vector<std::int32_t> BucketMachine::FillBuckets(Progress& progress, const Plan& plan, const Result& result,
                                                     Rng& rng) const {
  constexpr std::uint64_t kOneIn = 260, kMinInterval = 120;
  const Landed landed = LandedOn(result, plan);
  std::vector<std::int32_t> open;
  for (int colour = 0; colour < kColours; ++colour) {
    const auto i = std::size_t(colour);
    const auto luck = std::uint64_t(6 + progress[i]);
    bool opens = false;
    for (int coin = 0; coin < landed.coins[i]; ++coin) opens = opens || rng() % (kOneIn * 6 / luck) == 0;
    if (!open.empty()) opens = opens || rng() % kMinInterval < luck;
    if (plan.wish) opens = plan.Wishes("buckets") && plan.wish->Number(i) != 0;
    if (plan.Wishes("free game")) opens = open.empty() && landed.coins[i] > 0;
    progress[i] = std::min(progress[i] + landed.coins[i], kFull - 1);
    if (opens) open.push_back(colour + 1);
  }
  // Empties the buckets that open. The game still shows them full until the free games are over.
  for (const std::int32_t type : open) progress[std::size_t(type - 1)] = 0;
  return open;
}

void BucketMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  if (answer.curFeature != FEATURE_FREE_GAME) {
    auto own = OwnMessage<TBuffaloThemeInfo>(plan.last->themeInfo);
    Progress progress = ProgressAt(own, plan.bet);
    const std::vector<std::int32_t> open = FillBuckets(progress, plan, result, rng);
    std::erase_if(own.collectStatus, [&](const auto& row) { return row->bet == plan.bet; });
    TBuffaloCollectStatus row{.bet = plan.bet};
    row.status = std::move(progress);
    own.collectStatus.push_back(std::move(row));
    answer.themeInfo->msgBytes = msg::Serialize(own);
    if (!open.empty()) BeginFree(answer, plan, result, open);
    return;
  }
  auto own = OwnMessage<TBuffaloFreeGame>(answer.freeGame);
  const Landed landed = LandedOn(result, plan);
  if (Has(own, Red)) own.goldBuffalo = own.goldBuffalo + landed.buffaloes;
  if (Has(own, Green)) {
    own.buskCount = own.buskCount + landed.bags.green;
    own.goldBuskCount = own.goldBuskCount + landed.bags.gold;
  }
  if (plan.Wishes("bag jackpot")) {
    answer.freeGame->totalFreeSpins = answer.freeGame->totalFreeSpins - answer.freeGame->freeSpins;
    answer.freeGame->freeSpins = 0;
  }
  if (answer.freeGame->freeSpins == 0 && own.buskCount + own.goldBuskCount > 0) FillBags(answer, own, plan, rng);
  answer.freeGame->msgBytes = msg::Serialize(own);
}

// ---- Free games ----

// Begins free games on the current reels, with two more rows above.
void BucketMachine::BeginFree(Rsp_Spin& answer, const Plan& plan, const Result& result,
                              std::vector<std::int32_t> open) {
  constexpr std::int32_t kFiller = 11;
  TFreeGame game = FreeGames(kSpins, plan.bet, *answer.themeInfo);
  auto wheel = msg::Clone(*result.window);
  for (const auto& reel : wheel->reels) reel->symbols.insert(reel->symbols.begin(), kRows - kFewRows, kFiller);
  game.wheel = wheel;
  TBuffaloFreeGame own;
  own.type = std::move(open);
  BeginFreeGames(answer, std::move(game), own);
}

// Draws the prizes in the collected bags, as multiples of the bet. A jackpot is always in the last bag.
void BucketMachine::FillBags(Rsp_Spin& answer, TBuffaloFreeGame& own, const Plan& plan, Rng& rng) const {
  constexpr std::int32_t kTimes[] = {1, 1, 1, 1, 2, 2, 2, 3, 3, 5, 8};
  constexpr std::uint64_t kOneIn[] = {12, 50, 250};
  TBonusGame game{.bonusWin = 0, .bet = plan.bet};  // `bonusWin` is 0, because the free games pay this win
  int jackpot = -1;
  for (int i = 0; i < int(std::size(kOneIn)); ++i)
    if (plan.bet >= jackpots[std::size_t(i)].unlockBet && rng() % kOneIn[i] == 0) jackpot = i;
  if (plan.wish) jackpot = plan.Wishes("bag jackpot") ? std::clamp(int(plan.wish->Number()), 0, 2) : -1;
  std::int64_t won = 0;
  if (jackpot >= 0) {
    game.jpWin.push_back(plan.jackpots->Win(jackpot, plan.bet));
    won = game.jpWin.front()->jpWin;
  }
  own.buskResult.clear();
  for (int bag = own.buskCount + own.goldBuskCount; bag > (jackpot >= 0 ? 1 : 0); --bag) {
    own.buskResult.push_back(kTimes[rng() % std::size(kTimes)]);
    won += plan.bet * own.buskResult.back();
  }
  own.buskWin = won;
  BeginBonus(answer, std::move(game));
}

std::int64_t BucketMachine::Won(const Rsp_Spin& answer) const {
  const bool isFree = answer.curFeature == FEATURE_FREE_GAME;
  return SlotMachine::Won(answer) + (isFree ? *OwnMessage<TBuffaloFreeGame>(answer.freeGame).buskWin : 0);
}

}  // namespace

namespace Theme10010 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<BucketMachine>(); }
}  // namespace Theme10010

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1025.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hitting_coins.h"
#include "rules/theme10025/full_columns.h"

using namespace Slot2;

namespace {

using FullColumns::Courses, FullColumns::kColumns, FullColumns::kFirstJackpot, FullColumns::kRows, FullColumns::Stays;

constexpr std::int32_t kFirstWild = 1001, kLastWild = 1003, kScatter = 2001, kMoreSpins = 2011;
constexpr int kMiddle = 2, kCoinsForRespin = 6, kMaxMultiplier = 5;
enum WheelPrize { Mini = 21, Minor, Major, Grand, FreeGames = 31, Respin, SuperRespin };
constexpr std::int32_t kMultiplied[] = {Mini, Minor, FreeGames};  // prizes that the wheel's multiplier applies to

struct Found {
  int wheel = 0;  // prize on which the wheel stops; 0: the wheel doesn't turn
  int coins = 0;
  bool hasWild = false;  // true if a tall wild is on the middle reel, at least in part
};

// Features:
//   - The middle reel can have a wild as tall as the reel. This wild makes coins pay, and multiplies them.
//   - Without coins, the tall wild raises the multiplier of the wheel.
//   - Three mooncakes, the scatter symbols, turn the wheel.
//   - Six coins win a respin, in which full columns pay.
class LanternMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that tests can wish for:
  //   "wild 0"      a tall wild, whose lowest part is in row 0
  //   "wild 0 4 3"  a tall wild, four coins, and a multiplier of 3
  //   "wheel 31 3"  the wheel wins prize 31, with a multiplier of 3
  //   "respin 2"    a respin in which two coins land
  //   "columns 3"   a respin in which three columns get full at once
  //   "super 5"     a respin on two boards, in which five columns get full at once
  std::vector<std::string> OwnWishes() const override { return {"wild", "wheel", "respin", "columns", "super"}; }
  static bool WishesRespin(const Plan& plan) { return plan.Wishes("respin") || plan.Wishes("columns"); }
  int WishedPrize(const Plan& plan) const;

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void PutWild(Result& result, int lowest) const;
  void PutCoins(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  bool IsOpen(int prize, std::int64_t bet) const {  // returns true if the bet is high enough for this prize
    return prize > Grand || bet >= jackpots[std::size_t(prize - kFirstJackpot)].unlockBet;
  }
  int DrawCoin(std::int64_t bet, Rng& rng) const;
  template <class Game>
  std::int64_t PayCoins(Game& game, const Plan& plan, std::int32_t times) const;
  void CompleteBase(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const;
  void CompleteFree(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const;
  void BeginRespin(Rsp_Spin& answer, const Plan& plan, std::vector<Grid> first, bool isWonByCoins, Rng& rng) const;
  void LandAsWished(Grid& board, const Plan& plan, Rng& rng) const;
  std::vector<Grid> Course(Grid first, const Plan& plan, Rng& rng) const;
};

Found& FoundIn(SlotMachine::Result& result) { return std::any_cast<Found&>(result.own); }
const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }

// ---- The reels ----

int LanternMachine::WishedPrize(const Plan& plan) const {
  if (plan.wheel != wheel) return 0;
  if (plan.Wishes("wheel")) return int(plan.wish->Number());
  if (plan.Wishes("jackpot")) return kFirstJackpot + int(plan.wish->Number());
  return plan.Wishes("free game") ? FreeGames : plan.Wishes("super") ? SuperRespin : 0;
}

// Draws a coin. A jackpot that the bet doesn't open becomes a lower one.
int LanternMachine::DrawCoin(std::int64_t bet, Rng& rng) const {
  constexpr int kTenths[] = {2, 3, 3, 4, 5, 5, 6, 8, 10, 15};
  constexpr std::uint64_t kOneIn[] = {120, 400, 4000};
  for (int i = 0; i < int(std::size(kOneIn)); ++i) {
    if (rng() % kOneIn[i] != 0) continue;
    while (i > 0 && !IsOpen(kFirstJackpot + i, bet)) --i;
    return kFirstJackpot + i;
  }
  return 3000 + kTenths[rng() % std::size(kTenths)];
}

void LanternMachine::PutWild(Result& result, int lowest) const {
  const auto partAt = [&](int row) { return row - lowest + kLastWild; };
  const auto put = [&](TWheelInfo& rows, int firstRow) {
    std::vector<std::int32_t>& symbols = rows.reels[kMiddle]->symbols;
    for (int i = 0; i < int(symbols.size()); ++i) {
      const int part = partAt(firstRow + i);
      symbols[std::size_t(i)] = part >= kFirstWild && part <= kLastWild ? part : std::min(symbols[std::size_t(i)], 8);
    }
  };
  put(*result.above, -1);
  put(*result.window, 0);
  put(*result.below, kRows);
}

void LanternMachine::PutCoins(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  const std::uint64_t coinOneIn = plan.wheel == wheel ? 9 : 8;
  std::vector<std::int32_t*> places;
  for (int x = 0; x < kColumns; ++x)
    for (std::int32_t& symbol : result.window->reels[std::size_t(x)]->symbols)
      if (symbol != kScatter && symbol != kMoreSpins && !(found.hasWild && x == kMiddle)) places.push_back(&symbol);
  std::ranges::shuffle(places, rng);
  for (std::size_t i = 0; i < places.size(); ++i) found.coins += rng() % coinOneIn == 0;
  if (WishesRespin(plan)) found.coins = kCoinsForRespin;
  if (plan.Wishes("wild")) found.coins = int(plan.wish->Number(1));
  found.coins = std::min(found.coins, int(places.size()));
  for (int i = 0; i < found.coins; ++i) *places[std::size_t(i)] = DrawCoin(plan.bet, rng);
}

void LanternMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kWildOneIn = 10, kWildPlaces = kRows + 2;
  constexpr std::pair<int, int> kPrizes[] = {{Mini, 260},      {Minor, 100},  {Major, 20},      {Grand, 1},
                                             {FreeGames, 399}, {Respin, 160}, {SuperRespin, 60}};
  Found found;
  const int wished = WishedPrize(plan);
  if (wished != 0)
    for (const int reel : {0, kMiddle, 4}) {
      auto& symbols = result.window->reels[std::size_t(reel)]->symbols;
      if (std::ranges::count(symbols, kScatter) == 0) symbols[rng() % kRows] = kScatter;
    }
  std::ptrdiff_t scatters = 0;
  for (const auto& reel : result.window->reels) scatters += std::ranges::count(reel->symbols, kScatter);
  if (plan.wheel == wheel && scatters >= 3) {
    found.wheel = rng.Draw(kPrizes);
    if (!IsOpen(found.wheel, plan.bet)) found.wheel = FreeGames;
    if (wished != 0) found.wheel = wished;
  }
  if (plan.wheel == wheel && found.wheel == 0 && (plan.wish ? plan.Wishes("wild") : rng() % kWildOneIn == 0)) {
    found.hasWild = true;
    PutWild(result, plan.wish ? std::clamp(int(plan.wish->Number()), 0, kRows + 1) : int(rng() % kWildPlaces));
  }
  PutCoins(result, found, plan, rng);
  result.own = found;
}

// Calculates the wins. A tall wild counts on its whole reel, even if only a part is visible.
void LanternMachine::EvaluateWins(Result& result, const Plan& plan) const {
  constexpr Cell kCovered[] = {{kMiddle, 0}, {kMiddle, 1}, {kMiddle, 2}};
  if (FoundIn(result).hasWild)
    EvaluateAsWild(kCovered, result, plan);
  else
    SlotMachine::EvaluateWins(result, plan);
}

std::int32_t LanternMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kSpins = 10;
  if (plan.wheel == wheel) return FoundIn(result).wheel == FreeGames ? kSpins : 0;
  std::ptrdiff_t more = 0;
  for (const auto& reel : result.window->reels) more += std::ranges::count(reel->symbols, kMoreSpins);
  return std::int32_t(more);
}

bool LanternMachine::Fits(const Result& result, const Plan& plan) const {
  const Found& found = FoundIn(result);
  const bool begins = found.coins >= kCoinsForRespin;
  if (begins && (found.wheel != 0 || result.freeSpins > 0)) return false;  // a spin has only one feature
  if (!plan.wish) return true;
  if (WishesRespin(plan)) return begins;
  if (plan.Wishes("wild")) return plan.wheel != wheel || found.wheel == 0;
  if (begins) return false;
  if (WishedPrize(plan) != 0) return found.wheel != 0;
  return found.wheel == 0 && SlotMachine::Fits(result, plan);
}

// ---- Features ----

// Pays the coins on the reels, multiplied by `times`. A jackpot is won `times` times.
template <class Game>
std::int64_t LanternMachine::PayCoins(Game& game, const Plan& plan, std::int32_t times) const {
  std::int64_t coins = 0;
  for (const auto& reel : game.wheel->reels)
    for (const std::int32_t symbol : reel->symbols) {
      if (!Stays(symbol)) continue;
      const HitCoin coin = HitCoinOf(symbol);
      coins += plan.bet * coin.tenths / 10 * times;
      for (int i = 0; coin.jackpot >= 0 && i < times; ++i)
        game.jpWin.push_back(plan.jackpots->Win(coin.jackpot, plan.bet));
    }
  game.baseWin = game.baseWin + coins;
  return coins;
}

// Returns the first board of a respin: the coins on the reels, with their values multiplied by `times`.
Grid CoinsOf(const TWheelInfo& window, std::int32_t times) {
  Grid grid;
  for (const auto& reel : window.reels) {
    std::vector<int>& column = grid.emplace_back(reel->symbols);
    for (int& symbol : column) symbol = symbol > 3000 ? 3000 + (symbol - 3000) * times : Stays(symbol) ? symbol : 0;
  }
  return grid;
}

void LanternMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.bonusGame = TBonusGame{};
  if (plan.wheel == wheel)
    CompleteBase(answer, plan, FoundIn(result), rng);
  else
    CompleteFree(answer, plan, FoundIn(result), rng);
}

void LanternMachine::CompleteBase(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const {
  TChineseThemeInfo own;
  own.multiInfo = OwnMessage<TChineseThemeInfo>(plan.last ? plan.last->themeInfo : msg::Sub<TThemeInfo>()).multiInfo;
  auto row = std::ranges::find_if(own.multiInfo, [&](const auto& multi) { return multi->bet == plan.bet; });
  if (row == own.multiInfo.end()) {
    own.multiInfo.push_back(TNGMultiInfo{.bet = plan.bet, .multi = 1});
    row = std::prev(own.multiInfo.end());
  }
  std::int32_t multiplier = std::max(*(*row)->multi, 1);
  if (plan.Wishes("wheel")) multiplier = std::clamp(int(plan.wish->Number(1, multiplier)), 1, kMaxMultiplier);
  if (plan.Wishes("wild")) multiplier = std::clamp(int(plan.wish->Number(2, multiplier)), 1, kMaxMultiplier);
  const std::int32_t spent = multiplier;
  own.winMulti = spent;
  TThemeInfo& info = *answer.themeInfo;
  const bool begins = found.coins >= kCoinsForRespin;
  answer.freeGame.ensure();
  if (found.wheel != 0) {
    multiplier = 1;
    own.trWheelBonus = true;
    own.wheelBonusResult = found.wheel;
    if (spent > 1) own.addMultiBonus.assign(std::begin(kMultiplied), std::end(kMultiplied));
    const std::int32_t times = std::ranges::count(kMultiplied, found.wheel) != 0 ? spent : 1;
    for (int i = 0; found.wheel <= Grand && i < times; ++i)
      info.jpWin.push_back(plan.jackpots->Win(found.wheel - kFirstJackpot, plan.bet));
    answer.freeGame->msgBytes = msg::Serialize(TChineseFreeGame{.winMulti = times});
  } else if (found.hasWild && found.coins > 0) {
    multiplier = 1;
    if (!begins) own.coinWin = PayCoins(info, plan, spent);
  } else if (found.hasWild) {
    multiplier = std::min(multiplier + 1, kMaxMultiplier);
  }
  (*row)->multi = multiplier;
  info.msgBytes = msg::Serialize(own);

  if (begins) BeginRespin(answer, plan, {CoinsOf(*info.wheel, found.hasWild ? spent : 1)}, true, rng);
  if (found.wheel != Respin && found.wheel != SuperRespin) return;
  constexpr int kGivenCoins = 5;
  std::vector<Grid> first(found.wheel == SuperRespin ? 2 : 1, Grid(kColumns, std::vector<int>(kRows)));
  for (Grid& grid : first)
    for (int i = 0; i < kGivenCoins; ++i) grid[rng() % kColumns][rng() % kRows] = DrawCoin(plan.bet, rng);
  BeginRespin(answer, plan, std::move(first), false, rng);
}

void LanternMachine::CompleteFree(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const {
  TFreeGame& game = *answer.freeGame;
  TChineseFreeGame own = OwnMessage<TChineseFreeGame>(plan.last->freeGame);
  const std::int32_t times = std::max(*own.winMulti, 1);
  const bool begins = found.coins >= kCoinsForRespin;
  own.coinWin = begins ? 0 : PayCoins(game, plan, times);
  game.msgBytes = msg::Serialize(own);
  if (begins) BeginRespin(answer, plan, {CoinsOf(*game.wheel, times)}, true, rng);
}

// ---- The respin ----

// Adds the coins that a test has wished for.
void LanternMachine::LandAsWished(Grid& board, const Plan& plan, Rng& rng) const {
  std::vector<int*> open;
  for (std::size_t x = 0; x < board.size(); ++x)
    for (int& cell : board[x])
      if (cell == 0 && (plan.Wishes("respin") || std::int64_t(x) < plan.wish->Number())) open.push_back(&cell);
  std::ranges::shuffle(open, rng);
  if (plan.Wishes("respin")) open.resize(std::min(open.size(), std::size_t(plan.wish->Number())));
  for (int* const cell : open) *cell = DrawCoin(plan.bet, rng);
}

std::vector<Grid> LanternMachine::Course(Grid first, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 15, kLastCellFactor = 30;
  constexpr std::size_t kMaxBoards = 40;
  const bool isWished = plan.Wishes("respin") || plan.Wishes("columns") || plan.Wishes("super");
  std::vector<Grid> course = {std::move(first)};
  const auto state = [&] { return FullColumns::StateAt({course}, int(course.size()) - 1).boards[0]; };
  for (FullColumns::Board now = state(); now.left > 0; now = state()) {
    Grid next = course.back();
    for (std::size_t x = 0; x < next.size(); ++x) {
      std::vector<int>& column = next[x];
      if (FullColumns::IsFull(column)) column.assign(column.size(), 0);
      // GRAND is won once each column has been full. So the last missing coin is rare.
      const bool isLast = !now.wasFull[x] && std::ranges::count(now.wasFull, true) == kColumns - 1;
      const std::uint64_t oneIn = kOneIn * (isLast && FullColumns::LastOpen(column) >= 0 ? kLastCellFactor : 1);
      for (int& cell : column)
        if (cell == 0 && !isWished && course.size() < kMaxBoards && rng() % oneIn == 0) cell = DrawCoin(plan.bet, rng);
    }
    if (isWished && course.size() == 1) LandAsWished(next, plan, rng);
    course.push_back(std::move(next));
  }
  return course;
}

void LanternMachine::BeginRespin(Rsp_Spin& answer, const Plan& plan, std::vector<Grid> first, bool isWonByCoins,
                                 Rng& rng) const {
  Courses courses;
  for (Grid& grid : first) courses.push_back(Course(std::move(grid), plan, rng));
  TBonusGame game = BonusGame(plan);
  const auto pay = [&](const std::vector<FullColumns::Prize>& prizes) {
    for (const FullColumns::Prize& prize : prizes) {
      const HitCoin coin = HitCoinOf(prize.symbol);
      game.bonusWin = game.bonusWin + plan.bet * coin.tenths / 10 * prize.times;
      for (int i = 0; coin.jackpot >= 0 && i < prize.times; ++i) {
        plan.jackpots->WinIn(game, coin.jackpot, plan.bet);
      }
    }
  };
  for (int spin = 0; spin <= FullColumns::Spins(courses); ++spin) pay(FullColumns::PrizesAt(courses, spin));
  pay(FullColumns::PrizesAfter(courses));
  TChineseBonusGame own{.superReSpin = int(courses.size()) - 1, .reSpinTrType = isWonByCoins ? 1 : 2};
  own.upThemeReSpin = BoardsOf(courses[0]);
  if (courses.size() > 1) own.downThemeReSpin = BoardsOf(courses[1]);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10025 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<LanternMachine>(); }
}  // namespace Theme10025

#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10052/balloon_fair.h"

using namespace Slot2;
using namespace BalloonFair;

namespace {

constexpr std::int32_t kWild = 1001, kSymbols = 11, kLines = 1007, kStrips = 1010, kSuperFrom = 2;
constexpr int kReels = 5;
using Columns = std::array<Column, kReels>;
// Each column of the reels can reach three levels. For each level, the list has the lowest and the highest value of a
// coin.
using Scope = std::vector<std::int32_t>;

struct Found {
  // levels of three balloons, and the number of lit lamps on the ferris wheel; for the order see kLevelPlace
  std::array<int, 4> levels{};
  std::vector<std::int32_t> turns;   // results of the base game's wheel
  Colors burst = 0;                  // colours of the balloons that have burst, which starts free games
  int spins = 0, rows = kFirstRows;  // number of free spins that this spin has won; number of open rows
  int turn = 0;                      // result of the free games' wheel; 0: none
  Columns columns;
  Scope scope;
  std::vector<std::pair<Cell, int>> reds;
};
const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }

class BalloonMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& answer) const override { answer.themeInfo->msgBytes = msg::Serialize(Info({})); }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override;
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  // Results that tests can wish for:
  //   "coins 6 8"             a green coin (6) and a purple coin (8) land
  //   "burst 5"               free games of kind 5 in `kGames`
  //   "wheel 2051 2 2061 0"   successive results of the wheel, see `kWheel`
  //   "ring 11"               11 lamps of the ferris wheel are lit
  // In free games:
  //   "land 6002 8003 7010 3020"
  //                           these coins land
  //   "turn 303"              the wheel stops on this result, see `kFreeWheel`
  //   "last"                  this is the last free spin
  std::vector<std::string> OwnWishes() const override {
    return {"coins", "burst", "wheel", "ring", "land", "turn", "last"};
  }
  TFuDaiThemeInfo Info(const std::array<int, 4>& levels) const {
    TFuDaiThemeInfo info{.betThreshold = kSuperFrom};
    info.collectLevel.assign(levels.begin(), levels.end());
    return info;
  }
  bool IsSuper(std::int64_t bet) const { return bet >= bets.at(kSuperFrom); }
  Scope FirstScope(std::int64_t bet) const {
    return IsSuper(bet) ? Scope{3002, 3011, 4005, 4022, 5012, 5055} : Scope{3002, 3010, 4004, 4020, 5010, 5050};
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void ArrangeBase(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void ArrangeFree(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  std::vector<std::int32_t> DrawTurns(std::int64_t bet, Rng& rng) const;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan&) const override { return FoundIn(result).spins; }

  void BeginFreeGame(Rsp_Spin& answer, const Found& found, const Plan& plan, Rng& rng) const;
  void CompleteFree(Rsp_Spin& answer, const Found& found, const Plan& plan) const;
};

void BalloonMachine::PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const {
  const auto own = OwnMessage<TFuDaiFreeGame>(last.freeGame);
  plan.wheel = kStrips + own.fgType;
  plan.lines = kLines + own.nowRowNum;
}

void BalloonMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Found found;
  if (plan.wheel == wheel)
    ArrangeBase(result, found, plan, rng);
  else
    ArrangeFree(result, found, plan, rng);
  result.own = std::move(found);
}

// ---- The base game ----

void BalloonMachine::ArrangeBase(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kGrowsOneIn = 14, kBurstsOneIn[] = {330, 220, 110}, kLuckOneIn = 20;
  if (plan.last) {
    const auto levels = OwnMessage<TFuDaiThemeInfo>(plan.last->themeInfo).collectLevel;
    for (std::size_t i = 0; i < std::min(levels.size(), found.levels.size()); ++i) found.levels[i] = levels[i];
  }
  int& ring = found.levels[kRingPlace];
  if (plan.Wishes("ring")) ring = std::clamp(int(plan.wish->Number()), 0, kRingLamps - 1);
  const Colors wished = plan.Wishes("burst")       ? ColorsOf(int(plan.wish->Number(0, 1)))
                        : plan.Wishes("free game") ? BitOf(Green)
                                                   : 0;
  bool turns = false;
  for (const auto& reel : result.window->reels)
    for (const std::int32_t symbol : reel->symbols) {
      if (symbol == kWheelSymbol) {
        ring = std::min(ring + 1, kRingLamps);
        turns = turns || ring == kRingLamps || rng() % kLuckOneIn == 0;
      }
      const int color = ColorOf(symbol);
      if (color < 0) continue;
      int& level = found.levels[kLevelPlace[std::size_t(color)]];
      const bool grows = plan.wish ? plan.Wishes("coins") : rng() % kGrowsOneIn == 0;
      if (grows) level = std::min(level + 1, kFullBalloon);
      if (!plan.wish && rng() % kBurstsOneIn[level] == 0) found.burst |= BitOf(color);
    }
  if (plan.wish) found.burst = wished, turns = plan.Wishes("wheel");
  if (turns) {
    found.burst = 0;
    if (plan.Wishes("wheel")) found.turns.assign(plan.wish->numbers.begin(), plan.wish->numbers.end());
    if (found.turns.empty()) found.turns = DrawTurns(plan.bet, rng);
    for (const std::int32_t turn : found.turns)
      if (turn >= 1 && turn <= kColors) found.burst |= BitOf(turn - 1);
  }
  if (found.burst) found.spins = kFirstSpins + SumOf(int(std::ranges::count(found.turns, kMoreSpins)));
}

// Draws the results of the base game's wheel. The wheel turns until it stops at START, which begins the free games.
std::vector<std::int32_t> BalloonMachine::DrawTurns(std::int64_t bet, Rng& rng) const {
  constexpr int kMaxTimes = 4;
  constexpr std::size_t kMaxCoins = 8;
  constexpr int kJackpotShares[] = {420, 180, 50, 20, 3, 1};
  std::vector<std::int32_t> turns;
  const auto count = [&](std::int32_t result) { return int(std::ranges::count(turns, result)); };
  while (turns.empty() || turns.back() != kStart) {
    std::vector<std::pair<std::int32_t, int>> shares;
    int burst = 0;
    for (int color = 1; color <= kColors; ++color) {
      if (count(color) == 0) shares.emplace_back(color, 2000);
      burst += count(color);
    }
    if (burst > 0) shares.emplace_back(kStart, 2600 * burst);
    if (turns.size() >= kMaxCoins && burst > 0) shares = {{kStart, 1}};
    if (turns.size() < kMaxCoins)
      for (const std::int32_t more : {kMoreSpins, kMoreCoins})
        if (count(more) < kMaxTimes) shares.emplace_back(more, 1500);
    for (std::size_t i = 0; i < std::size(kJackpotShares) && turns.size() < kMaxCoins; ++i)
      if (bet >= jackpots[i].unlockBet) shares.emplace_back(kFirstJackpot + std::int32_t(i), kJackpotShares[i]);
    turns.push_back(rng.Draw(shares));
  }
  return turns;
}

void BalloonMachine::BeginFreeGame(Rsp_Spin& answer, const Found& found, const Plan& plan, Rng& rng) const {
  TFuDaiFreeGame own{.fgType = GameOf(found.burst), .nowRowNum = kFirstRows};
  Columns columns;
  for (int i = SumOf(int(std::ranges::count(found.turns, kMoreCoins))); i > 0; --i)
    columns[rng() % columns.size()].Add(1, 0);
  for (const Column& column : columns) {
    own.reelLevel.push_back(column.Level());
    own.reelCollect.push_back(column.coins);
    own.reelTotalMulti.push_back(0);
  }
  own.coinScope = FirstScope(plan.bet);
  answer.freeGame->msgBytes = msg::Serialize(own);
  // A copy for `Collected`, because `freeGame` is empty after the free games.
  answer.mapInfo.ensure().msgBytes = answer.freeGame->msgBytes;
}

// ---- Free games ----

void BalloonMachine::ArrangeFree(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kValueOneIn = 15, kGreenOneIn = 5, kPurpleOneIn = 12, kRedOneIn = 7, kWheelOneIn = 28;
  constexpr int kMaxSpins = 40;
  const auto own = OwnMessage<TFuDaiFreeGame>(plan.last->freeGame);
  const Colors colors = ColorsOf(own.fgType);
  found.burst = colors, found.rows = own.nowRowNum, found.scope = own.coinScope;
  for (std::size_t i = 0; i < found.columns.size(); ++i)
    found.columns[i] = {own.reelCollect.at(i), own.reelTotalMulti.at(i)};
  const Columns before = found.columns;

  // Closed rows get no coins.
  const int closed = kRows - found.rows;
  std::vector<Cell> free;
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y)
      if (y >= closed)
        free.push_back({x, y});
      else if (SymbolAt(*result.window, {x, y}) == kWild)
        SymbolAt(*result.window, {x, y}) = 1 + std::int32_t(rng() % kSymbols);
  std::ranges::shuffle(free, rng);
  const auto land = [&](std::int32_t symbol) {
    if (free.empty()) return;
    SymbolAt(*result.window, free.back()) = symbol;
    free.pop_back();
  };
  const auto valueIn = [&](int column) {
    const int level = before[std::size_t(column)].Level();
    const int least = found.scope.at(std::size_t(2 * level)), most = found.scope.at(std::size_t(2 * level + 1));
    // a coin called MINI or MINOR, worth 100 or 200 tenths of the bet
    if (level == 2 && rng() % 40 == 0) return 5000 + (rng() % 3 ? 100 : 200);
    return least + int(rng() % std::uint64_t(most - least + 1));
  };
  if (plan.Wishes("land"))
    for (const std::int64_t symbol : plan.wish->numbers) land(std::int32_t(symbol));
  if (plan.Wishes("turn")) found.turn = int(plan.wish->Number(0, kBoost)), land(kWheelSymbol);
  if (!plan.wish) {
    if ((colors & BitOf(Green)) && found.rows < kRows && rng() % kGreenOneIn == 0)
      land(6001 + std::int32_t(found.rows < kRows - 1 && rng() % 4 == 0));
    if ((colors & BitOf(Purple)) && plan.last->freeGame->totalFreeSpins < kMaxSpins && rng() % kPurpleOneIn == 0)
      land(8001 + std::int32_t(rng() % 3));
    if ((colors & BitOf(Red)) && rng() % kRedOneIn == 0) land(7002 + std::int32_t(rng() % 5));
    if (rng() % kWheelOneIn == 0) {
      found.turn = rng.Draw({{kBoost, 50}, {302, 26}, {303, 12}, {305, 3}, {kFirstJackpot, 8}});
      if (found.turn == kFirstJackpot)
        found.turn = rng.Draw({{21, 160}, {22, 80}, {23, 40}, {24, 20}, {25, 4}, {26, 1}});
      land(kWheelSymbol);
    }
    for (const Cell at : free)
      if (rng() % kValueOneIn == 0) SymbolAt(*result.window, at) = valueIn(at.x);
  }

  for (int x = 0; x < kReels; ++x)
    for (int y = closed; y < kRows; ++y) {
      const std::int32_t symbol = SymbolAt(*result.window, {x, y});
      const int number = NumberOf(symbol);
      Column& column = found.columns[std::size_t(x)];
      if (ColorOf(symbol) == Green) found.rows = std::min(found.rows + number, kRows);
      if (ColorOf(symbol) == Purple) found.spins += number;
      if (ColorOf(symbol) == Red) {
        const int value = 2 + int(rng() % 4 == 0);
        found.reds.emplace_back(Cell{x, y}, value);
        column.Add(PartsOf(value), number * PartsOf(value));
      }
      if (IsValue(symbol)) column.Add(1, number);
    }
  if (found.turn > kTimes)
    for (Column& column : found.columns) column.tenths *= found.turn - kTimes;
  if (found.turn == kBoost)
    for (std::size_t i = 0; i < found.scope.size(); ++i) {
      const std::int32_t base = kFirstValue + 1000 * std::int32_t(i / 2);
      found.scope[i] = base + std::min((found.scope[i] - base) * 3 / 2 + 1, 99);
    }
}

// Calculates the wins, also on rows that this spin's green coins have opened.
void BalloonMachine::EvaluateWins(Result& result, const Plan& plan) const {
  Plan opened = plan;
  if (plan.wheel != wheel) opened.lines = kLines + FoundIn(result).rows;
  SlotMachine::EvaluateWins(result, opened);
}

bool BalloonMachine::Fits(const Result& result, const Plan& plan) const {
  const Found& found = FoundIn(result);
  if (plan.wheel != wheel) return !plan.wish || !plan.Wishes("free game") || result.freeSpins >= 0;
  const auto landed = [&](std::int32_t symbol) { return !CellsOf(*result.window, symbol).empty(); };
  if (!found.turns.empty()) return landed(kWheelSymbol);
  for (int color = Green; color < kColors; ++color)
    if ((found.burst & BitOf(color)) && !landed(kFirstColor + 1000 * color)) return false;
  if (plan.Wishes("coins"))
    return std::ranges::all_of(plan.wish->numbers, [&](std::int64_t kind) {
      // Exactly the wished number of coins must land.
      const auto wished = std::ranges::count(plan.wish->numbers, kind);
      return ColorOf(int(kind) * 1000) < 0 || std::ssize(CellsOf(*result.window, int(kind) * 1000)) == wished;
    });
  if (plan.Wishes("burst") || plan.Wishes("free game")) return found.burst != 0;
  return plan.Wishes("ring") || SlotMachine::Fits(result, plan);
}

// ---- Features ----

void BalloonMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Found& found = FoundIn(result);
  if (plan.wheel != wheel) return CompleteFree(answer, found, plan);
  TFuDaiThemeInfo info = Info(found.levels);
  info.wheelResultList = found.turns;
  info.trWheel = !found.turns.empty();
  answer.themeInfo->msgBytes = msg::Serialize(info);
  for (const std::int32_t turn : found.turns)
    if (IsJackpot(turn)) answer.themeInfo->jpWin.push_back(plan.jackpots->Win(turn - kFirstJackpot, plan.bet));
  if (found.burst) BeginFreeGame(answer, found, plan, rng);
}

void BalloonMachine::CompleteFree(Rsp_Spin& answer, const Found& found, const Plan& plan) const {
  TFreeGame& game = *answer.freeGame;
  auto own = OwnMessage<TFuDaiFreeGame>(answer.freeGame);
  own.nowRowNum = found.rows, own.wheelResult = found.turn, own.coinScope = found.scope;
  own.reelLevel.clear(), own.reelCollect.clear(), own.reelTotalMulti.clear(), own.coinPos.clear();
  for (const Column& column : found.columns) {
    own.reelLevel.push_back(column.Level());
    own.reelCollect.push_back(column.coins);
    own.reelTotalMulti.push_back(column.tenths);
  }
  for (const auto& [at, value] : found.reds) own.coinPos.push_back(TPosValInfo{.pos = PositionOf(at), .value = value});
  game.msgBytes = msg::Serialize(own);
  if (IsJackpot(found.turn)) game.jpWin.push_back(plan.jackpots->Win(found.turn - kFirstJackpot, game.bet));
  if (plan.Wishes("last")) game.freeSpins = 0;
  if (game.freeSpins > 0) return;
  for (const Column& column : found.columns) game.baseWin = game.baseWin + game.bet * column.tenths / 10;
}

// After a feature, resets the balloons that have burst. If the wheel has turned, also resets its lamps.
void BalloonMachine::Collected(Rsp_Spin& last, std::int32_t) const {
  auto info = OwnMessage<TFuDaiThemeInfo>(last.themeInfo);
  info.collectLevel.resize(4);
  Colors burst = ColorsOf(OwnMessage<TFuDaiFreeGame>(last.mapInfo).fgType);
  for (int color = Green; color < kColors; ++color)
    if (burst & BitOf(color)) info.collectLevel[kLevelPlace[std::size_t(color)]] = 0;
  if (info.trWheel != 0) info.collectLevel[kRingPlace] = 0;
  info.wheelResultList.clear();
  info.trWheel = 0;
  last.themeInfo->msgBytes = msg::Serialize(info);
}

}  // namespace

namespace Theme10052 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<BalloonMachine>(); }
}  // namespace Theme10052

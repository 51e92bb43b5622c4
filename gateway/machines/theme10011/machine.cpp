#include "gateway/machines/theme10011/storm_game.h"
#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10011/thunder.h"

using namespace Slot2;
using namespace Thunder;

namespace {

constexpr std::int32_t kPlain = 9;                              // symbols 0 to 8 are plain
constexpr int kFirst = kRowsAbove, kLast = kRowsAbove + kRows;  // the visible rows, as indices in a message's reel
// A jackpot also brings one of these amounts, in tenths of the bet. Amounts that are listed twice are more likely.
constexpr int kPrizes[] = {5, 10, 15, 20, 25, 30, 10, 15, 5, 40, 10};

struct Placed {
  Grid told;  // all rows that the server sends, also those above and below the visible ones
  // How far each reel moves after landing:
  // - 1 to 10: this number of rows up
  // - 11 to 20: 1 to 10 rows down
  // - 0: not at all
  std::vector<std::int32_t> nudges;
  // The top row of the scatter on each reel; -1: no scatter.
  std::vector<int> tops = std::vector(kColumns, -1);
  bool begins = false;  // true if respins begin
};

// Features:
//   - Three scatters win free games.
//   - A first reel full of bonus symbols begins respins, in which special symbols improve the prizes.
class ThunderMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  const TableGame* CommonGame() const override { return &game_; }

 private:
  const StormGame game_;

  // Results that a test can ask for (gateway/README.md says how):
  //   "scatters 4"       this number of scatters lands
  //   "nudge 3"          this number of scatters lands, and the first one is partly out of view until a nudge
  //   "respin 26 28 21"  respins in which these symbols land, one in each
  //   "coins 5 1"        coins of these kinds land, here the symbols 2105 and 2101
  std::vector<std::string> OwnWishes() const override { return {"scatters", "nudge", "respin", "coins"}; }
  static const Placed& PlacedBy(const Result& result) { return *std::any_cast<Placed>(&result.own); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  static void PutScatters(Placed& placed, const Plan& plan, bool isFree, Rng& rng);
  static void PutColumn(Placed& placed, Rng& rng);
  static void PutCoins(Placed& placed, const Plan& plan, Rng& rng);
  std::int32_t FreeSpins(const Result& result, const Plan&) const override {
    const std::vector<int>& tops = PlacedBy(result).tops;
    const int stacks = kColumns - int(std::ranges::count(tops, -1));
    int cells = 0;
    for (const Frame& frame : FramesOf(tops)) cells += frame.Cells();
    return stacks < 3 ? 0 : cells * SpinsOfCell(stacks);
  }
  // Refuses wins on paylines if reels still move after landing, because the winning symbols would move, too. Spins that
  // begin respins don't win on paylines either.
  bool Fits(const Result& result, const Plan& plan) const override {
    const Placed& placed = PlacedBy(result);
    const bool isStill = std::ranges::all_of(placed.nudges, [](std::int32_t nudge) { return nudge == 0; });
    if (result.win > 0 && (!isStill || placed.begins)) return false;
    if (placed.begins || plan.Wishes("coins") || plan.Wishes("scatters") || plan.Wishes("nudge")) return true;
    return SlotMachine::Fits(result, plan);
  }
  std::vector<Grid> DrawCourse(const Plan& plan, Rng& rng) const;
  std::vector<TWinLines> LinesOf(const Grid& board) const;
  void BeginRespins(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
};

void ThunderMachine::PutScatters(Placed& placed, const Plan& plan, bool isFree, Rng& rng) {
  constexpr std::uint64_t kOneIn = 10, kPartOneIn = 4;
  std::vector<int> columns = {0, 1, 2, 3, 4};
  std::ranges::shuffle(columns, rng);
  std::int64_t stacks = 0;
  for (int i = 0; i < kColumns; ++i) stacks += rng() % kOneIn == 0;
  if (plan.wish) stacks = plan.Wishes("coins") ? 0 : std::min<std::int64_t>(stacks, 2);
  if (plan.Wishes("free game")) stacks = 3;
  if (plan.Wishes("scatters") || plan.Wishes("nudge"))
    stacks = std::clamp<std::int64_t>(plan.wish->Number(0, 3), 0, kColumns);
  for (std::int64_t i = 0; i < stacks; ++i) {
    const int column = columns[std::size_t(i)];
    int top = kFirst + int(rng() % std::uint64_t(kRows - kScatterRows + 1));
    if (!isFree && (plan.Wishes("nudge") ? i == 0 : rng() % kPartOneIn == 0)) {
      constexpr int kParts[] = {kFirst - 2, kFirst - 1, kLast - 2, kLast - 1};
      top = kParts[rng() % std::size(kParts)];
    }
    for (int row = top; row < top + kScatterRows; ++row) placed.told[std::size_t(column)][std::size_t(row)] = kScatter;
    const int seen = std::clamp(top, kFirst, kLast - kScatterRows);
    placed.nudges[std::size_t(column)] = seen > top ? 10 + seen - top : top - seen;
    placed.tops[std::size_t(column)] = seen - kFirst;
  }
}

// Fills the first reel with bonus symbols. The second reel gets only plain symbols, so that no payline wins.
void ThunderMachine::PutColumn(Placed& placed, Rng& rng) {
  constexpr int kHighestTop = kFirst - 2, kStarts = 5;
  const int top = kHighestTop + int(rng() % kStarts);
  placed.begins = true;
  std::vector<int>& first = placed.told[0];
  for (int row = 0; row < kSentRows; ++row)
    if (row >= top && row < top + kRows)
      first[std::size_t(row)] = kBonus;
    else if (IsBonus(first[std::size_t(row)]))
      first[std::size_t(row)] = int(rng() % kPlain);
  for (int& symbol : placed.told[1])
    if (symbol >= kPlain) symbol = int(rng() % kPlain);
}

// Sometimes replaces plain symbols by coins.
void ThunderMachine::PutCoins(Placed& placed, const Plan& plan, Rng& rng) {
  constexpr std::uint64_t kOneIn = 62, kNextOneIn = 4;
  constexpr int kCoins[] = {1, 1, 1, 1, 1, 1, 2, 2, 2, 3, 3, 4, 5};
  std::vector<std::int64_t> coins;
  if (plan.Wishes("coins")) coins = plan.wish->numbers;
  if (!plan.wish && rng() % kOneIn == 0) do
      coins.push_back(kCoins[rng() % std::size(kCoins)]);
    while (rng() % kNextOneIn == 0);
  for (const std::int64_t coin : coins) {
    constexpr int kMaxTries = 50;
    for (int i = 0; i < kMaxTries; ++i) {
      const std::size_t column = rng() % kColumns;
      int& cell = placed.told[column][kFirst + rng() % kRows];
      // Reels that still move after landing get no coins, because coins must stay in their cells.
      if (cell >= kPlain || placed.nudges[column] != 0) continue;
      cell = kFirstCoin + int(std::clamp<std::int64_t>(coin, 1, 5)) - 1;
      break;
    }
  }
}

void ThunderMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kColumnOneIn = 130;
  Placed placed{.nudges = std::vector<std::int32_t>(kColumns)};
  for (const auto& reel : result.window->reels) {
    std::vector<int>& told = placed.told.emplace_back(kSentRows);
    for (int row = 0; row < kSentRows; ++row)
      told[std::size_t(row)] =
          row >= kFirst && row < kLast ? reel->symbols[std::size_t(row - kFirst)] : int(rng() % kPlain);
  }
  if (plan.wish ? plan.Wishes("respin") : rng() % kColumnOneIn == 0)
    PutColumn(placed, rng);
  else
    PutScatters(placed, plan, plan.wheel == freeWheel, rng);
  if (plan.wheel != freeWheel) PutCoins(placed, plan, rng);
  for (std::size_t x = 0; x < placed.told.size(); ++x) {
    const std::vector<int>& told = placed.told[x];
    const auto cut = [&](int from, int to) { return std::vector(told.begin() + from, told.begin() + to); };
    result.window->reels[x]->symbols = cut(kFirst, kLast);
    result.above->reels[x]->symbols = cut(kFirst - 1, kFirst);
    result.below->reels[x]->symbols = cut(kLast, kLast + 3);
  }
  result.own = std::move(placed);
}

// ---- The respins ----

std::vector<Grid> ThunderMachine::DrawCourse(const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kLandsOneIn = 48;
  constexpr std::pair<int, std::uint64_t> kSpecials[] = {{kSpread, 14},
                                                         {kRaise, 25},
                                                         {kOpen, 25},
                                                         {kFirstJackpot, 40},
                                                         {kFirstJackpot + 1, 90},
                                                         {kFirstJackpot + 2, 300},
                                                         {kFirstJackpot + 3, 1500},
                                                         {kFirstJackpot + 4, 8000}};
  Grid now(kColumns, std::vector<int>(kAllRows));
  for (std::vector<int>& column : now) std::fill(column.begin() + kRows, column.end(), kLocked);
  std::fill_n(now.front().begin(), kRows, kBonus);
  std::vector<Grid> course = {now};
  const auto mayLand = [&](int symbol) {
    return (symbol != kRaise || LevelOf(now) < kLevels - 1) && (symbol != kOpen || OpenRows(now) < kAllRows);
  };
  std::vector<std::int64_t> wished = plan.Wishes("respin") ? plan.wish->numbers : std::vector<std::int64_t>();
  for (int left = Spins().all; left > 0; --left) {
    const std::vector<int*> open = OpenCells(now, rng);
    if (open.empty()) break;
    std::vector<int> landing;
    if (!wished.empty()) landing.push_back(int(wished.front())), wished.erase(wished.begin());
    for (std::size_t i = 0; i < open.size(); ++i) {
      if (rng() % kLandsOneIn != 0) continue;
      int symbol = kBonus;
      for (const auto& [special, oneIn] : kSpecials)
        if (symbol == kBonus && rng() % oneIn == 0) symbol = special;
      landing.push_back(symbol);
    }
    bool hasActed = false;  // true once a special symbol has landed: each respin can have only one
    for (std::size_t i = 0; i < std::min(landing.size(), open.size()); ++i) {
      const bool isAllowed = !IsSpecial(landing[i]) || (!hasActed && mayLand(landing[i]));
      *open[i] = isAllowed ? landing[i] : kBonus;
      hasActed = hasActed || IsSpecial(*open[i]);
    }
    left += !landing.empty();
    course.push_back(now);
    for (const Cell special : Acting(course, int(course.size()) - 1)) {
      Act(now, special);
      if (now[std::size_t(special.x)][std::size_t(special.y)] == kSpread) course.push_back(now);
    }
  }
  return course;
}

std::vector<TWinLines> ThunderMachine::LinesOf(const Grid& board) const {
  std::vector<TWinLines> won;
  const std::vector<Line>& table = lines.at(2001);
  for (std::size_t i = 0; i < table.size(); ++i) {
    const auto end =
        std::ranges::find_if(table[i], [&](Cell at) { return board[std::size_t(at.x)][std::size_t(at.y)] <= 0; });
    const int count = int(end - table[i].begin()), level = LevelOf(board);
    if (const int mult = Thunder::PayOf(count, level); mult > 0)
      won.push_back({.lineId = std::int32_t(i + 1), .symbol = kBonus + level, .count = count, .mult = mult});
  }
  return won;
}

void ThunderMachine::BeginRespins(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  std::vector<Grid> course;
  std::vector<TWinLines> won;
  do {
    course = DrawCourse(plan, rng);
    won = LinesOf(Acted(course, int(course.size()) - 1));
  } while (won.empty());
  TBonusGame game = BonusGame(plan);
  TZeusBonusGame own;
  own.jpLeftMultiList.assign(std::begin(kPrizes), std::end(kPrizes));
  for (int shown = 1; shown < int(course.size()); ++shown)
    for (const Cell at : Acting(course, shown)) {
      const int jackpot = course[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)] - kFirstJackpot;
      if (jackpot >= kJackpots) continue;
      const int prize = kPrizes[rng() % std::size(kPrizes)];
      own.bgJpLeftMulti.push_back(prize);
      TJpWin jackpotWon = plan.jackpots->Win(jackpot, plan.bet);
      game.bonusWin = game.bonusWin + plan.bet * prize / 10 + jackpotWon.jpWin;
      game.jpWin.push_back(std::move(jackpotWon));
    }
  for (TWinLines& line : won) {
    game.bonusWin = game.bonusWin + Pay(plan.bet, line.mult);
    own.winLines.push_back(std::move(line));
  }
  for (Grid& board : course) {
    const int level = LevelOf(board);
    for (std::vector<int>& column : board)
      for (int& symbol : column)
        if (IsBonus(symbol)) symbol = kBonus + level;
  }
  own.themeRespin = BoardsOf(course);
  BeginBonus(answer, std::move(game), own);
}

void ThunderMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  const Placed& placed = PlacedBy(result);
  TWheelInfo told = WheelOf(placed.told);
  if (plan.wheel == freeWheel) {
    answer.freeGame->wheel = std::move(told);
  } else {
    answer.themeInfo->wheel = std::move(told);
    if (result.freeSpins > 0) answer.freeGame->wheel = answer.themeInfo->wheel;
    TZeusThemeInfo own;
    own.fgScMoveType = placed.nudges;
    answer.themeInfo->msgBytes = msg::Serialize(own);
  }
  if (placed.begins) BeginRespins(answer, plan, rng);
}

}  // namespace

namespace Theme10011 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<ThunderMachine>(); }
}  // namespace Theme10011

#include "gateway/machines/theme10019/wolf_game.h"
#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1019.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/houses.h"

using namespace Slot2;

namespace {

enum Wheel : std::int32_t { GrandPot = 1, MajorPot, MinorPot, Mini1, Mini2, SawGames, HatGames, MansionGames, Upgrade };
enum SuperWheel : std::int32_t { SuperPot = 1, SuperGrand, SuperMajor, SuperSaws, SuperHats, SuperMansions };
// Kinds of free games. The super versions of the last three have the numbers 5 to 7.
enum Kind : std::int32_t { Plain = 1, Saws, Hats, Mansions };

constexpr int kReels = 5, kSymbolsForWheel = 3, kHat = 40, kSpins = 10;
constexpr std::size_t kScattersForMoreSpins = 5;

struct Outcome {
  std::int32_t wheel = 0, super = 0;  // the results of both wheels; 0: the wheel doesn't turn
  std::int32_t Kind() const {
    if (super > 0) return super >= SuperSaws ? super + 1 : 0;
    return wheel >= SawGames && wheel <= MansionGames ? wheel - SawGames + Saws : 0;
  }
  std::int32_t Jackpot() const {
    constexpr std::int32_t kOf[] = {0, 3, 2, 1, 0, 0}, kOfSuper[] = {0, 4, 3, 2};
    return super > 0 ? kOfSuper[super] : kOf[wheel];
  }
};

bool IsSuper(std::int32_t kind) { return kind > Mansions; }
int RowsOf(std::int32_t kind) { return IsSuper(kind) ? 6 : 3; }
bool IsOfMansions(std::int32_t kind) { return kind == Mansions || kind == Mansions + 3; }

// Two wheels bring jackpots and free games. In free games, scatters build houses, which pay at the end.
class HouseMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.freeGame.ensure(), first.bonusGame.ensure();
    first.themeInfo->msgBytes = msg::Serialize(T3ZiriviZadeThemeInfo{});
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = IsSuper(OwnMessage<T3ZiriviZadeFreeGame>(last.freeGame).fgType) ? kSuperStrips : freeWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Rsp_Spin& answer) const override;
  const TableGame* CommonGame() const override { return &wolfGame_; }

 private:
  const WolfGame wolfGame_;
  static constexpr std::int32_t kSuperStrips = 1021;

  // Results that tests can wish for:
  //   "wheel 5"      the wheel's result
  //   "wheel 9 2"    the first wheel leads to the second one, whose result is 2
  //   "free game 6"  one of the seven kinds of free games
  //   "frames 4"     in free games: number of scatters, each of which adds a frame to its cell
  //   "move"         in free games: a scatter also flies to another cell, and adds a frame there
  //   "extra 15"     in free games: a scatter pays 1.5 bets
  //   "house 1032"   after the last free game, frames become houses, and the first house contains this prize
  //   "tickets 3"    number of tickets; three win a place in the table-wide game
  //   "table game"   tickets win all places
  std::vector<std::string> OwnWishes() const override {
    return {"wheel", "frames", "move", "extra", "house", SeatGameRules::kTickets, SeatGameRules::kAll};
  }
  static bool WishesWheel(const Plan& plan) {
    return plan.Wishes("wheel") || (plan.Wishes("free game") && plan.wish->Number() > Plain);
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;

  Outcome Turn(const Plan& plan, bool isSuper, Rng& rng) const;
  void BeginWheel(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void BeginFreeGame(Rsp_Spin& answer, std::int32_t kind, Rng& rng) const;
  void GoOn(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void FillHouses(TFreeGame& game, T3ZiriviZadeFreeGame& own, const Plan& plan, Rng& rng) const;
  int PrizeOf(int level, std::int64_t bet, Rng& rng) const;
};

// ---- The reels ----

int CountBonus(const SlotMachine::Result& result) { return int(WolfHouses::Mansions(GridOf(*result.window)).size()); }

// Makes some saws (the bonus symbols) golden. A golden saw turns the super wheel instead of the first one.
void HouseMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kGoldenOneIn = 40;
  if (plan.wheel == wheel)
    wolfGame_.PutTickets(*result.window, plan, rng, [this](int symbol, Cell) { return pays.contains(symbol); });
  if (plan.wish) return;
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols)
      if (symbol == WolfHouses::kBonus && rng() % kGoldenOneIn == 0) symbol = WolfHouses::kSuperBonus;
}

bool HouseMachine::Fits(const Result& result, const Plan& plan) const {
  if (plan.wheel != wheel) {
    if (plan.Wishes("frames")) return std::int64_t(result.scatters) >= plan.wish->Number(0, 1) && result.freeSpins == 0;
    if (plan.Wishes("move") || plan.Wishes("extra")) return result.scatters > 0 && result.freeSpins == 0;
    return plan.Wishes("house") || SlotMachine::Fits(result, plan);
  }
  const bool turns = CountBonus(result) >= kSymbolsForWheel;
  if (turns && result.freeSpins > 0) return false;  // a spin has only one feature
  if (!plan.wish) return true;
  if (WishesWheel(plan)) return turns;
  if (SeatGameRules::Wishes(plan)) return !turns && result.freeSpins == 0;
  return !turns && SlotMachine::Fits(result, plan);
}

std::int32_t HouseMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kExtraSpins = 3;
  if (plan.wheel == wheel) return SlotMachine::FreeSpins(result, plan);
  return result.scatters >= kScattersForMoreSpins ? kExtraSpins : 0;
}

// ---- The wheels ----

Outcome HouseMachine::Turn(const Plan& plan, bool isSuper, Rng& rng) const {
  constexpr double kWeights[] = {0, 2, 10, 60, 130, 130, 220, 220, 160, 68};
  constexpr double kSuperWeights[] = {0, 3, 20, 90, 320, 320, 247};
  if (plan.Wishes("wheel")) {
    const auto first = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(0), 0, Upgrade));
    const auto second = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(1), SuperPot, SuperMansions));
    return {first, first == 0 || first == Upgrade ? second : 0};
  }
  if (const auto kind = std::int32_t(plan.wish ? plan.wish->Number() : 0); kind > Plain)
    return IsSuper(kind) ? Outcome{Upgrade, std::min(kind - 1, std::int32_t(SuperMansions))}
                         : Outcome{kind - Saws + SawGames, 0};
  Outcome drawn;
  const auto isOpen = [&] { return drawn.Kind() > 0 || plan.bet >= jackpots[std::size_t(drawn.Jackpot())].unlockBet; };
  if (!isSuper) {
    do drawn.wheel = rng.Draw(kWeights);
    while (drawn.wheel != Upgrade && !isOpen());
  }
  if (isSuper || drawn.wheel == Upgrade) {
    do drawn.super = rng.Draw(kSuperWeights);
    while (!isOpen());
  }
  return drawn;
}

void HouseMachine::BeginWheel(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Grid reels = GridOf(*result.window);
  const bool isGolden = std::ranges::any_of(
      reels, [](const auto& reel) { return std::ranges::count(reel, WolfHouses::kSuperBonus) > 0; });
  const Outcome outcome = Turn(plan, isGolden, rng);
  if (const std::int32_t kind = outcome.Kind(); kind > 0) {
    BeginFreeGames(answer, FreeGames(kSpins, plan.bet, *answer.themeInfo));
    BeginFreeGame(answer, kind, rng);
  }
  T3ZiriviZadeBonusGame own{.wheelResult = outcome.wheel, .superWheelResult = outcome.super};
  // The wheel still shows the multipliers from the previous reply.
  if (plan.last) own.jpMulti = OwnMessage<T3ZiriviZadeThemeInfo>(plan.last->themeInfo).jpMulti;
  TBonusGame bonus = BonusGame(plan);
  if (outcome.Kind() == 0) {
    TJpWin won = plan.jackpots->Win(outcome.Jackpot(), plan.bet);
    const auto marked = std::size_t(outcome.wheel - MinorPot);
    if (outcome.super == 0 && marked < own.jpMulti.size()) {
      won.jpMulti = own.jpMulti[marked];
      won.jpWin = won.jpWin * own.jpMulti[marked];
    }
    bonus.bonusWin = won.jpWin;
    bonus.jpWin.push_back(std::move(won));
  }
  BeginBonus(answer, std::move(bonus), own);
}

// ---- Free games ----

// Begins free games. Their kind says which cells get frames:
//   Plain: cells with a scatter
//   Saws: the cell of each saw, and all cells to its right
//   Mansions: the cells of each mansion
//   Hats: some random cells, and the cells next to them
void HouseMachine::BeginFreeGame(Rsp_Spin& answer, std::int32_t kind, Rng& rng) const {
  const Grid reels = GridOf(*answer.themeInfo->wheel);
  const int rows = RowsOf(kind);
  Grid levels(kReels, std::vector<int>(std::size_t(rows)));
  const auto raise = [&](Cell at, int level) {
    if (at.x >= 0 && at.x < kReels && at.y >= 0 && at.y < rows)
      levels[std::size_t(at.x)][std::size_t(at.y)] = std::max(level, levels[std::size_t(at.x)][std::size_t(at.y)]);
  };
  T3ZiriviZadeFreeGame own{.fgType = kind};
  if (kind == Plain) {
    for (int x = 0; x < kReels; ++x)
      for (int y = 0; y < rows; ++y)
        if (reels[std::size_t(x)][std::size_t(y)] == WolfHouses::kScatter) raise({x, y}, kStraw);
  } else if (kind == Saws || kind == Saws + 3) {
    levels = WolfHouses::AfterSaws(reels, rows);
  } else if (IsOfMansions(kind)) {
    for (const Cell mansion : WolfHouses::Mansions(reels))
      for (const int row : WolfHouses::RowsOf(mansion, rows)) raise({mansion.x, row}, kBricks);
  } else {
    constexpr std::uint64_t kSymbols = 11;
    TWheelInfo hats;
    for (int x = 0; x < kReels; ++x) {
      TReelInfo reel;
      for (int y = 0; y < rows; ++y) reel.symbols.push_back(std::int32_t(rng() % kSymbols) + 1);
      hats.reels.push_back(std::move(reel));
    }
    for (int x = int(rng() % 2); x < kReels; x += 2) {
      const Cell at{x, int(rng() % std::uint64_t(rows))};
      const int level = int(rng() % 3);
      hats.reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] = kHat + level;
      for (const Cell way : {Cell{0, 0}, Cell{1, 0}, Cell{-1, 0}, Cell{0, 1}, Cell{0, -1}})
        raise({at.x + way.x, at.y + way.y}, level + kStraw);
    }
    own.hatItemList = std::move(hats);
  }
  Write(own.frameInfo, levels);
  answer.freeGame->msgBytes = msg::Serialize(own);
}

// Completes a free spin. Scatters improve the frames of their cells, from straw to wood to bricks.
void HouseMachine::GoOn(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::uint64_t kMovesOneIn = 8, kPaysOneIn = 10;
  constexpr int kTenths[] = {2, 3, 5, 5, 8, 10, 20};
  TFreeGame& game = *answer.freeGame;
  const auto before = OwnMessage<T3ZiriviZadeFreeGame>(answer.freeGame);
  T3ZiriviZadeFreeGame own{.fgType = before.fgType};
  Grid levels = GridOf(before.frameInfo);
  const auto raise = [&](Cell at) {
    int& level = levels[std::size_t(at.x)][std::size_t(at.y)];
    level = IsOfMansions(own.fgType) ? int(kBricks) : Raised(level);
  };
  std::vector<Cell> landed;
  const Grid reels = GridOf(*result.window);
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < RowsOf(own.fgType); ++y)
      if (reels[std::size_t(x)][std::size_t(y)] == WolfHouses::kScatter) landed.push_back({x, y});
  std::ranges::for_each(landed, raise);
  for (const Cell at : landed) {
    const bool isFirst = at == landed.front();
    if (plan.wish ? isFirst && plan.Wishes("move") : rng() % kMovesOneIn == 0) {
      std::vector<Cell> growing;  // cells whose frames can still be improved
      for (int x = 0; x < kReels; ++x)
        for (int y = 0; y < RowsOf(own.fgType); ++y)
          if (Cell{x, y} != at && levels[std::size_t(x)][std::size_t(y)] < kBricks) growing.push_back({x, y});
      if (!growing.empty()) {
        const Cell to = growing[rng() % growing.size()];
        own.frameTrans.push_back(T3ZiriviZadeFrameTrans{.oldPos = PositionOf(at), .newPos = PositionOf(to)});
        raise(to);
      }
    }
    if (plan.wish ? isFirst && plan.Wishes("extra") : rng() % kPaysOneIn == 0) {
      const std::int64_t tenths = plan.wish ? plan.wish->Number(0, 10) : kTenths[rng() % std::size(kTenths)];
      own.extraWin.push_back(T3ZiriviZadeExtraWin{.pos = PositionOf(at), .win = plan.bet * tenths / 10});
    }
  }
  Write(own.frameInfo, levels);
  if (game.freeSpins == 0) FillHouses(game, own, plan, rng);
  game.msgBytes = msg::Serialize(own);
}

void HouseMachine::FillHouses(TFreeGame& game, T3ZiriviZadeFreeGame& own, const Plan& plan, Rng& rng) const {
  Grid prizes = GridOf(own.frameInfo);
  bool isWished = plan.Wishes("house");
  for (std::vector<int>& column : prizes)
    for (int& cell : column) {
      if (cell == kNoFrame) continue;
      cell = std::exchange(isWished, false) ? int(plan.wish->Number(0, 10)) : PrizeOf(cell, plan.bet, rng);
      if (const HousePrize prize = WolfHouses::PrizeOf(cell); prize.jackpot >= 0)
        game.jpWin.push_back(plan.jackpots->Win(prize.jackpot, plan.bet));
    }
  Write(own.frameReward, prizes);
}

int HouseMachine::PrizeOf(int level, std::int64_t bet, Rng& rng) const {
  constexpr int kTenths[][8] = {{1, 1, 1, 2, 3, 3, 5, 8}, {3, 3, 5, 5, 8, 8, 15, 20}, {8, 10, 10, 15, 15, 20, 30, 50}};
  constexpr std::uint64_t kOneIn[] = {500, 160, 54};
  constexpr double kJackpots[] = {800, 180, 15, 4, 1};
  constexpr int kMarks[] = {0, 0, 0, 0, 0, 20, 20, 30, 50};
  if (rng() % kOneIn[level - kStraw] != 0) return kTenths[level - kStraw][rng() % 8];
  const std::int32_t jackpot = rng.Draw(kJackpots);
  if (bet < jackpots[std::size_t(jackpot)].unlockBet) return 1001;
  return 1001 + jackpot + (jackpot < 2 ? kMarks[rng() % std::size(kMarks)] : 0);
}

// ---- The reply ----

void HouseMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::int32_t kMarks[] = {1, 1, 1, 2, 2, 3, 5};
  if (answer.curFeature == FEATURE_FREE_GAME) return GoOn(answer, plan, result, rng);
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  T3ZiriviZadeThemeInfo own;
  for (int i = 0; i < 3; ++i) own.jpMulti.push_back(kMarks[rng() % std::size(kMarks)]);
  answer.themeInfo->msgBytes = msg::Serialize(own);
  if (result.freeSpins > 0) return BeginFreeGame(answer, Plain, rng);
  if (CountBonus(result) >= kSymbolsForWheel) BeginWheel(answer, plan, result, rng);
}

std::int64_t HouseMachine::Won(const Rsp_Spin& answer) const {
  if (answer.curFeature != FEATURE_FREE_GAME) return answer.themeInfo->baseWin;
  const TFreeGame& game = *answer.freeGame;
  const auto own = OwnMessage<T3ZiriviZadeFreeGame>(answer.freeGame);
  std::int64_t won = game.baseWin;
  for (const auto& extra : own.extraWin) won += extra->win;
  std::size_t jackpots = 0;
  for (const std::vector<int>& column : GridOf(own.frameReward))
    for (const int code : column) {
      const HousePrize prize = WolfHouses::PrizeOf(code);
      won += prize.jackpot < 0 ? game.bet * prize.tenths / 10 : game.jpWin.at(jackpots++)->jpWin * prize.times;
    }
  return won;
}

}  // namespace

namespace Theme10019 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<HouseMachine>(); }
}  // namespace Theme10019

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1028.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10028/feast.h"

using namespace Slot2;
using namespace Feast;

namespace {

enum FreeKind : std::int32_t { OneBoard = 1, BothBoards };

struct Found {
  Grid reels;     // symbols of both boards; each red coin is copied to the other board
  Cells frames;   // cells on which a coin has landed; each gets a frame
  int spins = 0;  // number of spins since framed cells last turned wild
  bool turnsWild = false;
  bool Begins(int board) const { return Feast::CoinsOn(reels, board) >= kCoinsForRespin; }
  bool HasRespin() const { return Begins(0) || Begins(1); }
};

template <class Rows>
auto RowFor(Rows& rows, std::int64_t bet) {
  return std::ranges::find_if(rows, [&](const auto& row) { return row->bet == bet; });
}

// Two boards, one above the other.
//   - A coin puts a frame around its cell. In every tenth spin, and in free spins, framed cells turn wild.
//   - Six coins on a board win a respin.
//   - Three baskets, the scatter symbols, win free games.
class FeastMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    const bool isAlone = OwnMessage<TThanksGivingFreeGame>(last.freeGame).fgType == OneBoard;
    plan.wheel = isAlone ? kStripsOfOne : freeWheel;
    plan.lines = isAlone ? freeWheel : wheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  static constexpr std::int32_t kStripsOfOne = 1012;

  // Results that tests can wish for:
  //   "frames 10 8"       the tenth spin, in which framed cells turn wild, with 8 more frames
  //   "red 3"             three red coins land on the upper board
  //   "turkeys 3"         turkeys, symbols as tall as a reel, land on three reels of each board
  //   "respin 3"          a respin of this `Kind`
  //   "respin jackpot 2"  a respin that wins this jackpot
  //   "free game 1"       free games on one board
  //   "both"              free games after a respin
  std::vector<std::string> OwnWishes() const override {
    return {"frames", "red", "turkeys", "respin", "respin jackpot", "both"};
  }
  static int WishedRespin(const Plan& plan) {
    if (plan.Wishes("respin")) return int(std::clamp<std::int64_t>(plan.wish->Number(0, UpperAlone), 1, Together));
    return plan.Wishes("respin jackpot") || plan.Wishes("both") ? int(UpperAlone) : 0;
  }
  bool IsBase(const Plan& plan) const { return plan.wheel == wheel; }

  int DrawCoin(std::int64_t bet, Rng& rng) const;
  void PutTurkeys(Result& result, const Plan& plan, Rng& rng) const;
  void PutBaskets(Result& result, int board, const Plan& plan, Rng& rng) const;
  void PutCoins(Result& result, int board, const Plan& plan, Rng& rng) const;
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  void BeginFreeGames(Rsp_Spin& answer) const;
  Courses Play(int kind, Courses courses, const Plan& plan, Rng& rng) const;
  void BeginRespin(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const;
};

const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }

// ---- The reels ----

int FeastMachine::DrawCoin(std::int64_t bet, Rng& rng) const {
  constexpr int kTenths[] = {2, 3, 4, 5, 5, 6, 8, 10, 10, 15, 20};
  constexpr std::uint64_t kOneIn[] = {90, 350, 2000, 25000}, kRedOneIn = 6;
  for (std::size_t i = 0; i < std::size(kOneIn); ++i)
    if (bet >= jackpots[i].unlockBet && rng() % kOneIn[i] == 0) return kFirstJackpot + int(i);
  return (rng() % kRedOneIn == 0 ? kRedCoin : kCoin) + kTenths[rng() % std::size(kTenths)];
}

// Puts turkeys on the reels. A turkey is as tall as a reel, and may land with only some of its parts visible.
void FeastMachine::PutTurkeys(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 8;
  for (std::size_t x = 0; x < result.window->reels.size(); ++x) {
    const bool isWished = plan.Wishes("turkeys");
    const bool comes = isWished ? std::int64_t(x % kReels) < plan.wish->Number(0, 3) : rng() % kOneIn == 0;
    if (!comes) continue;
    const int top = isWished ? int(x / kReels) : int(rng() % (2 * kRows - 1)) - (kRows - 1);
    const auto put = [&](TWheelInfo& rows, int first) {
      std::vector<std::int32_t>& symbols = rows.reels[x]->symbols;
      for (int i = 0; i < int(symbols.size()); ++i)
        if (const int part = first + i - top + 1; IsPart(part)) symbols[std::size_t(i)] = part;
    };
    put(*result.above, -1);
    put(*result.window, 0);
    put(*result.below, kRows);
  }
}

void FeastMachine::PutBaskets(Result& result, int board, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 13, kBlueOneIn = 5;
  const bool isWished = (plan.Wishes("free game") || plan.Wishes("both")) && board == 0;
  for (int x = 0; x < kReels; ++x) {
    const bool comes = isWished ? x % 2 == 0 : !plan.wish && rng() % kOneIn == 0;
    const bool isBlue = isWished && plan.wish->Number() > 0 ? plan.wish->Number() != OneBoard : rng() % kBlueOneIn == 0;
    if (!comes) continue;
    const Cell at{board * kReels + x, int(rng() % kRows)};
    // doesn't replace a part of a turkey, a symbol as tall as a reel
    if (!isWished && IsPart(SymbolAt(*result.window, at))) continue;
    SymbolAt(*result.window, at) = isBlue ? kBlueBasket : kBasket;
  }
}

// Puts a random number of coins on a board. Six or more win a respin.
void FeastMachine::PutCoins(Result& result, int board, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kBaseOneIn = 35, kFreeOneIn = 21, kAlmostOneIn = 70, kRespinOneIn = 330;
  Cells places;
  for (int x = board * kReels; x < (board + 1) * kReels; ++x)
    for (int y = 0; y < kRows; ++y)
      if (const int symbol = SymbolAt(*result.window, {x, y}); !IsBasket(symbol) && !IsPart(symbol))
        places.push_back({x, y});
  std::ranges::shuffle(places, rng);
  std::size_t count = 0;
  for (std::size_t i = 0; i < places.size(); ++i) count += rng() % (IsBase(plan) ? kBaseOneIn : kFreeOneIn) == 0;
  if (rng() % kAlmostOneIn == 0) count = 4 + rng() % 2;
  if (rng() % kRespinOneIn == 0) count = kCoinsForRespin + rng() % 3;
  if (plan.wish) {
    const int respin = WishedRespin(plan);
    count = respin != 0 && PlaysFirst(respin, board) ? std::size_t(kCoinsForRespin) : 0;
    if (plan.Wishes("red") && board == 0) count = std::size_t(std::max<std::int64_t>(plan.wish->Number(0, 1), 0));
  }
  for (std::size_t i = 0; i < std::min(count, places.size()); ++i) {
    int coin = DrawCoin(plan.bet, rng);
    if (plan.Wishes("red")) coin = kRedCoin + 10;
    if (plan.Wishes("respin jackpot") && i == 0)
      coin = kFirstJackpot + int(std::clamp<std::int64_t>(plan.wish->Number(), 0, kJackpots - 1));
    SymbolAt(*result.window, places[i]) = coin;
  }
}

void FeastMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Found found;
  const int shown = int(result.window->reels.size()) / kReels;
  PutTurkeys(result, plan, rng);
  for (int board = 0; board < shown; ++board) {
    if (IsBase(plan)) PutBaskets(result, board, plan, rng);
    PutCoins(result, board, plan, rng);
  }
  if (!IsBase(plan)) {
    found.turnsWild = true;
    found.frames = CellsIn(OwnMessage<TThanksGivingFreeGame>(plan.last->freeGame).wildPos);
  } else if (plan.last) {
    const auto info = OwnMessage<TThanksGivingThemeInfo>(plan.last->themeInfo);
    if (const auto row = RowFor(info.spinTimes, plan.bet); row != info.spinTimes.end())
      found.spins = (*row)->curSpinTimes;
    found.spins = found.spins % kSpinsToWild + 1;
    const auto frames = RowFor(info.wildPos, plan.bet);
    if (found.spins > 1 && frames != info.wildPos.end()) found.frames = CellsIn((*frames)->curWildPos);
  }
  if (plan.Wishes("frames")) {
    if (IsBase(plan)) found.spins = int(std::clamp<std::int64_t>(plan.wish->Number(0, kSpinsToWild), 1, kSpinsToWild));
    for (std::int64_t i = 0; i < plan.wish->Number(1, 8); ++i)
      Add(found.frames, {{int(rng() % result.window->reels.size()), int(rng() % kRows)}});
  }
  found.turnsWild = found.turnsWild || found.spins == kSpinsToWild;
  found.reels = WithCopies(GridOf(*result.window));
  for (int x = 0; x < int(found.reels.size()); ++x)
    for (int y = 0; y < kRows; ++y)
      if (IsCoin(found.reels[std::size_t(x)][std::size_t(y)])) Add(found.frames, {{x, y}});
  result.own = std::move(found);
}

// Calculates the wins with the final symbols, after coins were copied and cells have turned wild.
void FeastMachine::EvaluateWins(Result& result, const Plan& plan) const {
  const Found& found = FoundIn(result);
  const msg::Sub<TWheelInfo> shown = result.window;
  TWheelInfo judged;
  for (const std::vector<int>& column : found.reels) {
    TReelInfo reel{.symbols = column};
    for (std::int32_t& symbol : reel.symbols)
      if (IsPart(symbol)) symbol = kParts;
    judged.reels.push_back(std::move(reel));
  }
  result.window = std::move(judged);
  if (found.turnsWild)
    for (const Cell at : found.frames) SymbolAt(*result.window, at) = kWild;
  SlotMachine::EvaluateWins(result, plan);
  result.window = shown;
}

std::int32_t FeastMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kSpins = 8;
  const Grid& reels = FoundIn(result).reels;
  return IsBase(plan) && (BasketsOn(reels, 0) >= kBasketsForFreeGames || BasketsOn(reels, 1) >= kBasketsForFreeGames)
             ? kSpins
             : 0;
}

bool FeastMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish) return true;
  const Found& found = FoundIn(result);
  if (const int respin = WishedRespin(plan))
    return (found.reels.size() <= kReels || found.Begins(1) == PlaysFirst(respin, 1)) &&
           (found.Begins(0) == PlaysFirst(respin, 0)) && (plan.Wishes("both") == (result.freeSpins > 0));
  if (found.HasRespin()) return false;
  if (plan.Wishes("frames") || plan.Wishes("red") || plan.Wishes("turkeys")) return true;
  return (plan.Wishes("nothing") && found.turnsWild) || SlotMachine::Fits(result, plan);
}

// ---- Features ----

void FeastMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Found& found = FoundIn(result);
  answer.bonusGame = TBonusGame{};
  if (IsBase(plan)) {
    auto info = plan.last ? OwnMessage<TThanksGivingThemeInfo>(plan.last->themeInfo) : TThanksGivingThemeInfo();
    std::erase_if(info.spinTimes, [&](const auto& row) { return row->bet == plan.bet; });
    std::erase_if(info.wildPos, [&](const auto& row) { return row->bet == plan.bet; });
    info.spinTimes.push_back(TSpinTimes{.bet = plan.bet, .curSpinTimes = found.spins});
    TWildPos frames{.bet = plan.bet};
    frames.curWildPos = ListOf(found.frames);
    info.wildPos.push_back(std::move(frames));
    answer.themeInfo->msgBytes = msg::Serialize(info);
    answer.freeGame.ensure();
    if (result.freeSpins > 0) BeginFreeGames(answer);
  } else {
    TThanksGivingFreeGame own{.fgType = OwnMessage<TThanksGivingFreeGame>(plan.last->freeGame).fgType};
    own.wildPos = ListOf(found.frames);
    answer.freeGame->msgBytes = msg::Serialize(own);
  }
  if (found.HasRespin()) BeginRespin(answer, plan, found, rng);
}

// Begins free games on the board that has won them. Free games are on both boards in two cases:
//   - both boards have won
//   - a winning basket is blue
void FeastMachine::BeginFreeGames(Rsp_Spin& answer) const {
  TFreeGame& game = *answer.freeGame;
  const Grid reels = GridOf(*answer.themeInfo->wheel);
  int winning = -1;
  bool isBoth = false;
  for (int board = 0; board < kBoards; ++board) {
    if (BasketsOn(reels, board) < kBasketsForFreeGames) continue;
    isBoth = isBoth || winning >= 0;
    winning = board;
    for (int x = board * kReels; x < (board + 1) * kReels; ++x)
      isBoth = isBoth || std::ranges::count(reels[std::size_t(x)], int(kBlueBasket)) != 0;
  }
  game.msgBytes = msg::Serialize(TThanksGivingFreeGame{.fgType = isBoth ? BothBoards : OneBoard});
  if (isBoth) return;
  const auto cut = [&](const msg::Sub<TWheelInfo>& all) {
    TWheelInfo reels;
    for (int x = winning * kReels; x < (winning + 1) * kReels; ++x) reels.reels.push_back(all->reels[std::size_t(x)]);
    return reels;
  };
  game.wheel = cut(game.wheel), game.upWheel = cut(game.upWheel), game.downWheel = cut(game.downWheel);
}

// ---- The respin ----

Courses FeastMachine::Play(int kind, Courses courses, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 26, kRespinsToBell = 3;
  const int bellAt = int(rng() % kRespinsToBell);
  for (int respin = 0;; ++respin) {
    const State state = StateAt(kind, courses, respin);
    if (state[0].left == 0 && state[1].left == 0) return courses;
    for (int board = 0; board < kBoards; ++board) {
      if (state[std::size_t(board)].left == 0) continue;
      std::vector<Grid>& course = courses[std::size_t(board)];
      Grid next = course.back();
      std::vector<int*> open;
      for (std::vector<int>& column : next)
        for (int& cell : column) {
          if (cell == kBell) cell = 0;
          if (cell == 0) open.push_back(&cell);
        }
      if (open.empty()) continue;  // the board is full
      for (int* const cell : open)
        if (rng() % kOneIn == 0) *cell = DrawCoin(plan.bet, rng);
      const bool rings = kind == (board == 0 ? UpperFirst : LowerFirst) && respin == bellAt;
      if (rings && !open.empty()) *open[rng() % open.size()] = kBell;
      course.push_back(std::move(next));
    }
  }
}

void FeastMachine::BeginRespin(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const {
  constexpr std::uint64_t kOpensOneIn = 3;
  Courses courses;
  for (std::size_t board = 0; board < kBoards; ++board) {
    Grid first(kReels, std::vector<int>(kRows));
    for (std::size_t x = 0; x < kReels && board * kReels + x < found.reels.size(); ++x)
      for (std::size_t y = 0; y < kRows; ++y)
        if (const int symbol = found.reels[board * kReels + x][y]; IsCoin(symbol)) first[x][y] = symbol;
    courses[board] = {std::move(first)};
  }
  const bool opens =
      plan.wish ? plan.wish->Number() == UpperFirst || plan.wish->Number() == LowerFirst : rng() % kOpensOneIn == 0;
  const int kind = found.Begins(0) && found.Begins(1) ? int(Together)
                   : found.Begins(0)                  ? int(opens ? UpperFirst : UpperAlone)
                                                      : int(opens ? LowerFirst : LowerAlone);
  courses = Play(kind, std::move(courses), plan, rng);

  TBonusGame game = BonusGame(plan);
  for (int board = 0; board < kBoards; ++board)
    for (const std::vector<int>& column : courses[std::size_t(board)].back())
      for (const int symbol : column) {
        if (!IsCoin(symbol) || !IsPaid(kind, board)) continue;
        const Coin coin = CoinOf(symbol);
        game.bonusWin = game.bonusWin + plan.bet * coin.tenths / 10;
        if (coin.jackpot < 0) continue;
        plan.jackpots->WinIn(game, coin.jackpot, plan.bet);
      }
  TThanksGivingBonusGame own{.reSpinType = kind};
  own.themeReSpinUp = BoardsOf(courses[0]);
  own.themeReSpinDown = BoardsOf(courses[1]);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10028 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<FeastMachine>(); }
}  // namespace Theme10028

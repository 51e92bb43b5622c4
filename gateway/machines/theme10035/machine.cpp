#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1035.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10035/pride.h"

using namespace Slot2;
using namespace Pride;

namespace {

struct Found {
  std::vector<int> crowns;  // rows of the first reel in which a crowned lion appears
  int basket = -1;          // number of the basket that gets a free game; -1: none
  int wheel = 0;            // sector on which the wheel stops; 0: the wheel doesn't turn
  int games = -1;           // number of the basket whose free games begin; -1: none
};

// Features:
//   - Each of four baskets counts free games. A flower on the fourth reel adds a game to a basket.
//   - Two mangos, the scatters, and a flower win the free games in the flower's basket.
//   - Two mangos and a jeep turn a wheel.
//   - In free games, lions on the first reels are copied to further boards, whose other reels spin again.
class PrideMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that tests can wish for:
  //   "flower 2"     a flower adds a free game to basket 2
  //   "free game 3"  the free games of basket 3
  //   "super 1"      the super free games of basket 1
  //   "wheel 3"      the wheel stops on sector 3
  //   "boards 2"     in free games, lions land on the first two reels
  std::vector<std::string> OwnWishes() const override { return {"flower", "super", "boards", "wheel"}; }
  static bool WishesGames(const Plan& plan) { return plan.Wishes("free game") || plan.Wishes("super"); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void ArrangeBase(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void ArrangeFree(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  TheLionTNGEffInfo BasketsAt(const Plan& plan) const;
  bool IsLit(const Plan& plan, int basket, std::int32_t games) const {
    return plan.bet >= levels.front() && games >= kSpins[std::size_t(basket)] + kGamesToLight;
  }
  std::int64_t WinOn(const Grid& board, std::int64_t bet) const;
  Grid Respin(Grid board, int staying, Rng& rng) const;
  void CompleteBase(Rsp_Spin& answer, const Plan& plan, const Found& found) const;
  void CompleteFree(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const;
};

const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }

// ---- The reels ----

void PrideMachine::ArrangeBase(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kMangoOneIn = 7, kFlowerOneIn = 15, kJeepOneIn = 9, kWinsOneIn = 10;
  constexpr double kFlowers[] = {56, 28, 13, 3}, kWheel[] = {0, 27, 20, 0.4, 20, 27, 0.4};
  const bool isWished = WishesGames(plan) || plan.Wishes("wheel");
  int mangos = 0;
  for (int x = 0; x < kFlowerReel; ++x) {
    if (mangos == 2 || (plan.wish ? !isWished || x == 1 : rng() % kMangoOneIn != 0)) continue;
    SymbolAt(*result.window, {x, int(rng() % kRows)}) = kMango;
    ++mangos;
  }
  const bool hasFlower =
      plan.wish ? WishesGames(plan) || plan.Wishes("flower") : rng() % (mangos < 2 ? kFlowerOneIn : kWinsOneIn) == 0;
  const bool hasJeep = plan.wish ? plan.Wishes("wheel") : !hasFlower && rng() % kJeepOneIn == 0;
  if (!hasFlower && !hasJeep) return;
  if (hasFlower)
    found.basket =
        plan.wish ? int(std::clamp<std::int64_t>(plan.wish->Number(0, 1), 1, kBaskets)) - 1 : rng.Draw(kFlowers);
  SymbolAt(*result.window, {kFlowerReel, int(rng() % kRows)}) = hasJeep ? kJeep : kFirstFlower + found.basket;
  if (mangos < 2) return;
  if (hasFlower) found.games = found.basket;
  if (!hasJeep) return;
  found.wheel = plan.wish ? int(std::clamp<std::int64_t>(plan.wish->Number(0, 3), 1, 6)) : rng.Draw(kWheel);
  const bool isLocked = plan.bet < jackpots.front().unlockBet && !plan.wish;
  if (IsJackpot(found.wheel) && isLocked) found.wheel = 1;
  if (!IsJackpot(found.wheel)) found.games = BasketOnWheel(found.wheel);
}

void PrideMachine::ArrangeFree(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  const auto own = OwnMessage<TheLionFreeGame>(plan.last->freeGame);
  const int lions = plan.Wishes("boards") ? int(std::clamp<std::int64_t>(plan.wish->Number(0, 2), 1, kReels)) : 0;
  for (int x = 0; x < lions; ++x) SymbolAt(*result.window, {x, int(rng() % kRows)}) = x == 0 ? kCrowned : kLion;
  if (own.fgType != 1) return;
  // In super games, another symbol of the first reel becomes a crowned lion, too.
  std::vector<int> rows;
  for (int row = 0; row < kRows; ++row)
    if (SymbolAt(*result.window, {0, row}) != kCrowned) rows.push_back(row);
  if (!rows.empty()) found.crowns = {rows[rng() % rows.size()]};
}

void PrideMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Found found;
  if (plan.wheel == wheel)
    ArrangeBase(result, found, plan, rng);
  else
    ArrangeFree(result, found, plan, rng);
  result.own = found;
}

// Calculates the wins. Crowned lions count as plain lions.
void PrideMachine::EvaluateWins(Result& result, const Plan& plan) const {
  const msg::Sub<TWheelInfo> shown = result.window;
  TWheelInfo judged;
  for (std::vector<int>& column : WithCrowns(GridOf(*shown), FoundIn(result).crowns)) {
    std::ranges::replace(column, kCrowned, kLion);
    judged.reels.push_back(TReelInfo{.symbols = std::move(column)});
  }
  result.window = std::move(judged);
  SlotMachine::EvaluateWins(result, plan);
  result.window = shown;
}

// Returns the multiplier of a win: the sum of the multipliers of its wilds.
std::int32_t PrideMachine::Times(const Result& result, std::span<const Cell> cells) const {
  std::int32_t times = 0;
  for (const Cell at : cells)
    if (const int own = TimesOf(result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)]); own > 1)
      times += own;
  return std::max(times, 1);
}

std::int32_t PrideMachine::FreeSpins(const Result& result, const Plan& plan) const {
  const Found& found = FoundIn(result);
  if (found.games < 0) return 0;
  return BasketsAt(plan).remainTime[std::size_t(found.games)] + (found.basket == found.games);
}

bool PrideMachine::Fits(const Result& result, const Plan& plan) const {
  const Found& found = FoundIn(result);
  if (!plan.wish) return true;
  if (plan.Wishes("wheel")) return found.wheel != 0 || plan.wheel != wheel;
  if (plan.Wishes("flower") || plan.Wishes("boards") || plan.Wishes("super")) return true;
  return SlotMachine::Fits(result, plan);
}

// ---- The baskets ----

TheLionTNGEffInfo PrideMachine::BasketsAt(const Plan& plan) const {
  TheLionTNGEffInfo baskets{.bet = plan.bet};
  if (plan.last)
    for (const auto& row : OwnMessage<TheLionThemeInfo>(plan.last->themeInfo).effRemainTime)
      if (row->bet == plan.bet) baskets.remainTime = row->remainTime, baskets.exLevel = row->exLevel;
  if (baskets.remainTime.size() != kBaskets) baskets.remainTime.assign(kSpins.begin(), kSpins.end());
  baskets.exLevel.resize(kBaskets);
  return baskets;
}

void PrideMachine::CompleteBase(Rsp_Spin& answer, const Plan& plan, const Found& found) const {
  TheLionTNGEffInfo baskets = BasketsAt(plan);
  if (found.basket >= 0) {
    std::int32_t& games = baskets.remainTime[std::size_t(found.basket)];
    ++games;
    baskets.exLevel[std::size_t(found.basket)] = IsLit(plan, found.basket, games);
  }
  answer.freeGame.ensure();
  if (found.games >= 0) {
    const auto basket = std::size_t(found.games);
    const bool isSuper = baskets.exLevel[basket] > 0 || plan.Wishes("super");
    answer.freeGame->msgBytes = msg::Serialize(TheLionFreeGame{.type = found.games + 1, .fgType = isSuper ? 1 : 0});
    baskets.remainTime[basket] = kSpins[basket];
    baskets.exLevel[basket] = 0;
  }
  auto info = plan.last ? OwnMessage<TheLionThemeInfo>(plan.last->themeInfo) : TheLionThemeInfo();
  std::erase_if(info.effRemainTime, [&](const auto& row) { return row->bet == plan.bet; });
  info.effRemainTime.push_back(std::move(baskets));
  answer.themeInfo->msgBytes = msg::Serialize(info);
  if (found.wheel == 0) return;
  TBonusGame game = BonusGame(plan);
  if (IsJackpot(found.wheel)) {
    game.jpWin.push_back(plan.jackpots->Win(0, plan.bet));
    game.bonusWin = game.jpWin.back()->jpWin;
  }
  TheLionBonusGame own;
  own.wheel = {found.wheel};
  BeginBonus(answer, std::move(game), own);
}

// ---- Further boards ----

std::int64_t PrideMachine::WinOn(const Grid& board, std::int64_t bet) const {
  constexpr int kFewest = 3;
  const int reels = FilledReels(board);
  if (reels < kFewest) return 0;
  std::int64_t ways = 1, times = 0;
  for (int x = 0; x < reels; ++x) {
    const std::vector<int>& column = board[std::size_t(x)];
    ways *= std::int64_t(column.size()) - std::ranges::count(column, 0);
    for (const int symbol : column) times += TimesOf(symbol) > 1 ? TimesOf(symbol) : 0;
  }
  return Pay(bet, pays.at(kLion)[std::size_t(reels - kFewest)] * ways * std::max<std::int64_t>(times, 1));
}

Grid PrideMachine::Respin(Grid board, int staying, Rng& rng) const {
  constexpr std::uint64_t kLionOneIn = 16, kWildOneIn = 40;
  constexpr int kWilds[] = {1001, 1001, 1001, 1002, 1002, 1003, 1005, 1010};
  for (std::size_t x = std::size_t(staying); x < board.size(); ++x)
    for (int& cell : board[x])
      cell = rng() % kLionOneIn == 0 ? kCrowned : rng() % kWildOneIn == 0 ? kWilds[rng() % std::size(kWilds)] : 0;
  return board;
}

// Completes a free spin. Lions on the first two reels add further boards.
void PrideMachine::CompleteFree(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const {
  constexpr int kFewest = 2;
  const auto before = OwnMessage<TheLionFreeGame>(plan.last->freeGame);
  TFreeGame& game = *answer.freeGame;
  TheLionFreeGame own{.type = before.type, .fgType = before.fgType};
  own.reel1Pos = found.crowns;
  const Grid reels = WithCrowns(GridOf(*game.wheel), found.crowns);
  const int staying = LionReels(reels);
  if (LeadsOn(reels) && staying >= kFewest)
    for (int i = 0; i < before.type; ++i) {
      const Grid board = Respin(StayingOn(reels), staying, rng);
      TheLionTWheel cells;
      for (const std::vector<int>& column : board) cells.row.insert(cells.row.end(), column.begin(), column.end());
      own.chessboards.push_back(std::move(cells));
      own.winFg.push_back(WinOn(board, plan.bet));
      game.baseWin = game.baseWin + own.winFg.back();
    }
  game.msgBytes = msg::Serialize(own);
}

void PrideMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.bonusGame = TBonusGame{};
  if (plan.wheel == wheel)
    CompleteBase(answer, plan, FoundIn(result));
  else
    CompleteFree(answer, plan, FoundIn(result), rng);
}

}  // namespace

namespace Theme10035 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<PrideMachine>(); }
}  // namespace Theme10035

#include "gateway/machines/theme10021/luck_game.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/Theme1021.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10021/tunnels.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kTunnel = 2011, kScatter = 2001, kLastPlain = 9, kGrand = 4;
// kStays: number of spins for which tunnels, a kind of symbol, stay on their cells.
constexpr int kReels = 5, kStays = 3;

struct Found {
  Cells tunnels;
  std::optional<Cell> landed;
  std::vector<int> coins;  // coins that land in tunnels, and pay
  std::int32_t games = 0, rows = 0;
  bool isGrand = false;  // true if the player wins the jackpot GRAND instead of free games
};

// Features:
//   - A tunnel is a symbol that stays on its cell for some spins. Coins pay only if they land in a tunnel.
//   - Three wheel symbols win free games. A wheel decides how many there are, and how many rows the reels have.
class MineMachine : public SlotMachine {
 public:
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    const std::int32_t rows = OwnMessage<TMineCarFreeGame>(last.freeGame).wheelInterResult;
    plan.wheel = freeWheel + (rows == 6 ? 1 : rows == 8 ? 2 : 0);
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  const TableGame* CommonGame() const override { return &luckGame_; }

 private:
  const LuckGame luckGame_;
  // Results that tests can wish for:
  //   "tunnel 2 3"   a tunnel, a symbol that swallows coins, lands on reel 2, in row 3
  //   "swallow 4"    four coins land in a tunnel
  //   "swallow 2 3"  two coins land in a tunnel; the last one has jackpot 3
  //   "wheel 12 6"   the wheel wins 12 free games on 6 rows
  //   "grand"        the wheel wins the jackpot GRAND
  //   "more 5"       in free games, five more are won
  //   "tickets 3"    three tickets land, and win a place in the table-wide game
  //   "table game"   tickets win all places in the table-wide game
  std::vector<std::string> OwnWishes() const override {
    return {"tunnel", "swallow", "wheel", "grand", "more", SeatGameRules::kTickets, SeatGameRules::kAll};
  }

  bool IsFree(const Plan& plan) const { return plan.wheel != wheel; }
  static bool WishesGrand(const Plan& plan) {
    return plan.Wishes("grand") || (plan.Wishes("jackpot") && plan.wish->Number() == kGrand);
  }
  static bool WishesCoins(const Plan& plan) {
    return plan.Wishes("swallow") || (plan.Wishes("jackpot") && !WishesGrand(plan));
  }
  Cells TunnelsBefore(const Plan& plan) const;
  int DrawCoin(std::int64_t bet, Rng& rng) const;
  void DrawWheel(Found& found, const Plan& plan, Rng& rng) const;
  void LandTunnel(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void FillTunnels(Result& result, const Found& found, const Plan& plan, Rng& rng) const;

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  template <class Game>
  void Pay(Game& game, const Found& found, const Plan& plan) const;
};

Found& FoundIn(SlotMachine::Result& result) { return std::any_cast<Found&>(result.own); }
const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }

// ---- Tunnels ----

// Returns a grid with 1 in each cell that has a tunnel.
TWheelInfo DialOf(const Cells& tunnels) {
  TWheelInfo dial;
  for (int x = 0; x < kReels; ++x) dial.reels.push_back(TReelInfo{.symbols = std::vector<std::int32_t>(kReels)});
  for (const Cell at : tunnels) SymbolAt(dial, at) = 1;
  return dial;
}

Cells MineMachine::TunnelsBefore(const Plan& plan) const {
  if (!plan.last) return {};
  if (IsFree(plan)) return CellsIn(OwnMessage<TMineCarFreeGame>(plan.last->freeGame).curEffGrid);
  for (const auto& row : OwnMessage<TMineCarThemeInfo>(plan.last->themeInfo).effDial)
    if (row->bet == plan.bet && row->remainTime > 0) return CellsOf(*row->corEffDial, 1);
  return {};
}

// Sometimes adds a tunnel, on a reel without one.
void MineMachine::LandTunnel(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  const std::uint64_t oneIn = IsFree(plan) ? 6 : 11;
  Cell at{int(rng() % kReels), int(rng() % result.window->reels.front()->symbols.size())};
  if (plan.Wishes("tunnel")) at = {int(plan.wish->Number(0, 2)), int(plan.wish->Number(1, 2))};
  if (plan.wish ? !plan.Wishes("tunnel") : rng() % oneIn != 0) return;
  if (std::ranges::any_of(found.tunnels, [&](Cell tunnel) { return tunnel.x == at.x; })) return;
  if (at.x < 0 || at.x >= kReels || at.y < 0 || at.y >= int(result.window->reels.front()->symbols.size())) return;
  SymbolAt(*result.window, at) = kTunnel;
  found.landed = at;
}

int MineMachine::DrawCoin(std::int64_t bet, Rng& rng) const {
  constexpr int kTenths[] = {2, 3, 4, 5, 5, 8, 10, 10, 15, 20, 30};
  constexpr std::uint64_t kOneIn[] = {95, 245, 800, 3200, 45000};
  for (std::size_t i = 0; i < std::size(kOneIn); ++i)
    if (bet >= jackpots[i].unlockBet && rng() % kOneIn[i] == 0) return 21 + int(i);
  const int tenths = kTenths[rng() % std::size(kTenths)];
  // coins worth at least the bet have a different picture, and numbers from 4000 on
  return tenths + (tenths < 10 ? 3000 : 4000);
}

// A tunnel is a symbol in which coins can land. Puts coins into some of the tunnels.
void MineMachine::FillTunnels(Result& result, const Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kNextOneIn = 3;
  constexpr int kMaxCoins = 10;
  const std::uint64_t coinOneIn = IsFree(plan) ? 4 : 2;
  bool hasJackpot = false;
  for (const Cell at : found.tunnels) {
    int coins = 0;
    if (WishesCoins(plan))
      coins = at != found.tunnels.front() ? 0 : plan.Wishes("swallow") ? int(plan.wish->Number(0, 1)) : 1;
    else if (!plan.wish && rng() % coinOneIn == 0)
      for (coins = 1; rng() % kNextOneIn == 0;) ++coins;
    coins = std::min(coins, kMaxCoins);
    if (coins == 0) continue;
    std::vector<std::int32_t>& column = result.window->reels[std::size_t(at.x)]->symbols;
    std::vector<std::int32_t>& above = result.above->reels[std::size_t(at.x)]->symbols;
    for (std::int32_t& symbol : column)
      if (symbol == kScatter) symbol = kLastPlain;
    for (int i = 0; i < coins; ++i) {
      std::int32_t& place = i <= at.y ? column[std::size_t(at.y - i)] : above[above.size() - std::size_t(i - at.y)];
      do place = DrawCoin(plan.bet, rng);
      while (hasJackpot && MineCoinOf(place).jackpot >= 0);
      // The first number of the wish `swallow` is the number of coins, the second one a jackpot for the last coin.
      const std::size_t number = plan.Wishes("swallow") ? 1 : 0;
      if (i == coins - 1 && WishesCoins(plan) && plan.wish->numbers.size() > number)
        place = 21 + std::int32_t(plan.wish->Number(number));
      hasJackpot |= MineCoinOf(place).jackpot >= 0;
    }
  }
}

// ---- The reels ----

void MineMachine::DrawWheel(Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::pair<std::int32_t, int> kGames[] = {{8, 45}, {10, 30}, {12, 18}, {20, 7}};
  constexpr std::pair<std::int32_t, int> kRows[] = {{5, 50}, {6, 32}, {8, 18}};
  constexpr std::uint64_t kGrandOneIn = 400;
  found.games = rng.Draw(kGames), found.rows = rng.Draw(kRows);
  if (plan.Wishes("wheel")) found.games = int(plan.wish->Number(0, 8)), found.rows = int(plan.wish->Number(1, 5));
  found.isGrand = plan.wish ? WishesGrand(plan) && !IsFree(plan)
                            : !IsFree(plan) && plan.bet >= jackpots[kGrand].unlockBet && rng() % kGrandOneIn == 0;
}

void MineMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::size_t kRowsAbove = 15;
  constexpr std::uint64_t kCoinOneIn = 18;
  Found found{.tunnels = TunnelsBefore(plan)};
  DrawWheel(found, plan, rng);
  for (const auto& reel : result.above->reels) {
    reel->symbols.resize(kRowsAbove);
    for (std::int32_t& symbol : reel->symbols) symbol = std::int32_t(rng() % (kLastPlain + 1));
  }
  // Coins outside tunnels are only for show: they pay nothing.
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < int(result.window->reels[std::size_t(x)]->symbols.size()); ++y)
      if (std::int32_t& symbol = SymbolAt(*result.window, {x, y});
          symbol <= kLastPlain && std::ranges::count(found.tunnels, Cell{x, y}) == 0 && rng() % kCoinOneIn == 0)
        do symbol = DrawCoin(plan.bet, rng);
        while (MineCoinOf(symbol).jackpot >= 0);
  if (WishesCoins(plan) && found.tunnels.empty()) found.tunnels = {{2, 2}};
  FillTunnels(result, found, plan, rng);
  LandTunnel(result, found, plan, rng);
  // Puts tickets only on reels without a tunnel, because symbols above a tunnel may fall.
  if (!IsFree(plan))
    luckGame_.PutTickets(*result.window, plan, rng, [&](int symbol, Cell at) {
      return symbol <= kLastPlain && std::ranges::none_of(found.tunnels, [&](Cell tunnel) { return tunnel.x == at.x; });
    });
  result.own = std::move(found);
}

// Calculates the wins after coins have vanished in tunnels, and the symbols above have fallen.
void MineMachine::EvaluateWins(Result& result, const Plan& plan) const {
  Found& found = FoundIn(result);
  const msg::Sub<TWheelInfo> landed = result.window;
  result.window = msg::Clone(*landed);
  found.coins.clear();
  for (const Cell at : found.tunnels) {
    std::vector<int> above = result.above->reels[std::size_t(at.x)]->symbols;
    for (const int coin : Swallow(above, result.window->reels[std::size_t(at.x)]->symbols, at.y))
      found.coins.push_back(coin);
  }
  SlotMachine::EvaluateWins(result, plan);
  result.window = landed;
}

std::int32_t MineMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kMore[] = {5, 8, 12};
  constexpr std::size_t kNeededScatters = 3;
  const Found& found = FoundIn(result);
  if (result.scatters < kNeededScatters || found.isGrand) return 0;
  return IsFree(plan) ? kMore[std::min(result.scatters - kNeededScatters, std::size(kMore) - 1)] : found.games;
}

bool MineMachine::Fits(const Result& result, const Plan& plan) const {
  constexpr std::size_t kNeededScatters = 3;
  if (!plan.wish) return true;
  if (FoundIn(result).isGrand) return result.scatters >= kNeededScatters;
  if (plan.Wishes("tunnel") || WishesCoins(plan) || SeatGameRules::Wishes(plan))
    return result.scatters < kNeededScatters;
  if (plan.Wishes("wheel")) return result.freeSpins > 0;
  if (plan.Wishes("more")) return result.freeSpins == plan.wish->Number(0, 5);
  return SlotMachine::Fits(result, plan);
}

// ---- Features ----

template <class Game>
void MineMachine::Pay(Game& game, const Found& found, const Plan& plan) const {
  for (const int symbol : found.coins) {
    const MineCoin coin = MineCoinOf(symbol);
    game.baseWin = game.baseWin + plan.bet * coin.tenths / 10;
    if (coin.jackpot >= 0) game.jpWin.push_back(plan.jackpots->Win(coin.jackpot, plan.bet));
  }
}

void MineMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Found& found = FoundIn(result);
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  Cells tunnels = found.tunnels;
  if (found.landed) tunnels.push_back(*found.landed);
  if (IsFree(plan)) {
    auto own = OwnMessage<TMineCarFreeGame>(plan.last->freeGame);
    own.lineWin = result.win;
    own.curEffGrid = ListOf(tunnels);
    answer.freeGame->msgBytes = msg::Serialize(own);
    return Pay(*answer.freeGame, found, plan);
  }
  TMineCarThemeInfo own{.lineWin = result.win};
  std::int32_t left = found.landed ? kStays : 0;
  for (const auto& row :
       OwnMessage<TMineCarThemeInfo>(plan.last ? plan.last->themeInfo : msg::Sub<TThemeInfo>()).effDial) {
    if (row->bet != plan.bet)
      own.effDial.push_back(row);
    else if (!found.landed)
      left = row->remainTime - 1;
  }
  if (!tunnels.empty() && left >= 0)
    own.effDial.push_back(TNGEffInfo{.corEffDial = DialOf(tunnels), .bet = plan.bet, .remainTime = left});
  Pay(*answer.themeInfo, found, plan);
  if (found.isGrand && result.scatters >= 3) {
    own.trWheelGrand = true;
    answer.themeInfo->jpWin.push_back(plan.jackpots->Win(kGrand, plan.bet));
  }
  answer.themeInfo->msgBytes = msg::Serialize(own);
  if (result.freeSpins == 0) return;
  // Free games begin with two tunnels: cells in which coins pay.
  const int first = int(rng() % kReels), second = (first + 1 + int(rng() % (kReels - 1))) % kReels;
  TMineCarFreeGame game{.wheelOuterResult = found.games, .wheelInterResult = found.rows};
  game.curEffGrid =
      ListOf({{first, int(rng() % std::uint64_t(found.rows))}, {second, int(rng() % std::uint64_t(found.rows))}});
  answer.freeGame->msgBytes = msg::Serialize(game);
}

}  // namespace

namespace Theme10021 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<MineMachine>(); }
}  // namespace Theme10021

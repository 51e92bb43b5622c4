#include "gateway/play/lock_link.h"

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1032.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;
using namespace LockLink;

namespace {

constexpr int kCoin = 3001;  // symbol of all coins on the reel strips; a coin gets its value when it lands

Grid BoardOf(const msg::Sub<TWheelInfo>& wheel) {
  Grid board;
  if (wheel)
    for (const auto& reel : wheel->reels) board.push_back(reel->symbols);
  board.resize(kColumns, std::vector<int>(kRows));
  return board;
}

template <class Rows>
auto* RowOf(Rows& rows, std::int64_t bet) {
  const auto found = std::ranges::find_if(rows, [&](const auto& row) { return row->bet == bet; });
  return found == rows.end() ? nullptr : found->get();
}

bool IsFirstFreeSpin(const Rsp_Spin& last) { return *last.freeGame->freeSpins == *last.freeGame->totalFreeSpins; }

}  // namespace

void LockLinkMachine::Begin(Rsp_Spin& first) const { first.freeGame.ensure(), first.bonusGame.ensure(); }

// ---- The reels ----

// Returns the sticky coins of earlier spins.
Grid LockLinkMachine::HeldBefore(const Plan& plan) const {
  Grid held(kColumns, std::vector<int>(kRows));
  if (!plan.last) return held;
  if (plan.wheel == freeWheel) {
    if (IsFirstFreeSpin(*plan.last)) return held;
    held = BoardOf(plan.last->freeGame->wheel);
    const auto own = OwnMessage<RevavoReveFreeGame>(plan.last->freeGame);
    for (const auto& wheel : own.fireWheel) {
      const int column = wheel->elements.front(), by = own.bonusEnd[std::size_t(column)];
      if (by > kFire) coins_.RaiseAll(held, column, by);
    }
  } else {
    const auto own = OwnMessage<RevavoReveThemeInfo>(plan.last->themeInfo);
    const auto* const row = RowOf(own.effDial, plan.bet);
    if (!row) return held;
    for (std::size_t x = 0; x < held.size() && x < row->corEffDial.size(); ++x) held[x] = row->corEffDial[x]->elements;
  }
  for (std::vector<int>& column : held)
    for (int& symbol : column)
      if (!Stays(symbol)) symbol = 0;
  return held;
}

int LockLinkMachine::DrawCoin(const Plan& plan, Rng& rng) const {
  constexpr int kTenths[] = {1, 1, 1, 2, 2, 3, 4, 5, 6, 8, 10, 15, 20};
  constexpr std::uint64_t kJackpotOneIn[] = {140, 500, 2500, 40000};
  for (std::size_t i = 0; i < std::size(kJackpotOneIn) && i < jackpots.size(); ++i)
    if (plan.bet >= jackpots[i].unlockBet && rng() % kJackpotOneIn[i] == 0) return coins_.firstJackpot + int(i);
  return kFire + kTenths[rng() % std::size(kTenths)];
}

void LockLinkMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  const Grid held = HeldBefore(plan);
  Grid board = held;
  for (int x = 0; x < kColumns; ++x)
    for (int y = kRows - kHeights[std::size_t(x)]; y < kRows; ++y) {
      int& symbol = board[std::size_t(x)][std::size_t(y)];
      if (!Stays(symbol))
        symbol = result.window->reels[std::size_t(x)]->symbols[std::size_t(y - kRows + kHeights[std::size_t(x)])];
      if (symbol == kCoin && held[std::size_t(x)][std::size_t(y)] == 0) symbol = DrawCoin(plan, rng);
    }
  if (plan.wish) Grant(board, held, plan, rng);
  for (int x = 0; x < kColumns; ++x)
    result.window->reels[std::size_t(x)]->symbols.assign(
        board[std::size_t(x)].begin() + kRows - kHeights[std::size_t(x)], board[std::size_t(x)].end());
  result.own = held;
}

static bool KeepsFire(const std::vector<int>& column) { return std::ranges::count(column, kFire) > 0; }

// Puts the coins that a test has wished for into one column.
void LockLinkMachine::Grant(Grid& board, const Grid& held, const Plan& plan, Rng& rng) const {
  const bool isList = plan.Wishes("link"), isFull = plan.Wishes("full") || plan.Wishes("wheel");
  if (!isList && !isFull && !plan.Wishes("fire")) return;
  int column = int(std::clamp<std::int64_t>(plan.wish->Number(0), 0, kColumns - 1));
  const auto keepsFire = [&] { return KeepsFire(held[std::size_t(column)]); };
  // A fire symbol in a full column begins a bonus. The wish "full" avoids this by taking another column.
  for (int i = 1; plan.Wishes("full") && keepsFire() && i < kColumns; ++i) column = (column + 1) % kColumns;
  std::vector<int>& cells = board[std::size_t(column)];
  std::size_t next = 1;
  bool hasFire = keepsFire();
  for (int y = kRows - 1; y >= kRows - kHeights[std::size_t(column)]; --y) {
    int& symbol = cells[std::size_t(y)];
    if (held[std::size_t(column)][std::size_t(y)] != 0 || (Stays(symbol) && symbol != kFire)) continue;
    if (isList) {
      const auto wished = int(plan.wish->Number(next++, 0));
      if (wished == 0) break;
      symbol = wished;
    } else {
      symbol = plan.Wishes("fire") && !std::exchange(hasFire, true) ? kFire : DrawCoin(plan, rng);
    }
  }
}

// Finds wins only among the visible cells. Then adds hidden cells above them: the game's boards always have eight rows.
void LockLinkMachine::EvaluateWins(Result& result, const Plan& plan) const {
  constexpr int kFillers = 7;
  SlotMachine::EvaluateWins(result, plan);
  for (int x = 0; x < kColumns; ++x) {
    auto& symbols = result.window->reels[std::size_t(x)]->symbols;
    for (int y = kRows - kHeights[std::size_t(x)]; y > 0; --y) symbols.insert(symbols.begin(), 1 + (x + y) % kFillers);
  }
  for (TWinWays& way : result.ways)
    for (const auto& at : way.winPos) at->y = at->y + kRows - kHeights[std::size_t(*at->x)];
}

// Rejects reels that don't fit the test's wish, or begin two features at once.
bool LockLinkMachine::Fits(const Result& result, const Plan& plan) const {
  const Grid board = BoardOf(result.window);
  int filled = 0;
  for (int x = 0; x < kColumns; ++x) filled += IsFull(board, x) && !IsFull(std::any_cast<const Grid&>(result.own), x);
  if (filled > 1 && std::ranges::any_of(OwnWishes(), [&](const auto& wish) { return plan.Wishes(wish.c_str()); }))
    return false;
  const bool burns = plan.wheel != freeWheel && BurningColumn(board) >= 0;
  const bool mayBurn = !plan.wish || plan.Wishes("fire") || plan.Wishes("link") ||
                       (plan.Wishes("full") && std::ranges::all_of(std::any_cast<const Grid&>(result.own), KeepsFire));
  if (burns && (result.freeSpins > 0 || !mayBurn)) return false;
  return SlotMachine::Fits(result, plan);
}

// ---- After the reels have stopped ----

std::int64_t LockLinkMachine::Coins(const std::vector<int>& column, std::int64_t bet) const {
  std::int64_t coins = 0;
  for (const int symbol : column)
    if (Stays(symbol)) coins += bet * coins_.Of(symbol).tenths / 10;
  return coins;
}

void LockLinkMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  if (answer.curFeature == FEATURE_FREE_GAME)
    TurnWheels(answer, plan, result, rng);
  else
    KeepCoins(answer, plan, result, rng);
}

void LockLinkMachine::KeepCoins(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  TThemeInfo& info = *answer.themeInfo;
  auto own = plan.last ? OwnMessage<RevavoReveThemeInfo>(plan.last->themeInfo) : RevavoReveThemeInfo{};
  own.lineWin = info.baseWin;
  if (!RowOf(own.effDial, plan.bet)) own.effDial.push_back(BetReels{.bet = plan.bet});
  if (!RowOf(own.effRemainTime, plan.bet)) {
    TNGEffInfo32 hearts{.bet = plan.bet};
    hearts.remainTime.assign(kColumns, 0);
    own.effRemainTime.push_back(std::move(hearts));
  }
  auto& hearts = RowOf(own.effRemainTime, plan.bet)->remainTime;
  Grid board = BoardOf(result.window);
  const Grid landed = board, held = std::any_cast<Grid>(result.own);
  const int burning = BurningColumn(board);
  for (int x = 0; x < kColumns; ++x) {
    std::vector<int>& column = board[std::size_t(x)];
    const bool isFull = IsFull(landed, x), hasNew = Held(landed, x) > Held(held, x);
    hearts[std::size_t(x)] = hasNew ? kHearts : std::max(hearts[std::size_t(x)] - 1, 0);
    if (isFull && x != burning) {
      info.baseWin = info.baseWin + Coins(column, plan.bet);
      for (const int symbol : column)
        if (Stays(symbol) && coins_.Of(symbol).jackpot >= 0)
          info.jpWin.push_back(plan.jackpots->Win(coins_.Of(symbol).jackpot, plan.bet));
    }
    if (isFull || hearts[std::size_t(x)] == 0) column.assign(kRows, 0), hearts[std::size_t(x)] = 0;
  }
  auto& rows = RowOf(own.effDial, plan.bet)->corEffDial;
  rows.clear();
  for (std::vector<int>& column : board) rows.push_back(IntArrayRow{.elements = std::move(column)});
  info.msgBytes = msg::Serialize(own);
  if (burning >= 0) BeginRespins(answer, landed, burning, plan, rng);
}

// Each column that has just filled up turns a wheel. The wheel raises the value of the column's coins, or begins the
// bonus.
void LockLinkMachine::TurnWheels(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::uint64_t kFireOneIn = 4, kSecretOneIn = 4;
  constexpr int kRaises[] = {2, 3, 3, 5, 5, 8, 10, 10};
  TFreeGame& game = *answer.freeGame;
  auto own = IsFirstFreeSpin(*plan.last) ? RevavoReveFreeGame{} : OwnMessage<RevavoReveFreeGame>(plan.last->freeGame);
  own.bonusEnd.resize(kColumns);
  own.fireWheel.clear();
  Grid board = BoardOf(result.window);
  int burning = -1;
  for (int x = 0; x < kColumns; ++x) {
    std::int32_t& end = own.bonusEnd[std::size_t(x)];
    if (end != 0 || !IsFull(board, x)) continue;
    const bool isWished = plan.Wishes("wheel") && plan.wish->Number(0) == x;
    end = isWished                                 ? std::int32_t(plan.wish->Number(1, kFire))
          : burning < 0 && rng() % kFireOneIn == 0 ? kFire
                                                   : kFire + kRaises[rng() % std::size(kRaises)];
    if (hasSecretRaises_ && !isWished && end > kFire && rng() % kSecretOneIn == 0) end += kWithJackpot - kFire;
    while (end > kFire && !coins_.MayRaise(board, x, end)) ++end;
    if (end == kFire) burning = x;
    own.fireWheel.push_back(IntArrayRow{.elements = {x}});
  }
  game.msgBytes = msg::Serialize(own);
  if (burning >= 0) BeginRespins(answer, board, burning, plan, rng);
  if (game.freeSpins > 0) return;
  // After the last free spin, pays the jackpots among the coins.
  for (int x = 0; x < kColumns; ++x)
    for (const int symbol : board[std::size_t(x)])
      if (own.bonusEnd[std::size_t(x)] != kFire && Stays(symbol) && coins_.Of(symbol).jackpot >= 0)
        game.jpWin.push_back(plan.jackpots->Win(coins_.Of(symbol).jackpot, plan.bet));
}

// Returns what a spin has won. Coins on the board are paid after the last free spin.
std::int64_t LockLinkMachine::Won(const Rsp_Spin& answer) const {
  std::int64_t won = SlotMachine::Won(answer);
  if (answer.curFeature != FEATURE_FREE_GAME || answer.freeGame->freeSpins > 0) return won;
  const auto own = OwnMessage<RevavoReveFreeGame>(answer.freeGame);
  Grid board = BoardOf(answer.freeGame->wheel);
  for (const auto& wheel : own.fireWheel) {
    const int column = wheel->elements.front(), by = own.bonusEnd[std::size_t(column)];
    if (by > kFire) coins_.RaiseAll(board, column, by);
  }
  for (std::size_t x = 0; x < board.size(); ++x)
    if (own.bonusEnd[x] != kFire) won += Coins(board[x], answer.freeGame->bet);
  return won;
}

// ---- The bonus ----

std::vector<Grid> LockLinkMachine::DrawRespins(const std::vector<int>& column, int number, const Plan& plan,
                                               Rng& rng) const {
  constexpr std::uint64_t kCoinOneIn = 22;
  std::vector<Grid> boards(1, Grid(kColumns, std::vector<int>(kRows)));
  for (int y = 0; y < kRows; ++y)
    if (Stays(column[std::size_t(y)]))
      boards.front()[std::size_t(number)][std::size_t(y)] =
          column[std::size_t(y)] == kFire ? DrawCoin(plan, rng) : column[std::size_t(y)];
  const auto isFull = [&] {
    return std::ranges::all_of(boards.back(), [](const auto& cells) { return std::ranges::count(cells, 0) == 0; });
  };
  while (RespinsLeft(boards, int(boards.size()) - 1) > 0 && !isFull()) {
    boards.push_back(boards.back());
    for (std::vector<int>& cells : boards.back())
      for (int& symbol : cells)
        if (symbol == 0 && rng() % kCoinOneIn == 0) symbol = DrawCoin(plan, rng);
  }
  return boards;
}

void LockLinkMachine::BeginRespins(Rsp_Spin& answer, const Grid& board, int column, const Plan& plan, Rng& rng) const {
  constexpr int kTries = 20000;
  const std::vector<int>& cells = board[std::size_t(column)];
  std::vector<Grid> boards = DrawRespins(cells, column, plan, rng);
  const auto coins = [&] {
    std::ptrdiff_t empty = 0;
    for (const std::vector<int>& each : boards.back()) empty += std::ranges::count(each, 0);
    return kColumns * kRows - empty;
  };
  const std::int64_t wished = plan.Wishes("fire") ? plan.wish->Number(1, 0) : 0;
  for (int i = 0; i < kTries && coins() < wished; ++i) boards = DrawRespins(cells, column, plan, rng);

  RevavoReveBonusGame own;
  for (int y = 0; y < kRows; ++y)
    if (cells[std::size_t(y)] == kFire) own.fireBonus.push_back(column + kColumns * y);
  own.themeReSpin = BoardsOf(boards);
  TBonusGame game = BonusGame(plan);
  const int open = OpenRow(boards.back());
  for (const std::vector<int>& symbols : boards.back())
    for (int y = open; y < kRows; ++y) {
      const struct Worth worth = coins_.Of(symbols[std::size_t(y)]);
      game.bonusWin = game.bonusWin + plan.bet * worth.tenths / 10;
      if (worth.jackpot < 0) continue;
      plan.jackpots->WinIn(game, worth.jackpot, plan.bet);
    }
  BeginBonus(answer, std::move(game), own);
}

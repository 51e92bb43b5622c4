#include "gateway/machines/theme10016/board_game.h"
#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10016/dice_town.h"

using namespace Slot2;
using namespace DiceTown;

namespace {

constexpr int kCoinsForRespins = 5;

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {3, 5, 5, 5, 10, 10, 10, 15, 20, 30};
  constexpr std::uint64_t kOneIn[kPots] = {40, 250};
  for (int pot = 0; pot < kPots; ++pot)
    if (rng() % kOneIn[pot] == 0) return kFirstPot + pot;
  return 3000 + kTenths[rng() % std::size(kTenths)];
}

// Five coins or pots begin a bonus in which coins stay on the board.
class DiceMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.bonusGame.ensure(); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  const TableGame* CommonGame() const override { return &game_; }

 private:
  const BoardGame game_;

  // Results that tests can wish for:
  //   "respin 2 0 1"  number of coins that land in each respin
  //   "full board"    the board fills up
  //   "pots 1 1 2"    these pots are among the first coins
  //   "merge 4 2"     the first 4 reels are full of symbol 2
  //   "tickets 3 10"  two tickets with these values
  std::vector<std::string> OwnWishes() const override { return {"respin", "full board", "pots", "merge", "tickets"}; }
  static bool WishesRespin(const Plan& plan) {
    return plan.Wishes("respin") || plan.Wishes("full board") || plan.Wishes("pots");
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override {
    if (!plan.wish) return SlotMachine::Fits(result, plan);
    if (plan.Wishes("merge")) return MergeOf(Shown(result)).reels == plan.wish->Number(0, 3);
    if (plan.Wishes("tickets")) return Coins(result) < kCoinsForRespins;
    return WishesRespin(plan) || (SlotMachine::Fits(result, plan) && Coins(result) < kCoinsForRespins);
  }
  static Grid Shown(const Result& result) {
    Grid reels;
    for (const auto& reel : result.window->reels) reels.emplace_back(reel->symbols);
    return reels;
  }
  static int Coins(const Result& result) {
    std::ptrdiff_t coins = 0;
    for (const auto& reel : result.window->reels) coins += std::ranges::count_if(reel->symbols, Stays);
    return int(coins);
  }
  static void PutTickets(std::span<std::int32_t* const> places, const Plan& plan, Rng& rng);
  static std::vector<Grid> Course(const Result& result, const Plan& plan, Rng& rng);
};

void DiceMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kCoinOneIn = 14, kMergeOneIn = 300;
  auto& reels = result.window->reels;
  const bool isWished = plan.Wishes("merge");
  if (isWished || (!plan.wish && rng() % kMergeOneIn == 0)) {
    constexpr std::int64_t kReels[] = {3, 3, 3, 3, 3, 3, 3, 4, 4, 5};
    const std::int64_t full = isWished ? plan.wish->Number(0, 3) : kReels[rng() % std::size(kReels)];
    const auto symbol = std::int32_t(isWished ? plan.wish->Number(1, 1) : std::int64_t(1 + rng() % 4));
    for (std::size_t x = 0; x < std::min(reels.size(), std::size_t(std::max<std::int64_t>(full, 0))); ++x)
      std::ranges::fill(reels[x]->symbols, symbol);
    return;
  }
  std::vector<std::int32_t*> places;
  for (const auto& reel : reels)
    for (std::int32_t& symbol : reel->symbols) places.push_back(&symbol);
  std::ranges::shuffle(places, rng);
  std::size_t coins = 0;
  for (std::size_t i = 0; i < places.size(); ++i) coins += rng() % kCoinOneIn == 0;
  if (WishesRespin(plan))
    coins = std::max(std::size_t(kCoinsForRespins), plan.Wishes("pots") ? plan.wish->numbers.size() : 0);
  for (std::size_t i = 0; i < std::min(coins, places.size()); ++i) *places[i] = DrawCoin(rng);
  PutTickets(std::span(places).subspan(std::min(coins, places.size())), plan, rng);
  for (std::size_t i = 0; plan.Wishes("pots") && i < std::min(plan.wish->numbers.size(), places.size()); ++i)
    *places[i] = std::int32_t(kFirstPot + std::clamp<std::int64_t>(plan.wish->numbers[i] - 1, 0, kPots - 1));
}

// Sometimes replaces symbols by tickets, mostly by a single one.
void DiceMachine::PutTickets(std::span<std::int32_t* const> places, const Plan& plan, Rng& rng) {
  constexpr std::uint64_t kOneIn = 28, kNextOneIn = 4;
  constexpr std::int64_t kTickets[] = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 5, 10};
  std::vector<std::int64_t> tickets;
  if (plan.Wishes("tickets")) tickets = plan.wish->numbers;
  if (!plan.wish && rng() % kOneIn == 0) do
      tickets.push_back(kTickets[rng() % std::size(kTickets)]);
    while (rng() % kNextOneIn == 0);
  for (std::size_t i = 0; i < std::min(tickets.size(), places.size()); ++i)
    *places[i] = std::int32_t(2000 + std::clamp<std::int64_t>(tickets[i], 1, 10));
}

std::vector<Grid> DiceMachine::Course(const Result& result, const Plan& plan, Rng& rng) {
  Grid first = Shown(result);
  for (std::vector<int>& reel : first)
    for (int& symbol : reel)
      if (!Stays(symbol)) symbol = 0;
  HoldBoards course{.coin = DrawCoin, .oneIn = 24};
  if (plan.Wishes("full board")) course.wished = {6, 0, 5, 4};
  if (plan.Wishes("respin") && !plan.wish->numbers.empty()) course.wished = plan.wish->numbers;
  return course.Draw(std::move(first), rng);
}

void DiceMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.bonusGame = TBonusGame{};
  if (Coins(result) < kCoinsForRespins) return;
  const std::vector<Grid> boards = Course(result, plan, rng);
  TBonusGame game = BonusGame(plan);
  const auto win = [&](std::int32_t jackpot) { plan.jackpots->WinIn(game, jackpot, plan.bet); };
  if (EmptyCells(boards.back()) == 0) win(kGrand);
  for (const std::vector<int>& column : boards.back())
    for (const int symbol : column) {
      const Coin coin = CoinOf(symbol);
      game.bonusWin = game.bonusWin + plan.bet * coin.tenths / 10;
      if (coin.jackpot >= 0) win(coin.jackpot);
    }
  TRichManBonusGame own;
  own.themeReSpin = BoardsOf(boards);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10016 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<DiceMachine>(); }
}  // namespace Theme10016

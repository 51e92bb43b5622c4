#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1058.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/bonus_coins.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kSpecial = 31, kWild = 1001, kBonus = 2000, kGrand = 3;
constexpr int kCoinsNeeded = 6;  // number of coins that begin a hold-and-spin

int DrawCoin(Rng& rng) {
  constexpr int kWorth[] = {1, 1, 1, 1, 1, 2, 2, 2, 3, 5}, kJackpots = 3;
  constexpr std::uint64_t kOneIn[kJackpots] = {80, 160, 1000};
  for (int jackpot = 0; jackpot < kJackpots; ++jackpot)
    if (rng() % kOneIn[jackpot] == 0) return 3001 + jackpot;
  return kBonus + kWorth[rng() % std::size(kWorth)];
}

// Draws the symbol into which all special symbols of a free spin turn.
std::int32_t DrawSpecial(Rng& rng) {
  constexpr std::int32_t kPlainSymbols[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
  const std::uint64_t what = rng() % 10;
  return what < 2 ? kWild : what < 4 ? kBonus : kPlainSymbols[rng() % std::size(kPlainSymbols)];
}

// Six coins begin a hold-and-spin. In free games, all special symbols turn into the same symbol.
class PeacockMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  struct Opened {
    std::int32_t special = 0;
    Grid reels;  // the reels after special symbols have turned into another symbol
    int Coins() const {
      int coins = 0;
      for (const std::vector<int>& reel : reels) coins += int(std::ranges::count_if(reel, IsCoin));
      return coins;
    }
  };
  static bool IsCoin(int symbol) { return symbol >= kBonus; }
  static const Opened& OpenedBy(const Result& result) { return *std::any_cast<Opened>(&result.own); }

  // Results that tests can wish for. A bonus is a hold-and-spin.
  //   "bonus 6 2 1"     a bonus that begins with six coins; two more land in its first spin, and one in the next
  //   "full bonus"      a bonus in which coins fill the board
  //   "special 1001 3"  three special symbols, which turn into symbol 1001
  //   "both"            free games and a bonus
  std::vector<std::string> OwnWishes() const override { return {"bonus", "full bonus", "special", "both"}; }
  static bool WishesBonus(const Plan& plan) {
    return plan.Wishes("bonus") || plan.Wishes("full bonus") || plan.Wishes("both") || plan.Wishes("jackpot");
  }

  static std::int64_t WishedCoins(const Plan& plan) {
    return plan.Wishes("bonus") ? plan.wish->Number(0, kCoinsNeeded) : kCoinsNeeded;
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::vector<Grid> Boards(const Opened& opened, const Plan& plan, Rng& rng) const;
};

// Adds coins and special symbols, which the reel strips don't have.
void PeacockMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kCoinOneIn = 8, kSpecialOneIn = 7;
  const bool isFree = plan.wheel == freeWheel;
  Opened opened{.special = isFree ? DrawSpecial(rng) : 0};
  if (plan.Wishes("special")) opened.special = std::int32_t(plan.wish->Number());
  std::vector<std::int32_t*> places;
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols)
      if (std::ranges::count(scatters, symbol) == 0) places.push_back(&symbol);
  std::ranges::shuffle(places, rng);
  const auto number = [&](bool isWished, std::int64_t wished, std::uint64_t oneIn) {
    std::size_t count = 0;
    for (std::size_t i = 0; i < places.size(); ++i) count += rng() % oneIn == 0;
    return isWished ? std::size_t(std::max<std::int64_t>(wished, 0)) : count;
  };
  const std::size_t coins = number(WishesBonus(plan), WishedCoins(plan), kCoinOneIn);
  const std::size_t specials =
      isFree ? number(plan.Wishes("special"), plan.wish ? plan.wish->Number(1, 2) : 0, kSpecialOneIn) : 0;
  for (std::size_t i = 0; i < std::min(coins, places.size()); ++i) *places[i] = DrawCoin(rng);
  for (std::size_t i = coins; i < std::min(coins + specials, places.size()); ++i) *places[i] = kSpecial;
  if (plan.Wishes("jackpot") && !places.empty()) *places.front() = std::int32_t(3001 + plan.wish->Number());

  for (const auto& reel : result.window->reels) {
    std::vector<int>& shown = opened.reels.emplace_back(reel->symbols);
    for (int& symbol : shown)
      if (symbol == kSpecial) symbol = opened.special == kBonus ? DrawCoin(rng) : opened.special;
  }
  result.own = std::move(opened);
}

void PeacockMachine::EvaluateWins(Result& result, const Plan& plan) const {
  const auto shown = std::exchange(result.window, WheelOf(OpenedBy(result).reels));
  SlotMachine::EvaluateWins(result, plan);
  result.window = shown;
}

bool PeacockMachine::Fits(const Result& result, const Plan& plan) const {
  const int coins = OpenedBy(result).Coins();
  if (!plan.wish) return SlotMachine::Fits(result, plan);
  if ((coins >= kCoinsNeeded) != WishesBonus(plan)) return false;
  if (plan.Wishes("bonus") && coins != WishedCoins(plan)) return false;  // there were too few free cells for the coins
  if (plan.Wishes("both")) return result.freeSpins > 0;
  if (plan.Wishes("special")) return result.freeSpins == 0;
  return SlotMachine::Fits(result, plan);
}

std::vector<Grid> PeacockMachine::Boards(const Opened& opened, const Plan& plan, Rng& rng) const {
  Grid first = opened.reels;
  for (std::vector<int>& reel : first)
    for (int& symbol : reel)
      if (!IsCoin(symbol)) symbol = 0;
  HoldBoards course{.coin = DrawCoin, .oneIn = 22};
  if (plan.Wishes("full bonus")) course.wished = {4, 4, 4, 4};
  if (plan.Wishes("bonus") && plan.wish->numbers.size() > 1)
    course.wished = std::vector(plan.wish->numbers.begin() + 1, plan.wish->numbers.end());
  return course.Draw(std::move(first), rng);
}

void PeacockMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Opened& opened = OpenedBy(result);
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  answer.freeGame->msgBytes = msg::Serialize(TVuriveVazevarFreeGame{.specialSymbol = opened.special});
  TVuriveVazevarBonusGame own;
  // The game reads the coins' values from the bonus's message, even if too few coins have landed for a bonus.
  if (opened.Coins() < kCoinsNeeded) {
    if (opened.special == kBonus) own.themeRespin = BoardsOf({opened.reels});
    answer.bonusGame->msgBytes = msg::Serialize(own);
    return;
  }
  const std::vector<Grid> boards = Boards(opened, plan, rng);
  TBonusGame game = BonusGame(plan);
  const auto win = [&](std::int32_t jackpot) { plan.jackpots->WinIn(game, jackpot, plan.bet); };
  if (EmptyCells(boards.back()) == 0) win(kGrand);
  for (const std::vector<int>& column : boards.back())
    for (const int symbol : column) {
      const BonusCoin coin = BonusCoinOf(symbol);
      game.bonusWin = game.bonusWin + plan.bet * coin.bets;
      if (coin.jackpot >= 0) win(coin.jackpot);
    }
  own.themeRespin = BoardsOf(boards);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10058 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<PeacockMachine>(); }
}  // namespace Theme10058

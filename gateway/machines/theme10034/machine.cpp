#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1034.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hitting_coins.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kWild = 1001, kDouble = 2002, kBonus = 2999, kGrand = 4;
constexpr int kBoxesForRespins = 6;

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {3, 3, 4, 4, 5, 5, 6, 6, 8, 10};
  constexpr std::uint64_t kOneIn[] = {250, 500, 3000, 12000};
  for (int jackpot = 0; jackpot < int(std::size(kOneIn)); ++jackpot)
    if (rng() % kOneIn[jackpot] == 0) return 21 + jackpot;
  return 3000 + kTenths[rng() % std::size(kTenths)];
}

// Six boxes, symbols with a coin inside, start a hold-and-spin. In free games, some reels are completely wild.
class RamMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  using Reels = std::vector<std::int32_t>;
  // Results that tests can wish for:
  //   "respin 3"        a respin in which this number of coins lands
  //   "full respin"     a respin in which coins fill the board
  //   "wild reels 1 4"  these reels are wild
  std::vector<std::string> OwnWishes() const override { return {"respin", "full respin", "wild reels"}; }
  static bool WishesRespin(const Plan& plan) { return plan.Wishes("respin") || plan.Wishes("full respin"); }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  std::int32_t FreeSpins(const Result& result, const Plan&) const override {
    std::ptrdiff_t count = std::ptrdiff_t(result.scatters);
    for (const auto& reel : result.window->reels) count += std::ranges::count(reel->symbols, kDouble);
    const auto spins = freeSpins.upper_bound(std::size_t(count));
    return spins == freeSpins.begin() ? 0 : std::prev(spins)->second;
  }
  static std::ptrdiff_t Boxes(const Result& result) {
    std::ptrdiff_t boxes = 0;
    for (const auto& reel : result.window->reels) boxes += std::ranges::count(reel->symbols, kBonus);
    return boxes;
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    const bool begins = Boxes(result) >= kBoxesForRespins;
    if (begins && result.freeSpins > 0) return false;  // a spin wins only one feature
    if (!plan.wish) return SlotMachine::Fits(result, plan);
    if (begins != WishesRespin(plan)) return false;
    return begins || plan.Wishes("wild reels") ? result.freeSpins == 0 : SlotMachine::Fits(result, plan);
  }
  std::vector<Grid> Draw(const Result& result, const Plan& plan, Rng& rng) const;
  void BeginRespin(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
};

void RamMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kBoxOneIn = 10;
  Reels wildReels;
  if (plan.wheel == freeWheel) {
    constexpr std::uint64_t kWildOneIn = 4;
    for (std::int32_t reel = 1; reel < 5; ++reel)
      if (plan.Wishes("wild reels") ? std::ranges::count(plan.wish->numbers, reel) != 0 : rng() % kWildOneIn == 0)
        wildReels.push_back(reel);
  }
  std::vector<std::int32_t*> places;
  for (std::size_t x = 0; x < result.window->reels.size(); ++x)
    for (std::int32_t& symbol : result.window->reels[x]->symbols) {
      if (std::ranges::count(wildReels, std::int32_t(x)) != 0)
        symbol = kWild;
      else if (symbol != kDouble && std::ranges::count(scatters, symbol) == 0)
        places.push_back(&symbol);
    }
  std::ranges::shuffle(places, rng);
  std::size_t boxes = 0;
  for (std::size_t i = 0; i < places.size(); ++i) boxes += rng() % kBoxOneIn == 0;
  if (WishesRespin(plan)) boxes = kBoxesForRespins;
  for (std::size_t i = 0; i < std::min(boxes, places.size()); ++i) *places[i] = kBonus;
  result.own = std::move(wildReels);
}

// Draws the boards of the respins. At least one new coin lands.
std::vector<Grid> RamMachine::Draw(const Result& result, const Plan& plan, Rng& rng) const {
  Grid first;
  for (const auto& reel : result.window->reels) {
    std::vector<int>& column = first.emplace_back(reel->symbols);
    for (int& symbol : column) symbol = symbol == kBonus ? DrawCoin(rng) : 0;
  }
  // Rarely, so many coins land that the board can get full.
  constexpr std::uint64_t kOneIn = 40, kCoinInRainOneIn = 3, kRainOneIn = 600;
  HoldBoards course{.coin = DrawCoin, .oneIn = !plan.wish && rng() % kRainOneIn == 0 ? kCoinInRainOneIn : kOneIn};
  if (plan.Wishes("respin")) course.wished = {std::max<std::int64_t>(plan.wish->Number(0, 1), 1)};
  if (plan.Wishes("full respin")) course.wished = {7, 7};
  std::vector<Grid> boards;
  do boards = course.Draw(first, rng);
  while (EmptyCells(boards.back()) == EmptyCells(first));
  return boards;
}

void RamMachine::BeginRespin(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const std::vector<Grid> boards = Draw(result, plan, rng);
  TBonusGame game = BonusGame(plan);
  const auto win = [&](std::int32_t jackpot) { plan.jackpots->WinIn(game, jackpot, plan.bet); };
  for (int shown = 1; shown < int(boards.size()); ++shown) {
    const Hits hits = HitsOf(boards, shown);
    for (std::size_t i = 0; i < hits.landed.size(); ++i)
      for (const Cell at : hits.paying) {
        const HitCoin coin = HitCoinOf(boards[std::size_t(shown)][std::size_t(at.x)][std::size_t(at.y)]);
        game.bonusWin = game.bonusWin + plan.bet * coin.tenths / 10;
        if (coin.jackpot >= 0) win(coin.jackpot);
      }
  }
  if (EmptyCells(boards.back()) == 0) win(kGrand);
  TVudoRoziBonusGame own;
  own.themeReSpin = BoardsOf(boards);
  BeginBonus(answer, std::move(game), own);
}

void RamMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  TVudoRoziFreeGame own;
  own.wildReelIndex = std::any_cast<const Reels&>(result.own);
  answer.freeGame->msgBytes = msg::Serialize(own);
  if (Boxes(result) >= kBoxesForRespins) BeginRespin(answer, plan, result, rng);
}

}  // namespace

namespace Theme10034 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<RamMachine>(); }
}  // namespace Theme10034

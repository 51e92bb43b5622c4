#include "gateway/play/kept_cells.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/Theme1070.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/bonus_coins.h"
#include "rules/theme10070/hunt_games.h"

using namespace Slot2;

namespace {

// kLowWheel: ID of the reels for the lowest kind of free games. Higher kinds have the IDs after this.
constexpr std::int32_t kLines = 1001, kLowWheel = 2001;

std::int32_t BookOf(const Rsp_Spin& answer) { return *OwnMessage<TTreaHuntFreeGame>(answer.freeGame).awardIndex; }

// Free games that the player wins in a feature of the lobby. Some spins have additional wilds and coins.
class CrewMachine : public SlotMachine {
 public:
  void Give(Rsp_Spin& answer, std::int32_t kind) const override {
    answer.freeGame->msgBytes = msg::Serialize(TTreaHuntFreeGame{.awardIndex = kind});
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    const std::int32_t book = BookOf(last);
    plan.wheel = kLowWheel + std::max(book - 1, 0);
    plan.lines = kLines;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Rsp_Spin& answer) const override;

 private:
  // Results that tests can wish for:
  //   "wilds 5"  number of additional wilds
  //   "coins 2"  number of coins that land
  std::vector<std::string> OwnWishes() const override { return {"wilds", "coins"}; }
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  static int ClosedRows(const Plan& plan) { return plan.wheel == kLowWheel ? HuntGames::ClosedRows(0) : 0; }
};

const Cells& PlacedIn(const SlotMachine::Result& result) { return std::any_cast<const Cells&>(result.own); }

std::int32_t DrawCoin(Rng& rng) {
  constexpr std::int32_t kCoins[] = {2001, 2001, 2001, 2001, 2001, 2001, 2002, 2002, 2002, 2003, 2003, 2005};
  constexpr std::uint64_t kLargestOneIn = 60;
  return rng() % kLargestOneIn == 0 ? 2010 : kCoins[rng() % std::size(kCoins)];
}

void CrewMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Cells placed;
  const int closed = ClosedRows(plan);
  if (plan.wheel < kLowWheel) return void(result.own = placed);
  Cells open;
  for (int x = 0; x < HuntGames::kReels; ++x)
    for (int y = closed; y < HuntGames::kRows; ++y) open.push_back({x, y});
  std::ranges::shuffle(open, rng);

  constexpr std::uint64_t kPlacesOneIn = 5, kCoinOneIn = 45;
  const auto wished = [&](const char* what) {
    return std::size_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, 12)) * plan.Wishes(what);
  };
  std::size_t wilds = rng() % kPlacesOneIn == 0 ? 3 + rng() % (closed > 0 ? 3 : 5) : 0, coins = 0;
  for (std::size_t i = 0; i < open.size(); ++i) coins += rng() % kCoinOneIn == 0;
  if (plan.wish) wilds = wished("wilds");
  if (plan.wish && !plan.Wishes("free game")) coins = wished("coins");
  if (!HuntGames::HasCoins(BookOf(*plan.last))) coins = 0;
  for (std::size_t i = 0; i < coins; ++i) SymbolAt(*result.window, open[i]) = DrawCoin(rng);
  // A wild may cover a coin, which still pays.
  std::ranges::shuffle(open, rng);
  placed.assign(open.begin(), open.begin() + std::ptrdiff_t(wilds));
  std::ranges::sort(placed);
  result.own = std::move(placed);
}

// Calculates the wins with the additional wilds, and without closed rows.
void CrewMachine::EvaluateWins(Result& result, const Plan& plan) const {
  constexpr std::int32_t kNoSymbol = -1;
  const msg::Sub<TWheelInfo> shown = result.window;
  result.window = msg::Clone(*shown);
  for (const auto& reel : result.window->reels)
    for (int y = 0; y < ClosedRows(plan); ++y) reel->symbols[std::size_t(y)] = kNoSymbol;
  for (const Cell at : PlacedIn(result)) SymbolAt(*result.window, at) = HuntGames::kWild;
  SlotMachine::EvaluateWins(result, plan);
  result.window = shown;
  result.scatters = 0;
  for (const std::int32_t coin : scatters) result.scatters += CellsOf(*shown, coin).size();
  result.freeSpins = FreeSpins(result, plan);
}

bool CrewMachine::Fits(const Result& result, const Plan& plan) const {
  return plan.Wishes("wilds") || plan.Wishes("coins") || SlotMachine::Fits(result, plan);
}

// Sends the cells of the additional wilds. An empty list is sent, too, or the game would show the last spin's wilds.
void CrewMachine::Complete(Rsp_Spin& answer, const Plan&, const Result& result, Rng&) const {
  TWheelInfo grid;
  for (int x = 0; x < HuntGames::kReels; ++x)
    grid.reels.push_back(TReelInfo{.symbols = std::vector(HuntGames::kRows, 0)});
  for (const Cell at : PlacedIn(result)) SymbolAt(grid, at) = HuntGames::kWild;
  TTreaHuntFreeGame own{.awardIndex = BookOf(answer)};
  own.multiWildGrid = TSlotsReelInfo{.wheel = std::move(grid)};
  answer.freeGame->msgBytes = msg::Serialize(own);
}

std::int64_t CrewMachine::Won(const Rsp_Spin& answer) const {
  std::int64_t won = answer.freeGame->baseWin;
  for (const auto& reel : answer.freeGame->wheel->reels)
    for (const std::int32_t symbol : reel->symbols) won += answer.freeGame->bet * BonusCoinOf(symbol).bets;
  return won;
}

}  // namespace

namespace Theme10070 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<CrewMachine>(); }
}  // namespace Theme10070

#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1039.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10039/clovers.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kBag = 4000, kFirstPaying = 5, kLastPaying = 9, kFirstJackpotClover = 3001;
constexpr std::size_t kBagsForMini = 5;
constexpr std::uint64_t kHigherOneIn = 6;  // one in this many clovers gets a higher multiplier
// clovers with a higher multiplier, and how likely each of them is
constexpr std::pair<std::int32_t, int> kHigherClovers[] = {{1004, 10}, {1005, 6}, {1006, 3}, {1007, 2}, {1008, 1}};

std::size_t BagsIn(const TWheelInfo& wheel) {
  std::size_t bags = 0;
  for (const auto& reel : wheel.reels) bags += std::size_t(std::ranges::count(reel->symbols, kBag));
  return bags;
}

// Features:
//   - Five or more bags win a jackpot.
//   - Clovers on the fourth reel multiply the win of their payline.
//   - A clover on the last reel wins a jackpot, if it is on a winning payline.
class CloverMachine : public SlotMachine {
  // Results that tests can wish for:
  //   "clover 1003"      the clover with this symbol ID multiplies a win
  //   "jackpot clover 2" a clover wins jackpot 2
  std::vector<std::string> OwnWishes() const override { return {"clover", "jackpot clover"}; }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    if (plan.jackpot) LayBags(*result.window, kBagsForMini + std::size_t(plan.jackpot->serveId), rng);
    if (const std::optional<std::int32_t> jackpot = DrawClover(plan, rng)) LayLine(result, plan, *jackpot, rng);
    for (std::int32_t& symbol : result.window->reels[kTimesReel]->symbols)
      if (TimesOfClover(symbol) > 1 && rng() % kHigherOneIn == 0) symbol = rng.Draw(kHigherClovers);
  }
  void LayBags(TWheelInfo& window, std::size_t wanted, Rng& rng) const {
    std::vector<std::int32_t*> places;
    for (const auto& reel : window.reels)
      for (std::int32_t& symbol : reel->symbols)
        if (pays.contains(symbol) && !IsWild(symbol)) places.push_back(&symbol);
    std::ranges::shuffle(places, rng);
    for (std::size_t i = 0, missing = wanted - std::min(wanted, BagsIn(window)); i < std::min(missing, places.size());
         ++i)
      *places[i] = kBag;
  }

  // Draws the jackpot that a clover wins; mostly none.
  std::optional<std::int32_t> DrawClover(const Plan& plan, Rng& rng) const {
    constexpr std::uint64_t kStakesPerJackpot = 1000;  // on average, each jackpot pays back a thousandth of all bets
    if (plan.Wishes("jackpot clover")) return std::int32_t(plan.wish->Number());
    if (plan.wish || plan.jackpot) return {};
    for (const Jackpot& jackpot : jackpots)
      if (plan.bet >= jackpot.unlockBet && rng() % (kStakesPerJackpot * std::uint64_t(jackpot.multiple)) == 0)
        return jackpot.serveId;
    return {};
  }
  void LayLine(Result& result, const Plan& plan, std::int32_t jackpot, Rng& rng) const {
    const std::vector<Line>& table = lines.at(plan.Lines());
    const Line& line = table[rng() % table.size()];
    const std::int32_t symbol = kFirstPaying + std::int32_t(rng() % (kLastPaying - kFirstPaying + 1));
    for (const Cell at : line)
      result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] =
          at.x == kJackpotReel ? kFirstJackpotClover + jackpot : symbol;
    result.own = jackpot;
  }

  bool Fits(const Result& result, const Plan& plan) const override {
    const std::size_t bags = BagsIn(*result.window);
    if (plan.jackpot ? bags != kBagsForMini + std::size_t(plan.jackpot->serveId) : bags >= kBagsForMini) return false;
    // The reels may show a winning jackpot clover only if `DrawClover` has drawn one.
    const Special special = SpecialOf(result, plan);
    const auto jackpotsWon = std::ranges::count(special.clovers, kJackpotReel, &Cell::x);
    if (jackpotsWon != (result.own.has_value() ? 1 : 0)) return false;
    if (plan.Wishes("clover"))
      return std::ranges::any_of(special.clovers, [&](Cell at) { return At(result, at) == plan.wish->Number(); });
    if (plan.Wishes("jackpot clover") || plan.Wishes("jackpot")) return result.freeSpins == 0;
    return SlotMachine::Fits(result, plan);
  }
  static std::int32_t At(const Result& result, Cell at) {
    return result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
  }
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override {
    for (const Cell at : cells)
      if (at.x == kTimesReel) return TimesOfClover(At(result, at));
    return 1;
  }

  // Winning paylines with a clover. `wins`: what the lines pay without a multiplier.
  struct Special {
    std::vector<LineWin> wins;
    std::set<Cell> clovers;
  };
  Special SpecialOf(const Result& result, const Plan& plan) const {
    Special special;
    for (const TWinLines& won : result.lines) {
      const auto cells = std::span(lines.at(plan.Lines())[std::size_t(won.lineId - 1)]).first(std::size_t(*won.count));
      bool isSpecial = false;
      for (const Cell at : cells)
        if (IsActive(at, At(result, at))) isSpecial = true, special.clovers.insert(at);
      if (isSpecial) special.wins.push_back({won.lineId, Pay(plan.bet, won.mult / Times(result, cells))});
    }
    return special;
  }

  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng&) const override {
    if (answer.curFeature == FEATURE_FREE_GAME)
      FillGame<LittleFreeGame>(*answer.freeGame, plan, result);
    else
      FillGame<LittleThemeInfo>(*answer.themeInfo, plan, result);
  }
  template <class Own, class Game>
  void FillGame(Game& game, const Plan& plan, const Result& result) const {
    const Special special = SpecialOf(result, plan);
    Own own;
    for (const LineWin& win : special.wins) own.winListL.push_back(LittleWinPos{.id = win.line, .win = win.coins});
    game.msgBytes = msg::Serialize(own);
    game.winPos.clear();
    for (const Cell at : special.clovers) game.winPos.push_back(PositionOf(at));
    if (result.own.has_value())
      game.jpWin.push_back(plan.jackpots->Win(std::any_cast<std::int32_t>(result.own), plan.bet));
  }
};

}  // namespace

namespace Theme10039 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<CloverMachine>(); }
}  // namespace Theme10039

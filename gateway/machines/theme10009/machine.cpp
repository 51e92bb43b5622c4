#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_coins.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10009/dolls.h"

using namespace Slot2;
using namespace Dolls;

namespace {

constexpr std::int32_t kWild = 1001, kScatter = 2001;

bool IsAnyCoin(int symbol) { return IsCoin(symbol); }

// The wilds of a free spin, each with the number of spins for which the wild stays.
struct Wilds {
  Coins standing, landed, thrown;
  Coins All() const {
    Coins all = standing;
    for (const auto& [at, spins] : landed) all[at] = spins;
    for (const auto& [at, spins] : thrown) all[at] = spins;
    return all;
  }
};
Coins StandingAfter(const TDeVuFreeGame& spin) {
  Coins standing;
  for (const auto& [at, spins] : CoinsIn(spin.curWildNumGrid))
    if (spins > 1) standing[at] = spins - 1;
  return standing;
}

bool Holds(const Grid& board, int symbol) {
  return std::ranges::any_of(board, [&](const auto& column) { return std::ranges::count(column, symbol) != 0; });
}

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {2, 3, 3, 4, 5, 5, 5, 8, 10, 10, 15, 20, 30};
  return kCoin + kTenths[rng() % std::size(kTenths)];
}

// Features:
//   - In free games, wilds stay for some spins, and a bowl throws more wilds onto the reels.
//   - Three coins begin respins, in which dolls land and improve the coins.
class DollMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that a test can ask for (gateway/README.md says how):
  //   "adder respin"      respins in which the doll lands that raises coins
  //   "doubler respin"    respins in which the doll lands that doubles coins
  //   "collector respin"  respins in which the doll lands that gathers coins after every spin
  //   "spin respin"       respins in which the doll lands that adds a spin
  //   "respin"            respins begin, also in a free game
  //   "row respin 3"      respins in which this number of rows opens
  //   "jackpot 2"         respins in which a symbol counts down to this jackpot
  //   "scatters 2"        this number of scatters lands
  //   "coins 2"           this number of coins lands
  //   "both"              free games follow after respins
  //   "wilds 2 3"         in a free game: the first number of wilds lands, and they stay for the second number of spins
  //   "bowl 3"            in a free game: the bowl throws this number of wilds
  std::vector<std::string> OwnWishes() const override {
    return {"respin",
            "adder respin",
            "doubler respin",
            "collector respin",
            "row respin",
            "spin respin",
            "scatters",
            "coins",
            "wilds",
            "bowl",
            "both"};
  }
  static bool WishesRespin(const Plan& plan) {
    return plan.wish && (plan.wish->what.ends_with("respin") || plan.Wishes("jackpot") || plan.Wishes("both"));
  }
  static int WishedDoll(const Plan& plan) {
    return plan.Wishes("adder respin")       ? Raises
           : plan.Wishes("doubler respin")   ? Doubles
           : plan.Wishes("collector respin") ? GathersOn
           : plan.Wishes("row respin")       ? OpensRow
           : plan.Wishes("spin respin")      ? AddsSpin
           : plan.Wishes("jackpot")          ? kFullCount
                                             : 0;
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  std::vector<Grid> Respins(const Grid& first, const Plan& plan, Rng& rng) const;
  void BeginRespins(Rsp_Spin& answer, const Plan& plan, const Coins& coins, Rng& rng) const;
};

// ---- The reels ----

void DollMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kCoinOneIn = 31, kBowlOneIn = 6, kMaxSpins = 3, kMaxThrown = 3;
  constexpr int kPlain = 5;  // symbols 5 to 9 pay little
  const bool isFree = plan.wheel == freeWheel;
  Wilds wilds;
  if (isFree) wilds.standing = StandingAfter(OwnMessage<TDeVuFreeGame>(plan.last->freeGame));
  std::vector<std::pair<Cell, std::int32_t*>> places;
  for (int x = 0; x < int(result.window->reels.size()); ++x) {
    auto& symbols = result.window->reels[std::size_t(x)]->symbols;
    for (int y = 0; y < int(symbols.size()); ++y) {
      std::int32_t& symbol = symbols[std::size_t(y)];
      const bool isSpecial = symbol == kScatter || symbol == kWild;
      if (wilds.standing.contains({x, y})) {  // a wild stays in this cell, and would hide a scatter or a new wild
        if (isSpecial) symbol = kPlain + std::int32_t(rng() % kPlain);
      } else if (isFree && symbol == kWild) {
        wilds.landed[{x, y}] = 1 + std::int32_t(rng() % kMaxSpins);
      } else if (!isSpecial) {
        places.emplace_back(Cell{x, y}, &symbol);
      }
    }
  }
  std::ranges::shuffle(places, rng);
  std::size_t coins = 0, landing = 0, thrown = 0;
  for (std::size_t i = 0; i < places.size(); ++i) coins += rng() % kCoinOneIn == 0;
  if (isFree && rng() % kBowlOneIn == 0) thrown = 1 + rng() % kMaxThrown;
  if (plan.wish) coins = WishesRespin(plan) ? kSymbolsForFeature : 0, thrown = 0;
  const auto wished = [&](const char* what) {
    return plan.Wishes(what) ? std::size_t(std::max<std::int64_t>(plan.wish->Number(0, 2), 0)) : 0;
  };
  if (plan.Wishes("coins")) coins = std::min<std::size_t>(wished("coins"), kSymbolsForFeature - 1);
  if (isFree) landing = wished("wilds"), thrown += wished("bowl");
  for (std::size_t i = 0; i < places.size(); ++i) {
    const auto& [at, symbol] = places[i];
    if (i < coins) {
      *symbol = DrawCoin(rng);
    } else if (i < coins + landing) {
      *symbol = kWild;
      wilds.landed[at] = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(1, 3), 1, 9));
    } else if (i < coins + landing + thrown) {
      wilds.thrown[at] = 1;
    }
  }
  result.own = std::move(wilds);
}

void DollMachine::EvaluateWins(Result& result, const Plan& plan) const {
  std::vector<Cell> wild;
  for (const auto& [at, spins] : std::any_cast<const Wilds&>(result.own).All()) wild.push_back(at);
  EvaluateAsWild(wild, result, plan);
}

bool DollMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish) return true;
  if (plan.Wishes("both")) return result.freeSpins > 0;
  if (plan.Wishes("scatters")) return std::int64_t(result.scatters) == plan.wish->Number(0, 2);
  if (WishesRespin(plan) || plan.Wishes("coins") || plan.Wishes("wilds") || plan.Wishes("bowl"))
    return result.freeSpins == 0;
  return SlotMachine::Fits(result, plan);
}

void DollMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  if (plan.wheel == freeWheel) {
    const auto& wilds = std::any_cast<const Wilds&>(result.own);
    const Coins all = wilds.All();
    const auto looks = [](Coins cells) {
      for (auto& [at, symbol] : cells) symbol = kWild;
      return ListOf(cells);
    };
    TDeVuFreeGame own{.appBowl = !wilds.thrown.empty()};
    own.curWildNumGrid = ListOf(all), own.curWildGrid = looks(all);
    own.thisWildNumGrid = ListOf(wilds.landed), own.thisWildGrid = looks(wilds.landed);
    own.coinGroupWildGrid = looks(wilds.thrown);
    answer.freeGame->msgBytes = msg::Serialize(own);
  }
  if (const Coins coins = CoinsOn(*result.window, IsAnyCoin); coins.size() >= kSymbolsForFeature)
    BeginRespins(answer, plan, coins, rng);
}

// ---- Respins ----

std::vector<Grid> DollMachine::Respins(const Grid& first, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 19, kClosedOneIn = 20, kDollOneIn = 3, kTurnsOneIn = 3, kMaxRaised = 3;
  constexpr int kDolls[] = {Raises,   Raises,   Raises,   Raises,   RaisesOn, Doubles,  Gathers,  Gathers,   GathersOn,
                            OpensRow, OpensRow, OpensRow, OpensRow, OpensRow, AddsSpin, AddsSpin, kFullCount};
  constexpr int kRaises[] = {2, 3, 5, 5, 10};
  std::vector<double> weights;
  for (const Jackpot& jackpot : jackpots) weights.push_back(plan.bet >= jackpot.unlockBet ? 1.0 / jackpot.multiple : 0);
  const auto drawJackpot = [&] {
    if (plan.Wishes("jackpot")) return int(std::clamp<std::int64_t>(plan.wish->Number(), 0, kJackpots - 1));
    return rng.Draw(weights);
  };
  std::vector<Grid> boards = {first};
  // How often dolls can land:
  // - dolls that open a row: until all rows are open
  // - dolls that add a spin: any number of times, but one at a time
  // - all others: once
  std::set<int> had;
  const auto mayCome = [&](int doll, const Grid& board, int closed) {
    if (doll == AddsSpin) return !Holds(board, AddsSpin);
    if (doll == OpensRow) return closed > 0 && !Holds(board, OpensRow);
    return had.insert(doll).second;
  };
  for (;;) {
    const DollSpin step = SpinsOf(boards).back();
    Grid next = Staying(boards.back());
    const auto empty = AllOf(next, [](int symbol) { return symbol == 0; });
    if (step.after.left == 0 || empty.empty()) return boards;
    for (const auto& [at, count] : AllOf(next, IsCount)) {
      const bool turns = count - 1 == kNoCount || rng() % kTurnsOneIn == 0;
      next[std::size_t(at.x)][std::size_t(at.y)] = turns ? kFirstJackpot + drawJackpot() : count - 1;
    }
    bool isWished = WishedDoll(plan) != 0 && boards.size() == 1;
    for (const auto& [at, nothing] : empty) {
      const bool isOpen = at.y >= step.after.closed;
      int& cell = next[std::size_t(at.x)][std::size_t(at.y)];
      if (isOpen && std::exchange(isWished, false)) had.insert(cell = WishedDoll(plan));
      if (cell != 0 || rng() % (isOpen ? kOneIn : kClosedOneIn) != 0) continue;
      cell = DrawCoin(rng);
      const int doll = kDolls[rng() % std::size(kDolls)];
      if (isOpen && rng() % kDollOneIn == 0 && mayCome(doll, next, step.after.closed)) cell = doll;
    }
    boards.push_back(next);
    const int closed = SpinsOf(boards).back().after.closed;
    for (const Found& doll : ActsOn(next)) {
      std::vector<Found> raised;
      if (doll.symbol == Raises || doll.symbol == RaisesOn) {
        raised = AllOf(boards.back(), IsCoin);
        std::erase_if(raised, [&](const Found& coin) { return coin.at.y < closed; });
        std::ranges::shuffle(raised, rng);
        raised.resize(std::min(raised.size(), std::size_t(1 + rng() % kMaxRaised)));
        for (Found& coin : raised) coin.symbol = kRaises[rng() % std::size(kRaises)];
      }
      boards.push_back(After(boards.back(), doll, closed, raised));
    }
  }
}

void DollMachine::BeginRespins(Rsp_Spin& answer, const Plan& plan, const Coins& coins, Rng& rng) const {
  Grid first(kReels, std::vector<int>(kRows));
  for (const auto& [at, symbol] : coins) first[std::size_t(at.x)][std::size_t(at.y + kClosed)] = symbol;
  std::vector<Grid> boards;
  std::vector<Found> won;
  const auto opens = plan.Wishes("row respin") ? int(std::clamp<std::int64_t>(plan.wish->Number(), 0, kClosed)) : 0;
  int closed = kClosed;
  do {
    boards = Respins(first, plan, rng);
    won = AllOf(boards.back(), IsJackpot);
    closed = SpinsOf(boards).back().after.closed;
  } while ((plan.Wishes("jackpot") && won.empty()) || closed > kClosed - opens);

  TDeVuBonusGame own{.highestRow = kRows - closed};
  own.themeReSpin = BoardsOf(boards);
  TBonusGame game = BonusGame(plan);
  game.bonusWin = plan.bet * TenthsOn(boards.back(), closed) / 10;
  for (const auto& [at, symbol] : won) {
    plan.jackpots->WinIn(game, symbol - kFirstJackpot, plan.bet);
  }
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10009 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<DollMachine>(); }
}  // namespace Theme10009

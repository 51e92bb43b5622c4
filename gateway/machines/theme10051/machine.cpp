#include <numeric>

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10051/frog_choir.h"

using namespace Slot2;
using namespace FrogChoir;

namespace {

constexpr std::int32_t kBubble = 40, kWild = 1001, kTimesWild = 1002, kSymbols = 10;
using Record = TZevezoDavuderCollectInfo;

struct Found {
  std::int32_t becomes = 0;  // the symbol that all bubbles on the reels turn into
  // What is in each bubble:
  //   0: nothing
  //   1 to 8: food for one or more frogs, see `FedBy`
  //   from 11 on: a mark that counts towards a jackpot, only in free games
  Grid items;
  msg::Sub<Record> record;          // the player's progress at this bet, after the spin
  Frogs frogs = 0;                  // the frogs that take part in the free games, with one bit for each
  std::int32_t spins = 0;           // number of free spins that this spin has won
  std::int32_t stop = -1;           // sector on which the free games' wheel stops; -1: the wheel doesn't turn
  std::vector<std::int32_t> stops;  // sectors on which the base game's wheel stops, one after the other
  std::int32_t times = 1;           // multiplier of wilds in the free games
};
const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }

// Bubbles on the reels can contain food for four frogs. A frog that eats may start its feature:
//   white: a wheel with coins, jackpots and free games
//   blue: free games with more spins
//   gold: free games with jackpots
//   red: free games with wilds that multiply
class FrogMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& answer) const override;
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  // Results that tests can wish for. Frogs eat food, which improves their features:
  //   "items 1 8"         food for the blue frog (1) and the white frog (8) lands
  //   "frogs 1 3"         free games with the blue frog (1) and the red frog (3)
  //   "wheel 5 20 1004"   the wheel wins 5 bets, then 20 bets, then free games (1001 to 1007)
  //   "levels 15 17 5 4"  what food has improved so far:
  //       15: number of free spins
  //       17: jackpots, in tenths of their lowest amounts
  //       5: multiplier of wilds
  //       4: number of improvements of the wheel
  // In free games:
  //   "items 11 12"       symbols land that count towards the jackpots MINI and MINOR
  //   "marks 2"           the last missing symbol for jackpot 2 lands
  //   "wheel 103"         the wheel adds 3 spins
  std::vector<std::string> OwnWishes() const override { return {"items", "frogs", "wheel", "levels", "marks"}; }

  msg::Sub<Record> RecordOf(const Rsp_Spin* last, std::int64_t bet) const;
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void ArrangeBase(const Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void ArrangeFree(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  std::vector<std::int32_t> TurnWheel(Record& record, const Plan& plan, Rng& rng) const;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan&) const override { return FoundIn(result).spins; }
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override;

  void CompleteBase(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const;
  void CompleteFree(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng& rng) const;
  TJpWin WinJackpot(std::int32_t jackpot, const Record& record, const Plan& plan) const;
};

std::vector<Cell> BubblesOn(const TWheelInfo& window) {
  std::vector<Cell> cells;
  for (int x = 0; x < int(window.reels.size()); ++x)
    for (int y = 0; y < int(window.reels[std::size_t(x)]->symbols.size()); ++y)
      if (window.reels[std::size_t(x)]->symbols[std::size_t(y)] == kBubble) cells.push_back({x, y});
  return cells;
}
void Put(Grid& items, Cell at, int item) { items[std::size_t(at.x)][std::size_t(at.y)] = item; }

// ---- The frogs' progress ----

void FeedNothing(Record& record, int frog) {
  switch (frog) {
    case Blue:
      record.spinTimes = kFirstSpins;
      break;
    case Gold:
      record.jackpotStatus.assign(kRaisedJackpots, kFirstTenths);
      break;
    case Red:
      record.wildMulti = kFirstTimes;
      break;
    default:
      record.wheelConfig.assign(kFirstWheel.begin(), kFirstWheel.end());
      record.wheelStatus = 0;
  }
}

msg::Sub<Record> FrogMachine::RecordOf(const Rsp_Spin* last, std::int64_t bet) const {
  if (last)
    for (const auto& record : OwnMessage<TZevezoDavuderThemeInfo>(last->themeInfo).collectInfo)
      if (record->bet == bet) return record;
  Record fresh{.bet = bet};
  for (int frog = Blue; frog < kFrogs; ++frog) FeedNothing(fresh, frog);
  return fresh;
}

void FrogMachine::Begin(Rsp_Spin& answer) const {
  TZevezoDavuderThemeInfo info;
  for (const std::int64_t bet : bets) info.collectInfo.push_back(RecordOf(nullptr, bet));
  answer.themeInfo->msgBytes = msg::Serialize(info);
}

void ImproveWheel(Record& record, Rng& rng) {
  constexpr int kMaxTries = 30, kMaxCoins = 80, kMoreCoins = 5;
  for (int i = 0; i < kMaxTries; ++i) {
    std::int32_t& sector = record.wheelConfig[rng() % record.wheelConfig.size()];
    const Frogs joins = BitOf(int(rng() % White)), there = FrogsOn(sector);
    const bool isGame = KindOf(sector) == Sector::FreeGame;
    if (isGame ? (there & joins) != 0 : KindOf(sector) != Sector::Coins || sector >= kMaxCoins) continue;
    sector = isGame ? SectorWith(there | joins) : sector + kMoreCoins;
    record.wheelStatus = record.wheelStatus + 1;
    return;
  }
}

void Feed(Record& record, int frog, Rng& rng) {
  constexpr std::uint64_t kOneIn[] = {3, 2, 5, 2};
  constexpr std::int32_t kMaxSpins = 25, kMaxTenths = 40, kMaxTimes = 8;
  if (rng() % kOneIn[frog] != 0) return;
  if (frog == Blue) record.spinTimes = std::min(record.spinTimes + 1, kMaxSpins);
  if (frog == Gold) {
    std::int32_t& tenths = record.jackpotStatus[rng() % record.jackpotStatus.size()];
    tenths = std::min(tenths + 1 + std::int32_t(rng() % 3), kMaxTenths);
  }
  if (frog == Red) record.wildMulti = std::min(record.wildMulti + 1, kMaxTimes);
  if (frog == White) ImproveWheel(record, rng);
}

// ---- The reels ----

void FrogMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Found found{
      .becomes = 1 + std::int32_t(std::max(rng() % kSymbols, rng() % kSymbols)),
      .items = Grid(result.window->reels.size(), std::vector<int>(result.window->reels.front()->symbols.size())),
      .record = RecordOf(plan.last, plan.bet)};
  if (plan.wheel == wheel)
    ArrangeBase(result, found, plan, rng);
  else
    ArrangeFree(result, found, plan, rng);
  result.own = std::move(found);
}

void FrogMachine::ArrangeBase(const Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kHoldsOneIn = 6, kSingsOneIn[] = {62, 62, 62, 9};
  constexpr std::int32_t kPlainSpins = 8;
  Record& record = *found.record;
  std::vector<Cell> bubbles = BubblesOn(*result.window);
  std::vector<std::int32_t> wished;
  if (plan.Wishes("items")) wished.assign(plan.wish->numbers.begin(), plan.wish->numbers.end());
  if (plan.Wishes("free game")) wished = {kFirstFreeGame - 1000};
  if (plan.Wishes("frogs"))
    for (const std::int64_t frog : plan.wish->numbers)
      wished.push_back(std::int32_t(std::clamp<std::int64_t>(frog, 1, 3)));
  if (plan.Wishes("wheel")) wished = {kFeedsWhite};
  if (plan.Wishes("levels")) {
    // Gives food to all frogs, because the game shows a frog's new level only when the frog eats.
    wished = {1, 2, 3, kFeedsWhite};
    record.spinTimes = std::int32_t(plan.wish->Number(0, kFirstSpins));
    record.jackpotStatus.assign(kRaisedJackpots, std::int32_t(plan.wish->Number(1, kFirstTenths)));
    record.wildMulti = std::int32_t(plan.wish->Number(2, kFirstTimes));
    for (std::int64_t i = 0; i < plan.wish->Number(3); ++i) ImproveWheel(record, rng);
  }

  Frogs sing = 0;
  for (std::size_t i = 0; i < bubbles.size(); ++i) {
    int item = i < wished.size() ? wished[i] : 0;
    if (!plan.wish && rng() % kHoldsOneIn == 0)
      item = rng.Draw({{1, 26}, {2, 26}, {3, 22}, {4, 3}, {5, 3}, {6, 3}, {7, 2}, {kFeedsWhite, 20}});
    Put(found.items, bubbles[i], item);
    for (int frog = Blue; frog < kFrogs; ++frog) {
      if ((FedBy(item) & BitOf(frog)) == 0 || plan.Wishes("levels")) continue;
      Feed(record, frog, rng);
      const bool sings = plan.wish ? !plan.Wishes("items") : sing ? rng() % 2 == 0 : rng() % kSingsOneIn[frog] == 0;
      if (sings) sing |= BitOf(frog);
    }
  }
  // The white frog's wheel turns only if no other frog starts its feature.
  found.frogs = sing & ~BitOf(White);
  if (sing == BitOf(White)) {
    found.stops = TurnWheel(record, plan, rng);
    found.frogs = FrogsOn(record.wheelConfig[std::size_t(found.stops.back())]);
  }
  if (found.frogs) found.spins = found.frogs & BitOf(Blue) ? *record.spinTimes : kPlainSpins;
}

// Draws the sectors on which the wheel stops. After coins, the wheel turns again; free games or a jackpot end it.
std::vector<std::int32_t> FrogMachine::TurnWheel(Record& record, const Plan& plan, Rng& rng) const {
  constexpr std::size_t kMaxTreats = 4;
  std::vector<std::int32_t> stops;
  const auto land = [&](auto fits) {
    std::vector<std::int32_t> places;
    for (std::size_t i = 0; i < record.wheelConfig.size(); ++i)
      if (fits(record.wheelConfig[i])) places.push_back(std::int32_t(i));
    if (!places.empty()) stops.push_back(places[rng() % places.size()]);
    return !places.empty();
  };
  if (plan.Wishes("wheel")) {
    for (const std::int64_t number : plan.wish->numbers) {
      const auto wished = std::int32_t(number);
      const bool isThere = std::ranges::count(record.wheelConfig, wished) != 0;
      const auto mayBecomeIt = [&](std::int32_t sector) {
        return KindOf(sector) == KindOf(wished) && std::ranges::count(plan.wish->numbers, sector) == 0;
      };
      if (land([&](std::int32_t sector) { return isThere ? sector == wished : mayBecomeIt(sector); }))
        record.wheelConfig[std::size_t(stops.back())] = wished;
    }
    if (!stops.empty()) return stops;
  }
  while (true) {
    const std::uint64_t ticket = rng() % 1000;
    const std::int32_t jackpot = ticket < 1 ? kMegaSector : ticket < 8 ? kGrandSector : 0;
    if (jackpot && plan.bet >= jackpots[jackpot == kMegaSector ? kMega : kGrand].unlockBet) {
      land([&](std::int32_t sector) { return sector == jackpot; });
      return stops;
    }
    const Sector kind = ticket < 380 && stops.size() < kMaxTreats ? Sector::Coins : Sector::FreeGame;
    land([&](std::int32_t sector) { return KindOf(sector) == kind; });
    if (kind == Sector::FreeGame) return stops;
  }
}

void FrogMachine::ArrangeFree(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kMarkOneIn = 4, kWheelOneIn = 60;
  constexpr std::int32_t kMaxSpins = 50, kFrogSpins = 3;
  const auto own = OwnMessage<TZevezoDavuderFreeGame>(plan.last->freeGame);
  const auto joins = [&](int frog) { return std::ranges::count(own.type, frog + 1) != 0; };
  if (joins(Red)) {
    found.times = found.record->wildMulti;
    for (const auto& reel : result.window->reels) std::ranges::replace(reel->symbols, kWild, kTimesWild);
  }
  const std::vector<Cell> bubbles = BubblesOn(*result.window);
  const bool mayTurn = plan.last->freeGame->totalFreeSpins < kMaxSpins;
  for (std::size_t i = 0; i < bubbles.size(); ++i) {
    const Cell at = bubbles[i];
    int item = 0;
    if (plan.Wishes("items")) {
      item = std::int32_t(plan.wish->Number(i));
    } else if (plan.Wishes("wheel")) {
      if (found.stop < 0) item = kFeedsWhite;
    } else if (plan.Wishes("marks")) {
      const auto jackpot = std::size_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kMega));
      if (i == 0) item = kFirstMark + int(jackpot);
    } else if (plan.wish) {
    } else if (mayTurn && found.stop < 0 && rng() % kWheelOneIn == 0) {
      item = kFeedsWhite;
    } else if (joins(Gold) && rng() % kMarkOneIn == 0) {
      do item = kFirstMark + rng.Draw({{0, 20}, {1, 20}, {2, 20}, {3, 18}, {4, 14}, {5, 8}});
      while (plan.bet < jackpots[std::size_t(item - kFirstMark)].unlockBet);
    }
    Put(found.items, at, item);
    if (item != kFeedsWhite) continue;
    found.stop = std::int32_t(rng() % own.wheelConfig.size());
    if (const auto wished = std::ranges::find(own.wheelConfig, plan.Wishes("wheel") ? plan.wish->Number() : -1);
        wished != own.wheelConfig.end())
      found.stop = std::int32_t(wished - own.wheelConfig.begin());
    const std::int32_t sector = own.wheelConfig[std::size_t(found.stop)];
    found.spins = sector > kMoreSpins ? sector - kMoreSpins : kFrogSpins;
    if (sector == Blue + 1) found.spins = std::max(kFrogSpins, found.record->spinTimes - kFirstSpins + kFrogSpins);
  }
}

void FrogMachine::EvaluateWins(Result& result, const Plan& plan) const {
  const msg::Sub<TWheelInfo> shown = result.window;
  result.window = msg::Clone(*shown);
  for (const auto& reel : result.window->reels) std::ranges::replace(reel->symbols, kBubble, FoundIn(result).becomes);
  SlotMachine::EvaluateWins(result, plan);
  result.window = shown;
}

std::int32_t FrogMachine::Times(const Result& result, std::span<const Cell> cells) const {
  const auto isTimes = [&](Cell at) {
    return result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] == kTimesWild;
  };
  return std::ranges::any_of(cells, isTimes) ? FoundIn(result).times : 1;
}

bool FrogMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish) return true;
  const std::size_t bubbles = BubblesOn(*result.window).size();
  if (plan.Wishes("items") || plan.Wishes("frogs")) return bubbles >= plan.wish->numbers.size();
  if (plan.Wishes("wheel") || plan.Wishes("marks") || (plan.Wishes("free game") && plan.wheel == wheel))
    return bubbles > 0;
  if (plan.Wishes("free game")) return true;
  return plan.Wishes("levels") ? bubbles >= kFrogs : SlotMachine::Fits(result, plan);
}

// ---- Features ----

void FrogMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.bonusGame = TBonusGame{};
  if (plan.wheel == wheel)
    CompleteBase(answer, plan, FoundIn(result), rng);
  else
    CompleteFree(answer, plan, FoundIn(result), rng);
}

// Returns the sectors of the free games' wheel:
//   1 to 3: another frog joins the free games
//   from 101 on: additional spins, also in place of frogs that take part already
std::vector<std::int32_t> FreeWheel(const std::vector<std::int32_t>& frogs) {
  std::vector<std::int32_t> wheel = {101, 1, 102, 103, 2, 101, 105, 3, 102};
  for (std::int32_t& sector : wheel)
    if (std::ranges::count(frogs, sector) != 0) sector = kMoreSpins + 2;
  return wheel;
}

void FrogMachine::CompleteBase(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng&) const {
  TZevezoDavuderThemeInfo info;
  if (plan.last) info = OwnMessage<TZevezoDavuderThemeInfo>(plan.last->themeInfo);
  std::erase_if(info.collectInfo, [&](const auto& record) { return record->bet == plan.bet; });
  info.collectInfo.push_back(found.record);
  info.specialSymbol = found.becomes;
  info.scatterItemList = WheelOf(found.items);
  answer.themeInfo->msgBytes = msg::Serialize(info);

  TZevezoDavuderFreeGame game;
  for (int frog = Blue; frog < White; ++frog)
    if (found.frogs & BitOf(frog)) game.type.push_back(frog + 1);
  game.wheelConfig = FreeWheel(game.type);
  game.jackpotCollect.assign(kMarks.size(), 0);
  answer.freeGame.ensure().msgBytes = msg::Serialize(game);
  // A copy for `Collected`, because `freeGame` is empty after the free games.
  answer.mapInfo.ensure().msgBytes = msg::Serialize(game);
  if (found.stops.empty()) return;

  TZevezoDavuderBonusGame own;
  own.wheelConfig = found.record->wheelConfig;
  own.wheelIndexResult = found.stops;
  TBonusGame bonus = BonusGame(plan);
  for (const std::int32_t stop : found.stops) {
    const std::int32_t sector = own.wheelConfig[std::size_t(stop)];
    if (KindOf(sector) == Sector::Coins) bonus.bonusWin = bonus.bonusWin + sector * plan.bet;
    if (KindOf(sector) != Sector::Jackpot) continue;
    bonus.jpWin.push_back(plan.jackpots->Win(sector == kMegaSector ? kMega : kGrand, plan.bet));
    bonus.bonusWin = bonus.bonusWin + bonus.jpWin.back()->jpWin;
  }
  BeginBonus(answer, std::move(bonus), own);
}

TJpWin FrogMachine::WinJackpot(std::int32_t jackpot, const Record& record, const Plan& plan) const {
  TJpWin win = plan.jackpots->Win(jackpot, plan.bet);
  if (jackpot < kRaisedJackpots)
    win.jpWin = plan.jackpots->won.back() = win.jpWin * record.jackpotStatus[std::size_t(jackpot)] / 10;
  return win;
}

void FrogMachine::CompleteFree(Rsp_Spin& answer, const Plan& plan, const Found& found, Rng&) const {
  auto game = OwnMessage<TZevezoDavuderFreeGame>(answer.freeGame);
  game.specialSymbol = found.becomes;
  game.scatterItemList = WheelOf(found.items);
  if (plan.Wishes("marks")) {
    const auto jackpot = std::size_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kMega));
    game.jackpotCollect[jackpot] = kMarks[jackpot] - 1;
  }
  for (const auto& reel : found.items)
    for (const int item : reel)
      if (item >= kFirstMark) ++game.jackpotCollect[std::size_t(item - kFirstMark)];
  for (std::size_t i = 0; i < kMarks.size(); ++i)
    while (game.jackpotCollect[i] >= kMarks[i]) {
      game.jackpotCollect[i] -= kMarks[i];
      answer.freeGame->jpWin.push_back(WinJackpot(std::int32_t(i), *found.record, plan));
    }
  if (found.stop >= 0) {
    TZevezoDavuderBonusGame own;
    own.wheelConfig = game.wheelConfig;
    own.wheelIndexResult = {found.stop};
    TBonusGame bonus = BonusGame(plan);
    bonus.msgBytes = msg::Serialize(own);
    if (const std::int32_t sector = own.wheelConfig[std::size_t(found.stop)]; sector < kMoreSpins) {
      game.type.push_back(sector);
      game.wheelConfig = FreeWheel(game.type);
    }
    BeginBonus(answer, std::move(bonus));
  }
  answer.freeGame->msgBytes = msg::Serialize(game);
  answer.mapInfo.ensure().msgBytes = msg::Serialize(game);
}

// After a feature, resets the improvements of the frogs that took part.
void FrogMachine::Collected(Rsp_Spin& last, std::int32_t feature) const {
  const bool isAmidFreeGame =
      feature == FEATURE_BONUS_GAME && last.freeGame->freeSpins != last.freeGame->totalFreeSpins;
  if (isAmidFreeGame) return;
  Frogs fed = BitOf(White);
  if (feature == FEATURE_FREE_GAME) {
    fed = 0;
    for (const std::int32_t frog : OwnMessage<TZevezoDavuderFreeGame>(last.mapInfo).type) fed |= BitOf(frog - 1);
  }
  auto info = OwnMessage<TZevezoDavuderThemeInfo>(last.themeInfo);
  for (const auto& record : info.collectInfo)
    for (int frog = Blue; record->bet == last.betCoin && frog < kFrogs; ++frog)
      if (fed & BitOf(frog)) FeedNothing(*record, frog);
  last.themeInfo->msgBytes = msg::Serialize(info);
}

}  // namespace

namespace Theme10051 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<FrogMachine>(); }
}  // namespace Theme10051

#include "gateway/play/begin_features.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10018/diamond_rush.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kWild = 1001, kFirstPart = 1002, kLastPart = 1004, kScatter = 2001, kSunSymbol = 2021;
constexpr std::int32_t kWildWheel = 1011, kFreeWheel = 1021, kSuperWheel = 1031;
constexpr int kReels = 5, kRows = 3, kDoor = 10, kFreeGamesForSuper = 5, kJars = 12, kFirstJackpot = 21;
constexpr int kLastCalledSymbol = 2;  // when a sun lands, symbols 0 to 2 turn wild

enum Bonus { None, Treasure, Rush };
struct Found {
  int door = 0;  // position of the doors above the reels; kDoor: fully open, which wins free games
  Bonus bonus = None;
  int newReels = 0;  // number of reels that a tall wild has filled in this spin
  Cells randomWilds;
};

constexpr bool IsPart(std::int32_t symbol) { return symbol >= kFirstPart && symbol <= kLastPart; }
bool HasPart(const TReelInfo& reel) { return std::ranges::any_of(reel.symbols, IsPart); }

// Features:
//   - Wilds open two doors above the reels, step by step. Open doors win free games with tall wilds.
//   - Three scatters win other free games. Every fifth time, these are super free games.
//   - A wild may also win a bonus in which the player opens jars or diamonds.
class ScarabMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& answer) const override { answer.themeInfo->msgBytes = msg::Serialize(Doors(0)); }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override;
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  // True if the jar that the player has opened contains free games.
  bool BringsMore(const Rsp_Spin& spin) const override {
    return OwnMessage<TEgyptBonusGame>(spin.bonusGame).tbPickResult == kScatter;
  }
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  // Results that tests can wish for:
  //   "door 4"         the doors above the reels have opened 4 of 10 steps
  //   "wild game"      the doors are open, and win free games
  //   "long wild 2 0"  in these free games, a tall wild lands on reel 2, with its lowest part in row 0
  //   "super game"     three scatters win super free games
  //   "sun"            in the free games of scatters, a sun lands, which turns symbols wild
  //   "treasure 3030"  the jar that the player picks contains this prize; 2001: free games
  //   "rush 3010 2 20 2011 3015 ..."  what the diamonds contain, in the order in which the player opens them
  //   "wheel 3020"     a diamond contains a wheel that stops at this prize
  std::vector<std::string> OwnWishes() const override {
    return {"door", "wild game", "long wild", "super game", "sun", "treasure", "rush", "wheel"};
  }
  static bool WishesRush(const Plan& plan) { return plan.Wishes("rush") || plan.Wishes("wheel"); }
  static TEgyptThemeInfo Doors(std::int32_t level) { return {.doorLv = level, .maxDoorLv = kDoor}; }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void ArrangeBase(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void ArrangeWildGame(Result& result, Found& found, const Plan& plan, Rng& rng) const;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

  void OpenJar(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
  void OpenDiamonds(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
  std::int64_t Worth(std::int32_t id, std::int64_t bet) const { return id > 3000 ? bet * (id - 3000) / 10 : bet; }
};

const Found& FoundIn(const SlotMachine::Result& result) { return std::any_cast<const Found&>(result.own); }
std::int32_t PipsOf(const Rsp_Spin& answer) { return OwnMessage<TEgyptFreeGame>(answer.mapInfo).trFgTimes; }

// ---- The reels ----

void ScarabMachine::PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const {
  const TEgyptFreeGame own = OwnMessage<TEgyptFreeGame>(last.freeGame);
  plan.wheel = own.trWildFG ? kWildWheel : own.trSFG ? kSuperWheel : kFreeWheel;
}

void ScarabMachine::ArrangeBase(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kRandomOneIn = 40, kDoorOneIn = 7, kBonusOneIn = 50, kLockedBonusOneIn = 16;
  constexpr std::size_t kMeterLevel = 2;
  TWheelInfo& window = *result.window;
  if (!plan.wish && rng() % kRandomOneIn == 0) {
    for (std::uint64_t i = 0; i < 2 + rng() % 3; ++i) {
      const Cell at{1 + int(rng() % (kReels - 1)), int(rng() % kRows)};
      if (SymbolAt(window, at) != kScatter) Add(found.randomWilds, {at});
    }
    for (const Cell at : found.randomWilds) SymbolAt(window, at) = kWild;
  }
  const bool hasWild = !CellsOf(window, kWild).empty();
  found.door = plan.last ? int(*OwnMessage<TEgyptThemeInfo>(plan.last->themeInfo).doorLv) : 0;
  if (plan.Wishes("door")) found.door = std::clamp(int(plan.wish->Number()), 0, kDoor - 1);
  if (plan.Wishes("wild game")) found.door = kDoor;
  if (plan.Wishes("treasure")) found.bonus = Treasure;
  if (WishesRush(plan)) found.bonus = Rush;
  if (plan.wish || !hasWild) return;
  // Low bets don't open the doors, but win the other bonuses more often.
  const bool isOpen = plan.bet >= levels.at(kMeterLevel);
  if (isOpen && rng() % kDoorOneIn == 0) ++found.door;
  if (found.door < kDoor && rng() % (isOpen ? kBonusOneIn : kLockedBonusOneIn) == 0)
    found.bonus = rng() % 2 == 0 ? Treasure : Rush;
}

// Tall wilds stay on their reels. New ones may land on the other reels.
void ScarabMachine::ArrangeWildGame(Result& result, Found& found, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 16, kPlaces = kRows + 2;
  constexpr int kMaxWilds = 2;  // at most this number of tall wilds lands by chance
  const auto& before = plan.last->freeGame->wheel;
  int taken = 0;
  for (const auto& reel : before->reels) taken += HasPart(*reel);
  for (int x = 0; x < kReels; ++x) {
    const bool isTaken = HasPart(*before->reels.at(std::size_t(x)));
    const bool isWished = plan.Wishes("long wild") && plan.wish->Number() == x;
    if (!isTaken && !isWished && (plan.wish || taken >= kMaxWilds || rng() % kOneIn != 0)) continue;
    found.newReels += !isTaken, taken += !isTaken;
    const int lowest = isTaken    ? kRows - 1
                       : isWished ? std::clamp(int(plan.wish->Number(1)), 0, int(kPlaces) - 1)
                                  : int(rng() % kPlaces);
    const auto put = [&](TWheelInfo& rows, int first) {
      std::vector<std::int32_t>& symbols = rows.reels[std::size_t(x)]->symbols;
      for (int i = 0; i < int(symbols.size()); ++i)
        if (const int part = first + i - lowest + kLastPart; IsPart(part)) symbols[std::size_t(i)] = part;
    };
    put(*result.above, -1);
    put(*result.window, 0);
    put(*result.below, kRows);
  }
}

void ScarabMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Found found;
  if (plan.wheel == wheel) ArrangeBase(result, found, plan, rng);
  if (plan.wheel == kWildWheel) ArrangeWildGame(result, found, plan, rng);
  result.own = std::move(found);
}

// Counts symbols that turn wild as wilds. The reply still has the original symbols.
void ScarabMachine::EvaluateWins(Result& result, const Plan& plan) const {
  Cells turned;
  const TWheelInfo& window = *result.window;
  const bool isSunCalling =
      plan.wheel == kSuperWheel || (plan.wheel == kFreeWheel && !CellsOf(window, kSunSymbol).empty());
  for (int x = 0; x < kReels; ++x) {
    const TReelInfo& reel = *window.reels[std::size_t(x)];
    const bool isTaken = plan.wheel == kWildWheel && HasPart(reel);
    for (int y = 0; y < int(reel.symbols.size()); ++y)
      if (isTaken || (isSunCalling && reel.symbols[std::size_t(y)] <= kLastCalledSymbol)) turned.push_back({x, y});
  }
  EvaluateAsWild(turned, result, plan);
}

std::int32_t ScarabMachine::FreeSpins(const Result& result, const Plan& plan) const {
  constexpr std::int32_t kWildSpins = 5, kExtraSpins = 5;
  const Found& found = FoundIn(result);
  if (plan.wheel == kWildWheel) return found.newReels;
  if (plan.wheel != wheel) return result.scatters >= 3 ? kExtraSpins : 0;
  return found.door == kDoor ? kWildSpins : SlotMachine::FreeSpins(result, plan);
}

// Refuses results with more than one feature.
bool ScarabMachine::Fits(const Result& result, const Plan& plan) const {
  const Found& found = FoundIn(result);
  if (plan.Wishes("sun") && plan.wheel == kFreeWheel) return !CellsOf(*result.window, kSunSymbol).empty();
  if (plan.wheel != wheel) return !plan.wish || !plan.Wishes("free game") || result.freeSpins > 0;
  const bool winsFreeGames = result.scatters >= 3;
  if (int(winsFreeGames) + int(found.door == kDoor) + int(found.bonus != None) > 1) return false;
  if (!plan.wish) return true;
  if (plan.Wishes("free game") || plan.Wishes("super game")) return winsFreeGames;
  if (plan.Wishes("wild game") || found.bonus != None) return true;
  if (winsFreeGames || found.door == kDoor) return false;
  return plan.Wishes("door") || plan.Wishes("jackpot") ? result.win == 0 : SlotMachine::Fits(result, plan);
}

// ---- Features ----

void ScarabMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.bonusGame = TBonusGame{};
  if (plan.wheel != wheel) return;
  const Found& found = FoundIn(result);
  TEgyptThemeInfo own = Doors(found.door);
  own.trRandomWild = !found.randomWilds.empty();
  own.randomWildPos = ListOf(found.randomWilds);
  answer.themeInfo->msgBytes = msg::Serialize(own);

  answer.freeGame.ensure();
  if (found.bonus == Treasure) OpenJar(answer, plan, rng);
  if (found.bonus == Rush) OpenDiamonds(answer, plan, rng);

  // `pips`: how often free games were won since the last super free games.
  std::int32_t pips = PipsOf(answer);
  if (plan.Wishes("super game")) pips = kFreeGamesForSuper - 1;
  const bool isWildGame = found.door == kDoor;
  const bool counts = !isWildGame && std::ranges::count(answer.featureList, FEATURE_FREE_GAME) > 0;
  pips += counts;
  const bool isSuper = pips >= kFreeGamesForSuper;
  answer.freeGame->msgBytes =
      msg::Serialize(TEgyptFreeGame{.trWildFG = isWildGame, .trSFG = counts && isSuper, .trFgTimes = pips});
  answer.mapInfo.ensure().msgBytes = msg::Serialize(TEgyptFreeGame{.trFgTimes = isSuper ? 0 : pips});
}

// After free games, closes the doors above the reels if they are fully open.
void ScarabMachine::Collected(Rsp_Spin& last, std::int32_t feature) const {
  if (feature != FEATURE_FREE_GAME) return;
  last.freeGame.ensure().msgBytes = msg::Serialize(TEgyptFreeGame{.trFgTimes = PipsOf(last)});
  if (OwnMessage<TEgyptThemeInfo>(last.themeInfo).doorLv >= kDoor) last.themeInfo->msgBytes = msg::Serialize(Doors(0));
}

// Draws any jackpot. If the bet is too low for this jackpot, machine_session.cpp draws the whole spin again.
std::int32_t AnyJackpot(Rng& rng) { return rng.Draw({{21, 40}, {22, 20}, {23, 10}, {24, 5}, {25, 1}}); }

void ScarabMachine::OpenJar(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  constexpr std::int32_t kSpins = 8;
  const auto draw = [&] {
    const std::int32_t id = rng.Draw(
        {{3050, 20}, {3080, 20}, {3100, 20}, {3150, 14}, {3200, 10}, {3300, 5}, {kScatter, 8}, {kFirstJackpot, 4}});
    return id == kFirstJackpot ? AnyJackpot(rng) : id;
  };
  TEgyptBonusGame own{.trTreasureBonus = true, .tbPickResult = draw()};
  if (plan.Wishes("treasure")) own.tbPickResult = std::int32_t(plan.wish->Number(0, 3030));
  for (int i = 1; i < kJars; ++i) own.tbNoPickList.push_back(draw());
  TBonusGame game = BonusGame(plan);
  game.bonusWin = Worth(own.tbPickResult, plan.bet);
  if (own.tbPickResult < 2000) plan.jackpots->WinIn(game, own.tbPickResult - kFirstJackpot, plan.bet);
  if (own.tbPickResult == kScatter) BeginFreeGames(answer, FreeGames(kSpins, plan.bet, *answer.themeInfo));
  BeginBonus(answer, std::move(game), own);
}

void ScarabMachine::OpenDiamonds(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  const auto draw = [&] {
    return rng.Draw(
        {{3010, 18}, {3015, 18}, {3020, 12}, {3030, 8}, {3050, 4}, {1, 7}, {2, 4}, {20, 3}, {30, 1}, {2011, 8}});
  };
  TEgyptBonusGame own{.trDiamondRush = true};
  std::vector<std::int64_t> wished = plan.Wishes("rush") ? plan.wish->numbers : std::vector<std::int64_t>();
  if (plan.Wishes("wheel")) wished = {DiamondRush::kWheel, 3010, 3010};
  // Some tiles bring more picks. The last tiles are always coins, because no tiles are left for more picks.
  const auto left = [&] { return DiamondRush::StateAfter(own.drPickList).picks; };
  while (left() > 0) {
    const std::size_t place = own.drPickList.size();
    const bool isLate = int(place) + left() + 2 >= DiamondRush::kTiles;
    own.drPickList.push_back(place < wished.size()       ? std::int32_t(wished[place])
                             : isLate || !wished.empty() ? 3010
                                                         : draw());
  }
  while (own.drPickList.size() + own.drNoPickList.size() < std::size_t(DiamondRush::kTiles))
    own.drNoPickList.push_back(draw());

  TBonusGame game = BonusGame(plan);
  for (const std::int32_t id : own.drPickList) {
    if (DiamondRush::KindOf(id) == DiamondRush::Coins) game.bonusWin = game.bonusWin + Worth(id, plan.bet);
    if (DiamondRush::KindOf(id) != DiamondRush::Wheel) continue;
    std::int32_t won = rng.Draw({{3010, 24}, {3020, 24}, {3030, 20}, {3040, 15}, {3050, 14}, {kFirstJackpot, 4}});
    if (won == kFirstJackpot) won = AnyJackpot(rng);
    if (plan.Wishes("wheel")) won = std::int32_t(plan.wish->Number(0, 3020));
    own.drWheelResult.push_back(won);
    if (won > 3000) {
      game.bonusWin = game.bonusWin + Worth(won, plan.bet);
    } else {
      plan.jackpots->WinIn(game, won - kFirstJackpot, plan.bet);
    }
  }
  if (const int times = DiamondRush::StateAfter(own.drPickList).times; times > 0)
    game.bonusWin = game.bonusWin * times / 10;
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10018 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<ScarabMachine>(); }
}  // namespace Theme10018

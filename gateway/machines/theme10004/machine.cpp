#include <nlohmann/json.hpp>

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1004.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10004/tigers.h"

using namespace Slot2;
using namespace Tigers;

namespace {

constexpr std::int32_t kPrincessWheel = 1021, kMapWheel = 1031;
constexpr std::int32_t kWheelSpins = 8, kPrincessSpins = 6, kMapSpins = 6;
constexpr std::size_t kMeterLevel = 2;     // index in `levels` of the lowest bet that fills the map's meter
constexpr std::size_t kLampsForWheel = 3;  // number of lamps (scatter symbols) that turn the wheel

}  // namespace

// Features:
//   - Tigers fill a meter. A full meter moves the player one step along a map.
//   - Wilds fill a purse, which bursts sooner or later and pays.
//   - A princess on the first reel pays all coins on the board.
class TigerMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TRirezidoMapInfo{.mapNeedCredits = kNeededCredits})};
    TRirezidoThemeInfo own;
    for (const std::int64_t bet : bets) own.purseStatus.push_back(TRirezidoPurseStatus{.bet = bet, .purseStatus = 0});
    first.themeInfo->msgBytes = msg::Serialize(own);
  }
  void BeginWay(Rsp_Spin& last) const override {
    const std::int32_t credits = OwnMessage<TRirezidoMapInfo>(last.mapInfo).mapCredits;
    last.mapInfo =
        TMapInfo{.msgBytes = msg::Serialize(TRirezidoMapInfo{.mapCredits = credits, .mapNeedCredits = kNeededCredits})};
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    SlotMachine::PlanFreeSpin(last, plan);
    const std::int32_t kind = OwnMessage<TRirezidoFreeGame>(last.freeGame).fgType;
    if (kind == OfPrincess) plan.wheel = kPrincessWheel;
    if (kind == OfMap) plan.wheel = kMapWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t) const override {
    // If a full meter has started this feature, empties the meter, and moves the player one step along the map.
    TRirezidoMapInfo map = OwnMessage<TRirezidoMapInfo>(last.mapInfo);
    if (map.mapCredits < map.mapNeedCredits) return;
    map.stage = (map.stage + 1) % kSteps;
    map.mapCredits = 0;
    last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  }

 private:
  static constexpr std::int32_t kNeededCredits = 230;

  // Results that a test can ask for (gateway/README.md says how):
  //   "wheel 3"     the wheel is won, and stops at this result
  //   "purse"       the purse bursts
  //   "princess 4"  the princess comes, with this number of extra coins
  //   "stage 7"     moves the player to this step of the map
  //   "slot 22"     the small slot machine ends on three symbols with this number
  std::vector<std::string> OwnWishes() const override { return {"wheel", "purse", "princess", "stage", "slot"}; }
  void ReadOwn(const nlohmann::json& config) override;

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  static void BringPrincess(Result& result, const Plan& plan, Rng& rng);
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    // in the base game, scatters turn a wheel instead of winning free spins
    return plan.wheel == wheel ? 0 : SlotMachine::FreeSpins(result, plan);
  }
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override;

  std::int64_t Gold(std::int32_t coin, std::int64_t bet) const { return bet * multiples_.at(coin) / 10; }
  std::vector<TRirezidoExtraBonus> ExtraCoins(const TWheelInfo& wheel, std::int64_t wanted, Rng& rng) const;
  template <class Game>
  void PayCoins(Game& game, const std::vector<TRirezidoExtraBonus>& extras, std::int64_t bet) const;
  void FreeSpinOf(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void TurnWheel(Rsp_Spin& answer, TRirezidoThemeInfo& own, const Plan& plan, Rng& rng) const;
  bool FillPurse(Rsp_Spin& answer, TRirezidoThemeInfo& own, const Plan& plan, bool mayBurst, Rng& rng) const;
  void FillMeter(Rsp_Spin& answer, const Plan& plan, bool mayStep, Rng& rng) const;
  void OpenSmallSlot(Rsp_Spin& answer, const Plan& plan, std::int64_t bet, Rng& rng) const;

  // By symbol: a coin's value in tenths of the bet, or a wild's multiplier.
  std::map<std::int32_t, std::int32_t> multiples_;
  std::map<std::int32_t, std::int32_t> wildsOf_;  // for each step of the map: the kind of wilds in its free games
};

void TigerMachine::ReadOwn(const nlohmann::json& config) {
  for (const auto& row : config.at("SymbolMultipleConfig")) multiples_[row.at("ID")] = row.at("multiple");
  for (const auto& node : config.at("MapNodeInfo")) wildsOf_[node.at("step")] = node.at("type");
  // Repeats the paylines of the base game for three boards beside each other.
  for (int board = 0; board < kBoards; ++board)
    for (Line line : lines.at(wheel)) {
      for (Cell& at : line) at.x += board * kReels;
      lines[kMapWheel].push_back(std::move(line));
    }
}

// ---- The reels ----

// In one random spin of the princess's free games, fills the first reel with her symbol.
void TigerMachine::BringPrincess(Result& result, const Plan& plan, Rng& rng) {
  const TFreeGame& game = *plan.last->freeGame;
  const bool wasHere = !OwnMessage<TRirezidoFreeGame>(plan.last->freeGame).bonusExtras.empty();
  if (wasHere || plan.wish || rng() % std::uint64_t(std::max(*game.freeSpins, 1)) != 0) return;
  for (const auto& wheel : {result.above, result.below})
    std::ranges::replace(wheel->reels.front()->symbols, kPrincess, kTiger);
  std::ranges::fill(result.window->reels.front()->symbols, kPrincess);
}

// Adds wilds to the reels, but never replaces scatters.
void TigerMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  std::vector<Cell> wildCells;
  auto& reels = result.window->reels;
  const auto draw = [&](int from, int reelsThere, std::uint64_t most) {
    for (std::uint64_t left = rng() % (most + 1); left > 0; --left) {
      const Cell at{from + 1 + int(rng() % std::uint64_t(reelsThere - 1)), int(rng() % 3)};
      if (reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] != kScatter) wildCells.push_back(at);
    }
  };
  if (plan.wheel == kPrincessWheel) {
    BringPrincess(result, plan, rng);
  } else if (plan.wheel == freeWheel) {
    if (rng() % 5 < 3) draw(0, kReels, 4);
  } else if (plan.wheel == kMapWheel) {
    const std::int32_t kind = wildsOf_.at(OwnMessage<TRirezidoMapInfo>(plan.last->mapInfo).stage + 1);
    const TRirezidoFreeGame game = OwnMessage<TRirezidoFreeGame>(plan.last->freeGame);
    if (kind == StayingWilds)
      for (const auto& at : game.wildPos) wildCells.push_back({at->x, at->y});
    for (int board = 0; board < kBoards; ++board) {
      const int from = board * kReels;
      if (kind == RandomWilds) draw(from, kReels, 3);
      if (kind == StayingWilds && rng() % 3 == 0) draw(from, kReels, 1);
      if (kind == MultiplyingWilds) reels[std::size_t(from + 2)]->symbols[1] = std::int32_t(1002 + rng() % 7);
    }
  }
  std::ranges::sort(wildCells);
  wildCells.erase(std::ranges::unique(wildCells).begin(), wildCells.end());
  for (const Cell at : wildCells) reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] = kWild;
  result.own = std::move(wildCells);
}

// The wild in the middle of a board multiplies all lines through it.
std::int32_t TigerMachine::Times(const Result& result, std::span<const Cell> cells) const {
  for (const Cell at : cells) {
    const std::int32_t symbol = result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
    if (symbol > kWild && IsWild(symbol)) return multiples_.at(symbol);
  }
  return 1;
}

bool TigerMachine::Fits(const Result& result, const Plan& plan) const {
  const bool isBase = plan.wheel == wheel, mayBeHers = isBase || plan.wheel == kPrincessWheel;
  const bool hasPrincess = mayBeHers && HasPrincess(result.window->reels.front()->symbols);
  if (hasPrincess && result.scatters >= kLampsForWheel) return false;
  if (plan.Wishes("princess")) return hasPrincess || !mayBeHers;
  if (plan.Wishes("wheel")) return !isBase || result.scatters >= kLampsForWheel;
  if (plan.Wishes("free game")) return plan.wheel == kMapWheel || result.scatters >= kLampsForWheel;
  if (isBase && plan.wish && (hasPrincess || result.scatters >= kLampsForWheel)) return false;
  if (plan.Wishes("purse") || plan.Wishes("stage") || plan.Wishes("slot")) return result.scatters < kLampsForWheel;
  return SlotMachine::Fits(result, plan);
}

// ---- Coins ----

// Draws additional coins, for cells without a coin or a scatter.
std::vector<TRirezidoExtraBonus> TigerMachine::ExtraCoins(const TWheelInfo& wheel, std::int64_t wanted,
                                                          Rng& rng) const {
  std::vector<Cell> places;
  for (int x = 1; x < int(wheel.reels.size()); ++x)
    for (int y = 0; y < int(wheel.reels[std::size_t(x)]->symbols.size()); ++y)
      if (const int there = wheel.reels[std::size_t(x)]->symbols[std::size_t(y)]; !IsCoin(there) && there != kScatter)
        places.push_back({x, y});
  std::ranges::shuffle(places, rng);
  places.resize(std::min(places.size(), std::size_t(wanted)));
  std::vector<TRirezidoExtraBonus> extras;
  for (const Cell at : places)
    extras.push_back({.pos = PositionOf(at), .bonusSymbol = std::int32_t(kFirstCoin + std::min(rng() % 7, rng() % 7))});
  return extras;
}

template <class Game>
void TigerMachine::PayCoins(Game& game, const std::vector<TRirezidoExtraBonus>& extras, std::int64_t bet) const {
  for (const auto& reel : game.wheel->reels)
    for (const std::int32_t symbol : reel->symbols)
      if (IsCoin(symbol)) game.baseWin = game.baseWin + Gold(symbol, bet);
  for (const TRirezidoExtraBonus& extra : extras) game.baseWin = game.baseWin + Gold(extra.bonusSymbol, bet);
}

template <class Own>
static void SendExtras(Own& own, const std::vector<TRirezidoExtraBonus>& extras) {
  own.bonusExtras.clear();
  for (const TRirezidoExtraBonus& extra : extras) own.bonusExtras.push_back(msg::Clone(extra));
}

// ---- What follows from a spin ----

void TigerMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  if (answer.curFeature == FEATURE_FREE_GAME) return FreeSpinOf(answer, plan, result, rng);
  TRirezidoThemeInfo own = OwnMessage<TRirezidoThemeInfo>(plan.last->themeInfo);
  own.bonusExtras.clear();
  const bool turnsWheel = result.scatters >= kLampsForWheel,
             hasPrincess = HasPrincess(result.window->reels.front()->symbols);
  if (hasPrincess) {
    const std::int64_t wanted = plan.Wishes("princess") ? plan.wish->Number(0, 4) : std::int64_t(3 + rng() % 4);
    const auto extras = ExtraCoins(*answer.themeInfo->wheel, wanted, rng);
    PayCoins(*answer.themeInfo, extras, plan.bet);
    SendExtras(own, extras);
  }
  // A spin wins at most one feature.
  const bool isQuiet = !turnsWheel && !hasPrincess && (!plan.wish || plan.Wishes("purse"));
  const bool bursts = FillPurse(answer, own, plan, isQuiet, rng);
  if (turnsWheel) TurnWheel(answer, own, plan, rng);
  FillMeter(answer, plan, !turnsWheel && !hasPrincess && !bursts && !plan.wish, rng);
  answer.themeInfo->msgBytes = msg::Serialize(own);
}

// Completes a free spin. A princess on the first reel adds rows, and pays all coins.
void TigerMachine::FreeSpinOf(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  TFreeGame& game = *answer.freeGame;
  TRirezidoFreeGame own = OwnMessage<TRirezidoFreeGame>(answer.freeGame);
  own.wildPos.clear();
  for (const Cell at : std::any_cast<const std::vector<Cell>&>(result.own)) own.wildPos.push_back(PositionOf(at));
  if (own.fgType == OfPrincess && HasPrincess(game.wheel->reels.front()->symbols)) {
    constexpr int kMoreRows = 3;
    for (std::size_t reel = 1; reel < game.wheel->reels.size(); ++reel) {
      Strip strip = strips.at(plan.wheel)[reel];
      std::erase(strip, kScatter);  // scatters wouldn't count in the additional rows
      auto& symbols = game.wheel->reels[reel]->symbols;
      for (int row = 0; row < kMoreRows; ++row) symbols.insert(symbols.begin(), strip[rng() % strip.size()]);
    }
    const auto extras = ExtraCoins(*game.wheel, std::int64_t(3 + rng() % 5), rng);
    PayCoins(game, extras, plan.bet);
    SendExtras(own, extras);
  }
  game.msgBytes = msg::Serialize(own);
}

static void BeginFree(Rsp_Spin& answer, FreeKind kind, std::int32_t spins, std::int64_t bet) {
  BeginFreeGames(answer, FreeGames(spins, bet, *answer.themeInfo), TRirezidoFreeGame{.fgType = kind});
}

static auto PurseAt(TRirezidoThemeInfo& own, std::int64_t bet) {
  return std::ranges::find_if(own.purseStatus, [bet](const auto& row) { return row->bet == bet; });
}
// Returns the coins that a purse pays, and empties it.
static std::int64_t Burst(TRirezidoPurseStatus& purse, std::int64_t bet, Rng& rng) {
  const std::int64_t full = purse.purseStatus;
  purse.purseStatus = 0;
  return bet * (4 + 2 * full + std::int64_t(rng() % 6));
}

// ---- The wheel ----

void TigerMachine::TurnWheel(Rsp_Spin& answer, TRirezidoThemeInfo& own, const Plan& plan, Rng& rng) const {
  constexpr double kWeights[] = {90, 14, 1, 400, 205, 290};
  std::int32_t won = rng.Draw(kWeights);
  if (won <= Grand && plan.bet < jackpots[std::size_t(won)].unlockBet) won = ThePurse;
  if (plan.Wishes("wheel")) won = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, PlainGames));
  if (plan.Wishes("free game")) won = PlainGames;
  TBonusGame game = BonusGame(plan);
  if (won <= Grand) {
    plan.jackpots->WinIn(game, won, plan.bet);
  } else if (won == ThePurse) {
    if (const auto purse = PurseAt(own, plan.bet); purse != own.purseStatus.end())
      game.bonusWin = Burst(**purse, plan.bet, rng);
  } else {
    const bool isPrincess = won == PrincessGames;
    BeginFree(answer, isPrincess ? OfPrincess : Plain, isPrincess ? kPrincessSpins : kWheelSpins, plan.bet);
  }
  BeginBonus(answer, std::move(game), TRirezidoBonusGame{.bonusType = Wheel, .wheelRes = won});
}

// ---- The purses ----

bool TigerMachine::FillPurse(Rsp_Spin& answer, TRirezidoThemeInfo& own, const Plan& plan, bool mayBurst,
                             Rng& rng) const {
  constexpr std::int32_t kMaxStatus = 7;
  // Low bets don't fill the map's meter, but their purses burst more often.
  const std::uint64_t oneIn = plan.bet >= levels.at(kMeterLevel) ? 12 : 3;
  const auto purse = PurseAt(own, plan.bet);
  if (purse == own.purseStatus.end()) return false;
  std::int64_t coins = 0;
  for (const auto& reel : answer.themeInfo->wheel->reels)
    coins += std::ranges::count(reel->symbols, kWild) == std::ssize(reel->symbols);
  const std::int32_t full = (*purse)->purseStatus + std::int32_t(coins);
  const bool bursts = plan.Wishes("purse") || (coins > 0 && rng() % oneIn < std::uint64_t(full) / 2);
  (*purse)->purseStatus = std::min(full, kMaxStatus);
  if (!mayBurst || !bursts) return false;
  BeginBonus(answer, {.bonusWin = Burst(**purse, plan.bet, rng), .bet = plan.bet},
             TRirezidoBonusGame{.bonusType = FullPurse});
  return true;
}

// ---- The map ----

void TigerMachine::FillMeter(Rsp_Spin& answer, const Plan& plan, bool mayStep, Rng& rng) const {
  TRirezidoMapInfo map = OwnMessage<TRirezidoMapInfo>(answer.mapInfo);
  std::int32_t tigers = 0;
  if (plan.bet >= levels.at(kMeterLevel))
    for (const auto& reel : answer.themeInfo->wheel->reels)
      tigers += std::int32_t(std::ranges::count(reel->symbols, kTiger));
  map.avgBet = MeanBet(map.avgBet, map.mapCredits, plan.bet, tigers);
  map.mapCredits = map.mapCredits + tigers;
  const bool isWished = plan.Wishes("stage") || plan.Wishes("slot");
  if (plan.Wishes("stage")) map.stage = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 1, kSteps)) - 1;
  if (plan.Wishes("slot") && IsBuilding(map.stage + 1)) map.stage = map.stage + 1 < kSteps ? map.stage + 1 : 0;
  const bool isStepDue = isWished || (mayStep && map.mapCredits >= map.mapNeedCredits);
  map.mapCredits = isStepDue ? *map.mapNeedCredits : std::min(*map.mapCredits, map.mapNeedCredits - 1);
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  if (!isStepDue) return;
  if (!IsBuilding(map.stage + 1)) return OpenSmallSlot(answer, plan, map.avgBet, rng);
  BeginFree(answer, OfMap, kMapSpins, map.avgBet);
  answer.freeGame->avgBet = true;
}

// The small slot spins until its middle row wins.
void TigerMachine::OpenSmallSlot(Rsp_Spin& answer, const Plan& plan, std::int64_t bet, Rng& rng) const {
  constexpr double kWeights[] = {3500, 2500, 1500, 1000, 1000, 390, 109, 1};
  constexpr std::size_t kRows = 3, kMaxSpins = 4;
  auto won = std::size_t(rng.Draw(kWeights));
  if (plan.Wishes("slot")) {
    const auto wished = std::ranges::find(kPrizes, plan.wish->Number(), &SlotPrize::row);
    if (wished != kPrizes.end()) won = std::size_t(wished - kPrizes.begin());
  }
  const SlotPrize& prize = kPrizes[won];
  const auto any = [&] { return kPrizes[rng() % kPrizes.size()].outer; };
  TRirezidoLittleSlots slots;
  for (std::size_t left = rng() % kMaxSpins + 1; left > 0; --left) {
    TWheelInfo window;
    const auto bell = int(rng() % kSmallReels);  // puts a bell on one reel; a single bell wins nothing
    for (int reel = 0; reel < kSmallReels; ++reel) {
      TReelInfo column;
      for (std::size_t row = 0; row < kRows; ++row) column.symbols.push_back(any());
      std::int32_t& middle = column.symbols[1];
      while (middle == kBell) middle = any();
      if (reel == bell) middle = kBell;
      if (left == 1) middle = reel == 1 ? prize.inner : prize.outer;
      window.reels.push_back(std::move(column));
    }
    slots.reelInfo.push_back(TSlotsReelInfo{.wheel = std::move(window)});
  }
  slots.winLines.push_back(TWinLines{.lineId = 1, .symbol = prize.row, .count = kSmallReels});
  TRirezidoBonusGame own{.bonusType = SmallSlot};
  own.lsInfo = std::move(slots);
  BeginBonus(answer, {.bonusWin = bet * prize.worth / baseBet, .bet = bet, .avgBet = true}, own);
}

namespace Theme10004 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<TigerMachine>(); }
}  // namespace Theme10004

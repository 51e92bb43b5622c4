#include <nlohmann/json.hpp>

#include "gateway/play/begin_features.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1001.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10001/piggy_coins.h"

using namespace Slot2;

// Features:
//   - Coins fill a meter. A full meter moves a piggy one step along a map.
//   - Steps of the map bring coins, boosters or free games.
//   - Six coins in one spin bring free games, too.
class PiggyMachine : public SlotMachine {
 public:
  void Begin(Slot2::Rsp_Spin& first) const override;
  void BeginWay(Slot2::Rsp_Spin& last) const override;
  void PlanFreeSpin(const Slot2::Rsp_Spin& last, Plan& plan) const override;
  void Complete(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  bool BringsMore(const Slot2::Rsp_Spin& spin) const override;

 protected:
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  void ReadOwn(const nlohmann::json& config) override;
  // Results that a test can ask for, such as "coins 6", "coins 3 12", "map", "wheel 4" and "stage 12 5".
  // gateway/README.md explains them.
  std::vector<std::string> OwnWishes() const override { return {"coins", "map", "wheel", "stage"}; }
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;

 private:
  struct Step {
    bool isBuilding = false;
    // for a building, which starts free games: what each piggy symbol pays there, in units of kStake
    std::int32_t coin = 0;
    // for a step without a building: the booster that it brings for the next free games; 0: none
    std::int32_t booster = 0;
  };
  void FillMeter(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map, const Plan& plan, Rng& rng) const;
  void StepOn(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map, const Plan& plan, Rng& rng) const;
  void OpenBox(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map, const Plan& plan, Rng& rng) const;
  void OpenBuilding(Slot2::Rsp_Spin& answer, Slot2::TPiggyMapInfo& map) const;
  std::int32_t NextStage(std::int32_t stage, const Plan& plan) const;

  std::vector<Step> steps_;  // the steps of the map, from step 1
};

namespace {

constexpr std::size_t kMeterLevel = 2;  // index in `levels` of the lowest bet that fills the meter
// kSmallBoard: ID of the reel set with 3 rows. Each following reel set has one more row.
constexpr std::int32_t kSmallBoard = 1021, kSmallRows = 3;

// The key symbol on the first reel wins the jackpot whose symbol is on the last reel.
constexpr std::int32_t kJackpotKey = 10, kFirstJackpot = 11, kLastJackpot = 14;
constexpr std::int32_t kSpinPiggy = 2022;  // a piggy that also brings a free spin
constexpr std::int32_t kCoinCredits[] = {6, 6, 6, 6, 6, 8, 10, 12, 15, 20, 25, 30};
constexpr std::int32_t kCoinSpins = 6;

// Unit of the map's prizes: three average bets.
constexpr std::int64_t kStake = 3;
// The wheel's prizes, in units of kStake. Only the smallest one comes with a booster.
constexpr std::int32_t kWheel[] = {1, 2, 4, 8}, kWheelWeights[] = {70, 20, 8, 2};
enum Booster { ExtraSpins = 1, PiggyWin, OneRow, TwoRows, APiggyEachSpin };
constexpr std::int32_t kBuildingSpins = 4, kExtraSpins = 2;

bool WishesStep(const SlotMachine::Plan& plan) {
  return plan.Wishes("map") || plan.Wishes("wheel") || plan.Wishes("stage");
}

template <class Test>
std::ptrdiff_t Count(const TReelInfo& reel, Test test) {
  return std::ranges::count_if(reel.symbols, test);
}

std::ptrdiff_t CoinsIn(const TWheelInfo& wheel) {
  std::ptrdiff_t coins = 0;
  for (const auto& reel : wheel.reels) coins += Count(*reel, PiggyCoins::IsDrawn);
  return coins;
}
std::int64_t WorthOfCoins(const TWheelInfo& wheel, std::int64_t bet) {
  std::int64_t worth = 0;
  for (const auto& reel : wheel.reels)
    for (const std::int32_t symbol : reel->symbols)
      if (PiggyCoins::IsDrawn(symbol)) worth += PiggyCoins::WorthOf(symbol, bet);
  return worth;
}

// Draws a coin. Each more valuable kind is four times rarer.
std::int32_t AnyCoin(Rng& rng) {
  std::int32_t coin = PiggyCoins::kFirst;
  while (rng() % 4 == 0 && PiggyCoins::IsDrawn(coin + 1)) ++coin;
  return coin;
}

// Adds coins until `wanted` coins are on the reels.
void AddCoins(TWheelInfo& wheel, std::int64_t wanted, Rng& rng) {
  std::vector<std::int32_t*> places;
  for (const auto& reel : wheel.reels)
    for (std::int32_t& symbol : reel->symbols)
      if (symbol < kJackpotKey) places.push_back(&symbol);
  std::ranges::shuffle(places, rng);
  const auto missing = std::size_t(std::max<std::int64_t>(wanted - CoinsIn(wheel), 0));
  for (std::size_t i = 0; i < std::min(missing, places.size()); ++i) *places[i] = AnyCoin(rng);
}

TPiggyMapInfo MapOf(const Rsp_Spin& answer) { return OwnMessage<TPiggyMapInfo>(answer.mapInfo); }
TPiggyFreeGame FreeGameOf(const Rsp_Spin& answer) { return OwnMessage<TPiggyFreeGame>(answer.freeGame); }

// Replaces some coins by more valuable ones.
void MakeDear(TWheelInfo& wheel, Rng& rng) {
  constexpr std::uint64_t kOneIn = 30;
  constexpr std::int32_t kUsualCoin = PiggyCoins::kFirst + 2,
                         kDearerCoins = std::int32_t(std::size(PiggyCoins::kTenths)) - 3;
  for (const auto& reel : wheel.reels)
    for (std::int32_t& symbol : reel->symbols)
      if (PiggyCoins::IsDrawn(symbol) && rng() % kOneIn == 0)
        symbol = kUsualCoin + 1 + std::int32_t(std::min(rng() % kDearerCoins, rng() % kDearerCoins));
}

// Replaces the board's first coin. `kind`: 1 is the coin with the lowest value; 0 changes nothing.
void SetFirstCoin(TWheelInfo& wheel, std::int32_t kind) {
  const std::int32_t coin = PiggyCoins::kFirst + kind - 1;
  if (!PiggyCoins::IsDrawn(coin)) return;
  for (const auto& reel : wheel.reels)
    if (const auto first = std::ranges::find_if(reel->symbols, PiggyCoins::IsDrawn); first != reel->symbols.end())
      return void(*first = coin);
}

// Returns how many credits fill the meter at this step of the map.
std::int32_t NeededCredits(std::int32_t stage) {
  constexpr std::pair<std::int32_t, std::int32_t> kFrom[] = {{18, 30}, {12, 900}, {7, 700},
                                                             {3, 500}, {1, 300},  {0, 30}};
  return std::ranges::find_if(kFrom, [&](const auto& row) { return stage >= row.first; })->second;
}

void Win(TPiggyMapInfo& map, std::int32_t booster) {
  if (booster == ExtraSpins) map.extraSpins = kExtraSpins;
  if (booster == PiggyWin) map.piggyWinMulti = 1;
  if (booster == OneRow) map.isOneRow = true;
  if (booster == TwoRows) map.isTwoRow = true;
  if (booster == APiggyEachSpin) map.piggyMapBooster = 1;
}

}  // namespace

void PiggyMachine::ReadOwn(const nlohmann::json& config) {
  for (const auto& node : config.at("MapNodeInfo"))
    steps_.push_back(
        {.isBuilding = node.at("superNode"), .coin = node.at("coin"), .booster = node.at("extraProps").at(0)});
}

void PiggyMachine::BeginWay(Rsp_Spin& last) const {
  const TPiggyMapInfo map{
      .avgBet = kStake * defaultBet, .stage = 0, .mapCredits = 0, .mapNeedCredits = NeededCredits(0)};
  last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
}

void PiggyMachine::Begin(Rsp_Spin& first) const {
  BeginWay(first);
  first.freeGame.ensure(), first.bonusGame.ensure();
}

// ---- The reels ----

void PiggyMachine::PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const {
  SlotMachine::PlanFreeSpin(last, plan);
  if (!FreeGameOf(last).mapFg) return;
  const TPiggyMapInfo map = MapOf(last);
  plan.wheel = kSmallBoard + (map.isOneRow ? 1 : 0) + (map.isTwoRow ? 2 : 0);
  plan.leastScatters = map.piggyMapBooster > 0 ? 1 : 0;
}

std::int32_t PiggyMachine::FreeSpins(const Result& result, const Plan& plan) const {
  if (plan.wheel == wheel)
    return CoinsIn(*result.window) >= PiggyCoins::kCoinsForFreeGames ? kCoinSpins
                                                                     : SlotMachine::FreeSpins(result, plan);
  std::ptrdiff_t spins = 0;
  for (const auto& reel : result.window->reels) spins += std::ranges::count(reel->symbols, kSpinPiggy);
  return std::int32_t(spins);
}

void PiggyMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kMaxExtraCoins = 3;
  // low bets don't fill the meter, but get more extra coins
  const std::uint64_t oneIn = plan.bet >= levels.at(kMeterLevel) ? 2000 : 150;
  if (plan.wheel != wheel) return;
  if (plan.Wishes("coins")) {
    AddCoins(*result.window, plan.wish->Number(), rng);
    return SetFirstCoin(*result.window, std::int32_t(plan.wish->Number(1)));
  }
  if (!plan.wish && !plan.jackpot && rng() % oneIn == 0)
    AddCoins(*result.window, PiggyCoins::kCoinsForFreeGames + std::int64_t(rng() % kMaxExtraCoins), rng);
  if (CoinsIn(*result.window) < PiggyCoins::kCoinsForFreeGames) MakeDear(*result.window, rng);
}

bool PiggyMachine::Fits(const Result& result, const Plan& plan) const {
  // The key and a jackpot's symbol may only land together if this jackpot is won.
  const auto& reels = result.window->reels;
  const bool hasKey = std::ranges::count(reels.front()->symbols, kJackpotKey) != 0;
  const auto jackpotsShown = Count(*reels.back(), [](auto id) { return id >= kFirstJackpot && id <= kLastJackpot; });
  if (plan.jackpot) {
    const std::int32_t symbol = kFirstJackpot + plan.jackpot->serveId;
    if (!hasKey || jackpotsShown != 1 || std::ranges::count(reels.back()->symbols, symbol) != 1) return false;
    if (result.freeSpins > 0) return false;
  } else if (hasKey && jackpotsShown > 0) {
    return false;
  }
  const std::ptrdiff_t coins = CoinsIn(*result.window);
  const bool coinsBring = plan.wheel == wheel && coins >= PiggyCoins::kCoinsForFreeGames;
  if (coinsBring && result.scatters >= freeSpins.begin()->first) return false;
  if (plan.Wishes("coins") && plan.wheel == wheel)
    return coins == plan.wish->Number() && coinsBring == (result.freeSpins > 0);
  if (WishesStep(plan) && plan.wheel == wheel && coins == 0) return false;
  return SlotMachine::Fits(result, plan);
}

// ---- What follows from a result ----

void PiggyMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  if (answer.curFeature == FEATURE_FREE_GAME) {
    answer.freeGame->baseWin =
        answer.freeGame->baseWin + std::int64_t(result.scatters) * FreeGameOf(answer).perPiggyWin;
    return;
  }
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  if (result.freeSpins > 0) {
    const bool coinsBring = CoinsIn(*result.window) >= PiggyCoins::kCoinsForFreeGames;
    const std::int64_t each = coinsBring ? WorthOfCoins(*result.window, plan.bet) : plan.bet / 2;
    answer.freeGame->msgBytes = msg::Serialize(TPiggyFreeGame{.mapFg = false, .perPiggyWin = each});
  }
  TPiggyMapInfo map = MapOf(answer);
  FillMeter(answer, map, plan, rng);
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
}

void PiggyMachine::FillMeter(Rsp_Spin& answer, TPiggyMapInfo& map, const Plan& plan, Rng& rng) const {
  if (plan.bet >= levels.at(kMeterLevel)) {
    constexpr std::int64_t kRoundingStep = 100;
    map.wager = map.wager + plan.bet;
    map.wagerCount = map.wagerCount + 1;
    map.avgBet = kStake * (map.wager / map.wagerCount / kRoundingStep * kRoundingStep);
    for (const auto& reel : answer.themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols)
        if (PiggyCoins::IsDrawn(symbol)) map.mapCredits = map.mapCredits + kCoinCredits[symbol - PiggyCoins::kFirst];
  }
  // The piggy moves only after a spin that has won no other feature.
  const bool mayStep = !plan.wish && !plan.jackpot && answer.featureList.size() == 1;
  if (WishesStep(plan) || (mayStep && map.mapCredits >= map.mapNeedCredits)) return StepOn(answer, map, plan, rng);
  map.mapCredits = std::min(*map.mapCredits, map.mapNeedCredits - 1);
}

// ---- The map ----

std::int32_t PiggyMachine::NextStage(std::int32_t stage, const Plan& plan) const {
  const auto last = std::int32_t(steps_.size());
  if (plan.Wishes("stage")) return std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 1, last));
  do stage = stage % last + 1;
  while (plan.Wishes("wheel") && steps_[std::size_t(stage - 1)].isBuilding);
  return stage;
}

void PiggyMachine::StepOn(Rsp_Spin& answer, TPiggyMapInfo& map, const Plan& plan, Rng& rng) const {
  const std::int32_t next = NextStage(map.stage, plan);
  // Boosters are lost when the piggy passes a building.
  const auto buildingsBefore = [&](std::int32_t stage) {
    return std::ranges::count(steps_.begin(), steps_.begin() + std::max(stage - 1, 0), true, &Step::isBuilding);
  };
  if (buildingsBefore(next) != buildingsBefore(map.stage))
    map = {.avgBet = map.avgBet, .wagerCount = map.wagerCount, .wager = map.wager};
  map.stage = next;
  map.mapCredits = 0;
  map.mapNeedCredits = NeededCredits(next);
  if (steps_[std::size_t(next - 1)].isBuilding) {
    if (const std::int64_t rows = plan.wish ? plan.wish->Number(1) : 0; rows > 0) {
      map.isOneRow = (rows - kSmallRows) % 2 != 0;
      map.isTwoRow = rows - kSmallRows >= 2;
    }
    OpenBuilding(answer, map);
  } else {
    OpenBox(answer, map, plan, rng);
  }
}

void PiggyMachine::OpenBox(Rsp_Spin& answer, TPiggyMapInfo& map, const Plan& plan, Rng& rng) const {
  std::int32_t times = kWheel[rng.Draw(kWheelWeights)];
  if (plan.Wishes("wheel") && std::ranges::count(kWheel, plan.wish->Number()) != 0)
    times = std::int32_t(plan.wish->Number());
  if (times == kWheel[0]) Win(map, steps_[std::size_t(map.stage - 1)].booster);
  BeginBonus(answer, {.bonusWin = map.avgBet * times, .bet = map.avgBet / kStake, .avgBet = true},
             TPiggyBonusGame{.wheelRes = times});
}

// Returns true if the wheel has stopped on the prize that also brings a booster.
bool PiggyMachine::BringsMore(const Rsp_Spin& spin) const {
  return OwnMessage<TPiggyBonusGame>(spin.bonusGame).wheelRes == kWheel[0];
}

void PiggyMachine::OpenBuilding(Rsp_Spin& answer, TPiggyMapInfo& map) const {
  const std::int32_t spins = kBuildingSpins + map.extraSpins;
  const TPiggyFreeGame own{.mapFg = true,
                           .perPiggyWin = map.avgBet * (steps_[std::size_t(map.stage - 1)].coin + map.piggyWinMulti)};
  BeginFreeGames(answer, FreeGames(spins, map.avgBet / kStake), own);
  answer.freeGame->avgBet = true;
  map.wager = 0, map.wagerCount = 0;  // a new average bet begins for the next building
}

namespace Theme10001 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<PiggyMachine>(); }
}  // namespace Theme10001

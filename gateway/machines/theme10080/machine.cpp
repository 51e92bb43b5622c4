#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1080.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hold_spins.h"
#include "rules/theme10080/train_blocks.h"

using namespace Slot2;
using namespace TrainBlocks;

namespace {

constexpr std::int32_t kSuperWheel = 1012;
constexpr int kBonusSymbolsNeeded = 6;

std::int32_t DrawBonusSymbol(Rng& rng) {
  const std::uint64_t what = rng() % 20;
  return what < 1 ? kMore : what < 2 ? kTwo : kBonus;
}

// Features:
//   - Six bonus symbols begin the bonus, in which train cars land on a board, and adjacent cars join into blocks.
//   - Three scatters let the player choose between the bonus and free games.
//   - Every seventh choice is between super versions of both.
class CargoMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TZizovozaRarerMapInfo{.wagerCount = 0})};
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = last.freeGame->avgBet ? kSuperWheel : freeWheel;
    plan.lines = freeWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  bool Picked(Rsp_Spin& last, const Req_DoPick& pick, const Plan& plan, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  // Results that tests can wish for:
  //   "pick"     three scatters, which let the player choose a feature
  //   "lamps 6"  six of the seven lamps that lead to a super feature are lit
  //   "bonus 4"  a bonus of type 4, which has two boards with seven columns each
  //   "full"     a bonus in which the whole board fills up
  //   "cargo 3"  a bonus that wins jackpot 3
  std::vector<std::string> OwnWishes() const override { return {"pick", "lamps", "bonus", "full", "cargo"}; }
  static bool WishesBonus(const Plan& plan) {
    return plan.Wishes("bonus") || plan.Wishes("full") || plan.Wishes("cargo") || plan.Wishes("jackpot");
  }
  static int BonusSymbols(const Result& result) {
    int count = 0;
    for (const auto& reel : result.window->reels) count += int(std::ranges::count_if(reel->symbols, IsBonus));
    return count;
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  void Light(Rsp_Spin& answer, const Plan& plan, bool chooses) const;
  void BeginTrains(Rsp_Spin& answer, const Grid& first, int kind, std::int64_t bet, const Plan& plan, Rng& rng) const;
  std::vector<int> DrawTrain(const Shape& block, std::int64_t bet, Rng& rng) const;
};

void CargoMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 8;
  std::vector<std::int32_t*> places;
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols)
      if (symbol != kScatter) places.push_back(&symbol);
  std::ranges::shuffle(places, rng);
  std::size_t count = 0;
  for (std::size_t i = 0; i < places.size(); ++i) count += rng() % kOneIn == 0;
  if (plan.wish) count = WishesBonus(plan) ? kBonusSymbolsNeeded : 0;
  for (std::size_t i = 0; i < std::min(count, places.size()); ++i)
    *places[i] = plan.wish ? kBonus : DrawBonusSymbol(rng);
  if (!plan.Wishes("bonus") || places.size() < kBonusSymbolsNeeded) return;
  const Boards wished = Boards::Of(int(plan.wish->Number(0, 1)));
  if (wished.columns > 5) *places[0] = kMore;
  if (wished.boards > 1) *places[1] = kTwo;
}

bool CargoMachine::Fits(const Result& result, const Plan& plan) const {
  const bool begins = BonusSymbols(result) >= kBonusSymbolsNeeded;
  if (plan.wheel == wheel && begins && result.freeSpins > 0) return false;  // a spin wins only one feature
  if (!plan.wish) return SlotMachine::Fits(result, plan);
  if (begins != WishesBonus(plan)) return false;
  return plan.Wishes("pick") ? result.freeSpins > 0 : SlotMachine::Fits(result, plan);
}

void CargoMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.bonusGame = TBonusGame{};
  const bool chooses = plan.wheel == wheel && result.freeSpins > 0;
  if (chooses) {
    answer.featureList.back() = FEATURE_PICK_GAME;
    answer.freeGame = TFreeGame{};
    answer.pickGame = TPickGame{.triggerTime = result.freeSpins};
  }
  if (plan.wheel == wheel) Light(answer, plan, chooses);
  if (BonusSymbols(result) < kBonusSymbolsNeeded) return;
  Grid first;
  bool hasMore = false, hasTwo = false;
  for (const auto& reel : result.window->reels) {
    std::vector<int>& column = first.emplace_back(reel->symbols);
    hasMore = hasMore || std::ranges::count(column, kMore) != 0;
    hasTwo = hasTwo || std::ranges::count(column, kTwo) != 0;
    for (int& symbol : column) symbol = IsBonus(symbol);
  }
  BeginTrains(answer, first, 1 + (hasTwo ? 1 : 0) + (hasMore ? 2 : 0), plan.bet, plan, rng);
}

void CargoMachine::Light(Rsp_Spin& answer, const Plan& plan, bool chooses) const {
  auto map = OwnMessage<TZizovozaRarerMapInfo>(answer.mapInfo);
  if (chooses && plan.bet >= levels.at(1)) {
    map.avgBet = MeanBet(map.avgBet, map.wagerCount, plan.bet);
    map.wager = map.wager + plan.bet;
    map.wagerCount = map.wagerCount + 1;
  }
  if (plan.Wishes("lamps")) {
    map.wagerCount = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kLamps - 1));
    map.avgBet = plan.bet;
  }
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
}

bool CargoMachine::Picked(Rsp_Spin& last, const Req_DoPick& pick, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kKinds[] = {1, 1, 1, 1, 2, 2, 3, 3, 4};
  if (last.featureList.empty() || last.featureList.back() != FEATURE_PICK_GAME) return false;
  const auto map = OwnMessage<TZizovozaRarerMapInfo>(last.mapInfo);
  const bool isSuper = map.wagerCount >= kLamps;
  const std::int64_t bet = isSuper ? *map.avgBet : plan.bet;
  const std::int32_t spins = last.pickGame->triggerTime;
  if (pick.featureGame == FEATURE_FREE_GAME && pick.pickType == 2) {
    last.featureList.back() = last.curFeature = FEATURE_FREE_GAME;
    last.freeGame = FreeGames(spins, bet, *last.themeInfo);
    last.freeGame->avgBet = isSuper;
  } else if (pick.featureGame == FEATURE_BONUS_GAME && pick.pickType == 1) {
    last.featureList.pop_back();
    std::vector<int> cells(15);
    std::fill_n(cells.begin(), kBonusSymbolsNeeded, 1);
    std::ranges::shuffle(cells, rng);
    Grid first;
    for (auto cell = cells.begin(); cell != cells.end(); cell += kRows) first.emplace_back(cell, cell + kRows);
    BeginTrains(last, first, isSuper ? 4 : int(kKinds[rng() % std::size(kKinds)]), bet, plan, rng);
    last.bonusGame->avgBet = isSuper;
    last.curFeature = FEATURE_BONUS_GAME;
  } else {
    return false;
  }
  last.finishedFeatures = {FEATURE_PICK_GAME};
  last.pickGame = TPickGame{};
  return true;
}

void CargoMachine::Collected(Rsp_Spin& last, std::int32_t) const {
  if (last.featureList.size() > 1 || OwnMessage<TZizovozaRarerMapInfo>(last.mapInfo).wagerCount < kLamps) return;
  last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TZizovozaRarerMapInfo{.wagerCount = 0})};
}

// Draws the prizes in the cars of a train: tenths of the bet, or jackpots.
std::vector<int> CargoMachine::DrawTrain(const Shape& block, std::int64_t bet, Rng& rng) const {
  const int kind = block.train, least = 10 * block.size.x * block.size.y;
  constexpr int kTenths[] = {5, 5, 8, 8, 10, 12, 15, 20};
  constexpr std::uint64_t kOneIn[] = {30, 60, 250, 3000};
  std::vector<int> cars(std::size_t(kind + 1 + int(rng() % 2)));
  for (int& car : cars) {
    car = kTenths[rng() % std::size(kTenths)] * kind;
    for (const Jackpot& jackpot : jackpots)
      if (bet >= jackpot.unlockBet && rng() % kOneIn[jackpot.serveId] == 0) car = 1001 + jackpot.serveId;
  }
  if (std::ranges::any_of(cars, [](int car) { return JackpotOf(car) >= 0; })) return cars;
  const int missing = least - std::accumulate(cars.begin(), cars.end(), 0), count = int(cars.size());
  for (int& car : cars) car += std::max(0, (missing + count - 1) / count);
  return cars;
}

void CargoMachine::BeginTrains(Rsp_Spin& answer, const Grid& first, int kind, std::int64_t bet, const Plan& plan,
                               Rng& rng) const {
  // One in this many empty cells fills up in a spin. The wish "cargo" fills more, as only large filled blocks win a
  // train.
  const std::uint64_t landsOneIn = plan.Wishes("cargo") ? 3 : 12;
  const Boards layout = Boards::Of(kind);
  // Copies the reels into the middle of each board, which may be wider.
  Grid start;
  for (int board = 0; board < layout.boards; ++board) {
    const auto side = std::size_t(layout.columns - 5) / 2;
    start.resize(start.size() + side, std::vector<int>(kRows));
    start.insert(start.end(), first.begin(), first.end());
    start.resize(start.size() + side, std::vector<int>(kRows));
  }
  const auto joined = [&](const Grid& filled) {
    Grid board;
    for (auto half = filled.begin(); half != filled.end(); half += layout.columns)
      std::ranges::copy(Joined(Grid(half, half + layout.columns)), std::back_inserter(board));
    return board;
  };
  std::vector<Grid> boards = {joined(start)};
  while (int(boards.size()) <= kSpins && EmptyCells(boards.back()) > 0) {
    for (std::vector<int>& column : start)
      for (int& cell : column) cell = cell != 0 || plan.Wishes("full") || rng() % landsOneIn == 0;
    boards.push_back(joined(start));
  }

  TBonusGame game = BonusGame(plan, bet);
  TZizovozaRarerBonusGame own{.type = kind};
  own.themeRespin = BoardsOf(boards);
  const std::vector<CarBlock> blocks = BlocksOf(boards.back());
  for (const CarBlock& block : blocks) {
    game.bonusWin = game.bonusWin + bet * block.Bets();
    if (block.shape.train != 0) own.trainInfo.push_back(TBonusTrainInfo{.type = block.shape.train});
  }
  // The game shows the trains of the lower board first, so the jackpots in these trains must be listed first.
  const auto isLower = [&](std::size_t block) { return blocks[block].at.x >= layout.columns; };
  std::vector<int> kinds;
  for (const auto& train : own.trainInfo) kinds.push_back(train->type);
  const std::vector<int> trains = TrainsFor(blocks, kinds);
  for (std::size_t i = 0; i < blocks.size(); ++i)
    if (trains[i] >= 0) own.trainInfo[std::size_t(trains[i])]->rewardList = DrawTrain(blocks[i].shape, bet, rng);
  if (plan.Wishes("cargo") && !own.trainInfo.empty())
    own.trainInfo.front()->rewardList.front() = 1001 + int(plan.wish->Number());
  for (const bool lower : {true, false})
    for (std::size_t i = 0; i < blocks.size(); ++i) {
      if (trains[i] < 0 || isLower(i) != lower) continue;
      for (const int load : own.trainInfo[std::size_t(trains[i])]->rewardList) {
        if (JackpotOf(load) < 0) {
          game.bonusWin = game.bonusWin + bet * load / 10;
          continue;
        }
        plan.jackpots->WinIn(game, JackpotOf(load), bet);
      }
    }
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10080 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<CargoMachine>(); }
}  // namespace Theme10080

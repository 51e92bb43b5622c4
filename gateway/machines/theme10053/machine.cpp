#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1053.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10053/train_coins.h"

using namespace Slot2;
using namespace TrainCoins;

namespace {

int DrawTenths(Rng& rng) {
  constexpr int kTenths[] = {2, 3, 3, 5, 5, 5, 8, 10, 10, 15, 20, 30};
  return kTenths[rng() % std::size(kTenths)];
}
// Draws a coin: an amount, a jackpot, or the train, a special coin that lands at most once.
int DrawCoin(bool& hasTrain, Rng& rng) {
  constexpr std::uint64_t kTrainOneIn = 25, kOneIn[] = {50, 110, 500};
  if (!hasTrain && rng() % kTrainOneIn == 0) return hasTrain = true, kTrain;
  for (int jackpot = 0; jackpot < int(std::size(kOneIn)); ++jackpot)
    if (rng() % kOneIn[jackpot] == 0) return kFirstJackpot + jackpot;
  return kCoin + DrawTenths(rng);
}

bool HasTrain(const Grid& board) {
  return std::ranges::any_of(board, [](const auto& column) { return std::ranges::count(column, kTrain) != 0; });
}

// In free games, some cells get marked until the end. Draws the symbol that all of them show in the next spin.
int DrawStaying(Rng& rng) {
  const std::uint64_t what = rng() % 20;
  return what < 1 ? kWild : what < 3 ? kCoin : 1 + int(rng() % 9);
}

// Features:
//   - Six coins begin a hold-and-spin. A train among them adds a small hold-and-spin on the cells around it.
//   - In free games, cells get marked until the end. All marked cells show the same symbol.
//   - Every sixth win of free games brings super free games, which begin with some marked cells.
class TrainMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TTrainMapInfo{})}; }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  struct Shown {
    Grid reels;      // the symbols at the end of the spin, with the values of coins
    Grid stays;      // 1 for each cell that is marked until the free games end
    int symbol = 0;  // the symbol that all marked cells show
    int Coins() const {
      int coins = 0;
      for (const std::vector<int>& reel : reels) coins += int(std::ranges::count_if(reel, IsCoin));
      return coins;
    }
  };
  static const Shown& ShownBy(const Result& result) { return *std::any_cast<Shown>(&result.own); }

  // Results that tests can wish for:
  //   "link 9"       a hold-and-spin that ends with nine coins
  //   "link 15"      a hold-and-spin that ends with a full board
  //   "small 8"      a hold-and-spin with a train, and eight coins around the train
  //   "both"         free games and a hold-and-spin
  //   "super"        super free games
  //   "meter 4"      number of free games won since the last super free games
  //   "tall wild"    a column of wilds
  //   "stay 3 1001"  in free games, three more cells get marked, and show symbol 1001
  std::vector<std::string> OwnWishes() const override {
    return {"link", "small", "both", "super", "meter", "tall wild", "stay"};
  }
  static bool WishesLink(const Plan& plan) {
    return plan.Wishes("link") || plan.Wishes("small") || plan.Wishes("both") || plan.Wishes("jackpot");
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::set<Cell> Winning(const Result& result, const Plan& plan) const;
  void Light(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
  void BeginLink(Rsp_Spin& answer, const Plan& plan, const Shown& shown, Rng& rng) const;
};

void TrainMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kCoinOneIn = 8, kStaysOneIn = 26;
  const bool isFree = plan.wheel == freeWheel;
  Shown shown{.stays = Grid(5, std::vector<int>(3))};
  if (isFree) {
    const auto before = OwnMessage<TTrainFreeGame>(plan.last->freeGame).stickyPos;
    for (std::size_t x = 0; before && x < before->reels.size(); ++x) shown.stays[x] = before->reels[x]->symbols;
    shown.symbol = plan.Wishes("stay") ? int(plan.wish->Number(1, kWild)) : DrawStaying(rng);
  }
  std::vector<Cell> places;
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 3; ++y) {
      const int symbol = result.window->reels[std::size_t(x)]->symbols[std::size_t(y)];
      if (symbol != kScatter && shown.stays[std::size_t(x)][std::size_t(y)] == 0) places.push_back({x, y});
    }
  std::ranges::shuffle(places, rng);

  shown.reels.resize(5);
  for (std::size_t x = 0; x < 5; ++x) shown.reels[x] = result.window->reels[x]->symbols;
  // The train is a special coin that lands only once. True if it has landed, or if a test wants a result without it.
  bool hasTrain = plan.Wishes("link") || plan.Wishes("jackpot");
  const auto land = [&](Cell at, int coin) {
    shown.reels[std::size_t(at.x)][std::size_t(at.y)] = coin;
    result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] = coin < kTrain ? kCoin : coin;
  };
  std::size_t coins = 0, staying = 0;
  for (std::size_t i = 0; i < places.size(); ++i) coins += rng() % kCoinOneIn == 0;
  for (std::size_t i = 0; isFree && i < places.size(); ++i) staying += rng() % kStaysOneIn == 0;
  if (plan.wish) coins = WishesLink(plan) ? kCoinsForRespins : 0, staying = 0;
  if (plan.Wishes("stay")) staying = std::size_t(std::max<std::int64_t>(plan.wish->Number(), 0));
  for (std::size_t i = 0; i < places.size(); ++i) {
    if (i < coins) {
      const int coin = DrawCoin(hasTrain, rng);
      land(places[i], i == 0 && plan.Wishes("jackpot")         ? kFirstJackpot + int(plan.wish->Number())
                      : i == 0 && plan.Wishes("small")         ? kTrain
                      : plan.Wishes("small") && coin == kTrain ? kCoin + 5
                                                               : coin);
    } else if (i < coins + staying) {
      result.window->reels[std::size_t(places[i].x)]->symbols[std::size_t(places[i].y)] = kStaySymbol;
      shown.stays[std::size_t(places[i].x)][std::size_t(places[i].y)] = 1;
    }
  }
  for (std::size_t x = 0; x < 5; ++x)
    for (std::size_t y = 0; y < 3; ++y)
      if (shown.stays[x][y] != 0) shown.reels[x][y] = shown.symbol == kCoin ? kCoin + DrawTenths(rng) : shown.symbol;
  result.own = std::move(shown);
}

void TrainMachine::EvaluateWins(Result& result, const Plan& plan) const {
  const auto drawn = std::exchange(result.window, WheelOf(ShownBy(result).reels));
  SlotMachine::EvaluateWins(result, plan);
  result.window = drawn;
}

bool TrainMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish) return SlotMachine::Fits(result, plan);
  if ((ShownBy(result).Coins() >= kCoinsForRespins) != WishesLink(plan)) return false;
  if (plan.Wishes("both") || plan.Wishes("super")) return result.freeSpins > 0;
  if (plan.Wishes("stay")) return result.freeSpins == 0;
  if (plan.Wishes("tall wild")) {
    const std::set<Cell> cells = Winning(result, plan);
    const auto isTall = [&](int reel) {
      return ShownBy(result).reels[std::size_t(reel)] == std::vector(3, kWild) && cells.contains({reel, 0}) &&
             cells.contains({reel, 1}) && cells.contains({reel, 2});
    };
    return result.freeSpins == 0 && (isTall(1) || isTall(2));
  }
  return SlotMachine::Fits(result, plan);
}

std::set<Cell> TrainMachine::Winning(const Result& result, const Plan& plan) const {
  std::set<Cell> cells;
  for (const TWinLines& won : result.lines) {
    const Line& line = lines.at(plan.Lines())[std::size_t(won.lineId - 1)];
    cells.insert(line.begin(), line.begin() + won.count);
  }
  return cells;
}

void TrainMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const bool isFree = plan.wheel == freeWheel;
  const Shown& shown = ShownBy(result);
  const auto name = [&](auto& game) {
    game.winPos.clear();
    for (const Cell at : Winning(result, plan)) game.winPos.push_back(PositionOf(at));
  };
  isFree ? name(*answer.freeGame) : name(*answer.themeInfo);
  answer.bonusGame = TBonusGame{};
  if (isFree) {
    answer.freeGame->msgBytes =
        msg::Serialize(TTrainFreeGame{.stickyPos = WheelOf(shown.stays), .stickySymbol = shown.symbol});
  } else {
    Light(answer, plan, rng);
  }
  if (shown.Coins() >= kCoinsForRespins) BeginLink(answer, plan, shown, rng);
}

// Lights a lamp for each win of free games. The last lamp turns the free games into super free games.
void TrainMachine::Light(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  constexpr int kFirstStayingCells = 3;
  auto map = OwnMessage<TTrainMapInfo>(answer.mapInfo);
  const bool hasGames = answer.freeGame && answer.freeGame->totalFreeSpins > 0;
  if (hasGames && plan.bet >= levels.front()) {
    map.avgBet = MeanBet(map.avgBet, map.mapCredits, plan.bet);
    map.mapCredits = map.mapCredits + 1;
  }
  if (plan.Wishes("meter"))
    map.mapCredits = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kGamesForSuper - 1));
  if (plan.Wishes("super")) map.mapCredits = kGamesForSuper;
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  if (!hasGames || map.mapCredits < kGamesForSuper) return;
  answer.freeGame->avgBet = true, answer.freeGame->bet = map.avgBet;
  std::vector<int> cells(15);
  std::fill_n(cells.begin(), kFirstStayingCells, 1);
  std::ranges::shuffle(cells, rng);
  TTrainFreeGame own{.stickyPos = TWheelInfo{}, .stickySymbol = 1};
  for (auto cell = cells.begin(); cell != cells.end(); cell += 3)
    own.stickyPos->reels.push_back(TReelInfo{.symbols = std::vector(cell, cell + 3)});
  answer.freeGame->msgBytes = msg::Serialize(own);
}

void TrainMachine::Collected(Rsp_Spin& last, std::int32_t feature) const {
  auto map = OwnMessage<TTrainMapInfo>(last.mapInfo);
  if (feature != FEATURE_FREE_GAME || map.mapCredits < kGamesForSuper) return;
  last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TTrainMapInfo{})};
}

void TrainMachine::BeginLink(Rsp_Spin& answer, const Plan& plan, const Shown& shown, Rng& rng) const {
  Grid first = shown.reels;
  for (std::vector<int>& reel : first)
    for (int& symbol : reel)
      if (!IsCoin(symbol)) symbol = 0;
  bool hasTrain = HasTrain(first) || plan.Wishes("link") || plan.Wishes("jackpot");
  HoldBoards course{.coin = [&](Rng& with) { return DrawCoin(hasTrain, with); }, .oneIn = 21};
  if (plan.Wishes("link")) {
    course.wished.emplace();
    const std::int64_t open = EmptyCells(first);
    for (std::int64_t left = std::min(plan.wish->Number(0, kCoinsForRespins) - (15 - open), open); left > 0; left -= 3)
      course.wished->push_back(std::min<std::int64_t>(left, 3));
  }
  const std::vector<Grid> boards = course.Draw(std::move(first), rng);

  TBonusGame game = BonusGame(plan);
  const auto win = [&](std::int32_t jackpot) { plan.jackpots->WinIn(game, jackpot, plan.bet); };
  TTrainBonusGame own;
  own.themeRespin = BoardsOf(boards);
  if (EmptyCells(boards.back()) == 0) win(kGrand);
  if (HasTrain(boards.back())) {
    HoldBoards around{.coin = [](Rng& with) { return kTrain + DrawTenths(with); }, .oneIn = 10};
    if (plan.Wishes("small")) {
      around.wished.emplace();
      for (std::int64_t left = std::min<std::int64_t>(plan.wish->Number(), kCellsAroundTrain); left > 0; left -= 2)
        around.wished->push_back(std::min<std::int64_t>(left, 2));
    }
    const std::vector<Grid> rings = around.Draw({std::vector(kCellsAroundTrain, 0)}, rng);
    std::int64_t tenths = 0;
    for (const int coin : rings.back().front()) tenths += coin == 0 ? 0 : coin - kTrain;
    if (EmptyCells(rings.back()) == 0) win(kFortune);
    game.bonusWin = game.bonusWin + plan.bet * tenths / 10;
    for (const Grid& ring : rings) own.trainRepin.push_back(TReelInfo{.symbols = ring.front()});
  }
  for (const std::vector<int>& column : boards.back())
    for (const int symbol : column) {
      game.bonusWin = game.bonusWin + plan.bet * TenthsOf(symbol) / 10;
      if (JackpotOf(symbol) >= 0) win(JackpotOf(symbol));
    }
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10053 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<TrainMachine>(); }
}  // namespace Theme10053

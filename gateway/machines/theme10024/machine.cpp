#include "gateway/machines/theme10024/ball_game.h"
#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1024.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/hitting_coins.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kSnake = 2001, kFirstJackpot = 21;
constexpr int kFull = 5, kMiddle = 2;  // kFull: level of a full meter. kMiddle: index of the middle reel.
constexpr std::int32_t kFreeSpins = 8;

// Levels of the two meters, bag and hat, after a spin. `feeds`: the meters that rise; 1: bag, 2: hat, 3: both.
struct Found {
  int bag = 0, hat = 0, feeds = 0;
  bool hasSnake = false;
};

// Features:
//   - Coins pay only if a snake lands, too.
//   - Each snake fills one of two meters, the bag or the hat.
//   - A full bag wins free games, and a full hat wins a respin.
class SnakeMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t feature) const override {
    auto own = OwnMessage<TMedusaThemeInfo>(last.themeInfo);
    (feature == FEATURE_BONUS_GAME ? own.rightLv : own.leftLv) = 0;
    last.themeInfo->msgBytes = msg::Serialize(own);
  }
  const TableGame* CommonGame() const override { return &ballGame_; }

 private:
  const BallGame ballGame_;
  // Results that tests can wish for:
  //   "coins 4"         four coins land, and no snake
  //   "snake 4"         four coins and a snake land
  //   "bag 3", "hat 3"  the meter called bag or hat rises to level 3
  //   "both"            both meters rise by one level
  //   "jackpot 1 5"     a coin with jackpot 1, and a full bag (level 5)
  //   "respin 3 2"      a respin: three coins land in its first spin, and two in the next
  //   "tickets 3"       three tickets land, and win a place in the table-wide game
  //   "table game"      tickets win all places in the table-wide game
  std::vector<std::string> OwnWishes() const override {
    return {"coins", "snake", "bag", "hat", "both", "respin", SeatGameRules::kTickets, SeatGameRules::kAll};
  }

  bool IsFree(const Plan& plan) const { return plan.wheel == freeWheel; }
  int DrawCoin(std::int64_t bet, Rng& rng) const;
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  Found Feed(const Plan& plan, Rng& rng) const;
  int Coins(const Plan& plan, int places, Rng& rng) const;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    return !IsFree(plan) && std::any_cast<const Found&>(result.own).bag == kFull ? kFreeSpins : 0;
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    if (!plan.wish || (!plan.Wishes("win") && !plan.Wishes("nothing"))) return true;
    return SlotMachine::Fits(result, plan);
  }

  template <class Game>
  void TakeCoins(Game& game, const Plan& plan) const;
  void BeginRespin(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
};

// ---- The reels ----

int SnakeMachine::DrawCoin(std::int64_t bet, Rng& rng) const {
  constexpr int kTenths[] = {1, 2, 2, 3, 3, 4, 5, 5, 8, 10, 15, 25};
  constexpr std::uint64_t kOneIn[] = {140, 350, 1100, 3200, 22000};
  for (std::size_t i = 0; i < std::size(kOneIn); ++i)
    if (bet >= jackpots[i].unlockBet && rng() % kOneIn[i] == 0) return kFirstJackpot + int(i);
  return 3000 + kTenths[rng() % std::size(kTenths)];
}

// Raises the two meters, bag and hat. Only one may get full, as a spin wins only one feature.
Found SnakeMachine::Feed(const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kSnakeOneIn = 10, kBothOneIn = 10, kFreeOneIn = 4;
  const auto before = OwnMessage<TMedusaThemeInfo>(plan.last ? plan.last->themeInfo : msg::Sub<TThemeInfo>());
  Found found{.bag = before.leftLv, .hat = before.rightLv, .hasSnake = true};
  if (IsFree(plan)) {
    if (plan.Wishes("respin") || plan.Wishes("hat")) {
      found.feeds = 2;
      found.hat = plan.Wishes("hat") ? int(plan.wish->Number(0, kFull)) : kFull;
    } else if (!plan.wish && rng() % kFreeOneIn == 0) {
      found.feeds = 2, ++found.hat;
    }
    return found;
  }
  if (plan.wish) {
    const bool fillsBag =
        plan.Wishes("bag") || plan.Wishes("free game") || (plan.Wishes("jackpot") && plan.wish->Number(1) == kFull);
    const bool fillsHat = plan.Wishes("hat") || plan.Wishes("respin");
    found.hasSnake = fillsBag || fillsHat || plan.Wishes("both") || plan.Wishes("snake") || plan.Wishes("jackpot");
    const int wished = plan.Wishes("bag") || plan.Wishes("hat") ? int(plan.wish->Number(0, kFull)) : kFull;
    if (fillsBag) found.feeds = 1, found.bag = wished;
    if (fillsHat) found.feeds = 2, found.hat = wished;
    if (plan.Wishes("both")) found.feeds = 3, ++found.bag, ++found.hat;
  } else if ((found.hasSnake = rng() % kSnakeOneIn == 0)) {
    found.feeds = rng() % kBothOneIn == 0 ? 3 : 1 + int(rng() % 2);
    found.bag += found.feeds & 1;
    found.hat += found.feeds >> 1;
  }
  found.bag = std::min(found.bag, kFull);
  found.hat = std::min(found.hat, found.bag == kFull ? kFull - 1 : kFull);
  return found;
}

int SnakeMachine::Coins(const Plan& plan, int places, Rng& rng) const {
  const std::uint64_t oneIn = IsFree(plan) ? 9 : 8;
  int coins = 0;
  for (int i = 0; i < places; ++i) coins += rng() % oneIn == 0;
  if (plan.Wishes("nothing")) return 0;
  if (plan.Wishes("coins") || plan.Wishes("snake")) coins = int(plan.wish->Number(0, 3));
  if (plan.Wishes("jackpot")) coins = std::max(coins, 1);
  return std::clamp(coins, 0, places);
}

void SnakeMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  const Found found = Feed(plan, rng);
  result.own = found;
  std::vector<std::int32_t*> places;
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols) places.push_back(&symbol);
  std::int32_t* const centre = &result.window->reels[kMiddle]->symbols[1];
  std::ranges::shuffle(places, rng);
  if (found.hasSnake) {
    if (IsFree(plan) || rng() % 2 == 0) std::iter_swap(std::ranges::find(places, centre), std::prev(places.end()));
    *places.back() = kSnake;
    places.pop_back();
  }
  const int coins = Coins(plan, int(places.size()), rng);
  for (int i = 0; i < coins; ++i) *places[std::size_t(i)] = DrawCoin(plan.bet, rng);
  if (plan.Wishes("jackpot")) *places.front() = kFirstJackpot + std::int32_t(plan.wish->Number());
  if (!IsFree(plan))
    ballGame_.PutTickets(*result.window, plan, rng, [this](int symbol, Cell) { return pays.contains(symbol); });
}

// ---- Features ----

template <class Game>
void SnakeMachine::TakeCoins(Game& game, const Plan& plan) const {
  for (const auto& reel : game.wheel->reels)
    for (const std::int32_t symbol : reel->symbols) {
      const HitCoin coin = HitCoinOf(symbol);
      game.baseWin = game.baseWin + plan.bet * coin.tenths / 10;
      if (coin.jackpot >= 0) game.jpWin.push_back(plan.jackpots->Win(coin.jackpot, plan.bet));
    }
}

void SnakeMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const Found& found = std::any_cast<const Found&>(result.own);
  answer.freeGame.ensure(), answer.bonusGame = TBonusGame{};
  TMedusaThemeInfo own{.leftLv = found.bag, .rightLv = found.hat, .collectDir = found.feeds};
  if (IsFree(plan)) {
    answer.freeGame->msgBytes = msg::Serialize(TMedusaFreeGame{.lineWin = result.win});
    TakeCoins(*answer.freeGame, plan);
  } else {
    own.lineWin = result.win;
    if (found.hasSnake) TakeCoins(*answer.themeInfo, plan);
  }
  answer.themeInfo->msgBytes = msg::Serialize(own);
  if (found.hat == kFull) BeginRespin(answer, plan, rng);
}

void SnakeMachine::BeginRespin(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  Grid first(5, std::vector<int>(3));
  first[kMiddle][1] = kSnake;
  HoldBoards course{.rules = {.landed = HoldRules::OnlyStays},
                    .coin = [&](Rng& from) { return DrawCoin(plan.bet, from); },
                    .oneIn = 4};
  if (plan.Wishes("respin")) course.wished = plan.wish->numbers;
  const std::vector<Grid> boards = course.Draw(std::move(first), rng);
  TBonusGame game = BonusGame(plan);
  for (const std::vector<int>& column : boards.back())
    for (const int symbol : column) {
      const HitCoin coin = HitCoinOf(symbol);
      game.bonusWin = game.bonusWin + plan.bet * coin.tenths / 10;
      if (coin.jackpot < 0) continue;
      plan.jackpots->WinIn(game, coin.jackpot, plan.bet);
    }
  TMedusaBonusGame own;
  own.themeReSpin = BoardsOf(boards);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10024 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<SnakeMachine>(); }
}  // namespace Theme10024

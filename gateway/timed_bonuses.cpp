#include "gateway/timed_bonuses.h"

#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/lobby.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr MessageId kAward{vexosdk::CMD_ID_PRIVATE, FIXED_TIME_AWARD},
    kCollect{vexosdk::CMD_ID_PRIVATE, FIXED_TIME_COLLECT_AWARD};

struct Egg {  // a timed bonus of the lobby, shown as an egg
  int type;
  // placeholder for the prizes in scripted replies (conversation.h), such as "$silverPrizes"
  const char* prizesName;
  std::vector<std::int64_t> prizes;
  std::chrono::milliseconds pause;
  std::int64_t Player::* dueAt;
  std::int64_t Player::* steps;  // the player's number of collected eggs, which lead to a bonus game
};
// Prizes are amounts for beginners, and grow with the bet. The smallest prize always pays for about five spins.
const Egg kEggs[] = {{1,
                      "silverPrizes",
                      {150'000, 150'000, 150'000, 150'000, 150'000, 150'000, 180'000},
                      1h,
                      &Player::silverAt,
                      &Player::miniSlotSteps},
                     {2,
                      "goldPrizes",
                      {360'000, 360'000, 360'000, 360'000, 360'000, 390'000, 420'000},
                      12h,
                      &Player::goldAt,
                      &Player::wheelSteps}};
struct Game {
  int type;
  std::int64_t Player::* steps;
  std::int64_t needed;
};
constexpr int kMiniSlot = 1001, kWheel = 1002;
constexpr Game kGames[] = {{kMiniSlot, &Player::miniSlotSteps, 4}, {kWheel, &Player::wheelSteps, 3}};
// Prizes of the mini slot for three equal symbols, in the order of the symbols.
const std::vector<std::int64_t> kMiniSlotPrizes = {150'000, 160'000, 180'000, 200'000, 240'000,
                                                   300'000, 360'000, 450'000, 600'000, 1'500'000};
constexpr std::int64_t kWheelPrize = 450'000;
// Multipliers on each wheel. If one wheel leads to the next, their results are multiplied.
const std::vector<std::vector<std::int32_t>> kWheels = {{1, 2, 1, 2, 1, 1, 3}, {1, 2, 1, 2, 1}, {1, 2, 2}, {2, 3}};

template <class Bonus, std::size_t count>
const Bonus* Find(const Bonus (&bonuses)[count], int type) {
  const auto found = std::ranges::find(bonuses, type, &Bonus::type);
  return found == std::end(bonuses) ? nullptr : found;
}

template <class T>
std::string Listed(const std::vector<T>& numbers) {
  std::string list;
  for (T number : numbers) list += (list.empty() ? "" : ", ") + std::to_string(number);
  return list;
}
std::vector<std::int64_t> Times(std::vector<std::int64_t> coins, double times) {
  for (std::int64_t& each : coins) each = std::llround(double(each) * times);
  return coins;
}

}  // namespace

TimedBonuses::TimedBonuses(Gateway& gateway, Players& players, std::uint64_t seed)
    : gateway_(gateway), players_(players), rng_(seed) {
  const auto nameCoins = [&](const char* value, std::vector<std::int64_t> coins) {
    gateway.values[value] = [this, coins = std::move(coins)](const GatewayClient& client) {
      return Listed(Times(coins, WorthTo(client)));
    };
  };
  for (const Egg& egg : kEggs) nameCoins(egg.prizesName, egg.prizes);
  std::int64_t top = kWheelPrize;
  for (const auto& wheel : kWheels) top *= std::ranges::max(wheel);
  const auto nameSlotPrizes = [&](const char* value, std::string (*text)(const std::vector<std::int64_t>& prizes)) {
    gateway.values[value] = [this, text](const GatewayClient& client) { return text(TellMiniSlotPrizes(client)); };
  };
  nameSlotPrizes("miniSlotPrizes", Listed);
  nameSlotPrizes("miniSlotTop", [](const std::vector<std::int64_t>& prizes) { return std::to_string(prizes.back()); });
  nameCoins("wheelTop", {top});
  nameCoins("wheelPrize", {kWheelPrize});
  gateway.values["wheelSectors"] = [](const GatewayClient&) { return Listed(kWheels.front()); };

  answers_.On<Req_ReceiveFixedTimeAward>(
      kAward, [this](GatewayClient& client, Req_ReceiveFixedTimeAward& request) { Award(client, *request.type); });
  answers_.On<Req_ReceiveFixedTimeAwardCollect>(
      kCollect,
      [this](GatewayClient& client, Req_ReceiveFixedTimeAwardCollect& request) { Collect(client, *request.type); });
}

bool TimedBonuses::IsDue(const Player& player, int type) const {
  if (const Egg* const egg = Find(kEggs, type)) return gateway_.nowMillis() >= player.*egg->dueAt;
  const Game* const game = Find(kGames, type);
  return game && player.*game->steps >= game->needed;
}

WinInfo TimedBonuses::Draw(const GatewayClient& client, int type) {
  if (type == kWheel) return SpinWheel();
  if (type == kMiniSlot) return SpinMiniSlot();
  return {.baseWin = AnyOf(Find(kEggs, type)->prizes) * WorthTo(client)};
}

// Returns the coins for the result of a bonus game: of the mini slot (`winIndex`), or of the wheels (`wheelMulti`).
std::int64_t TimedBonuses::PrizeOf(const GatewayClient& client, const WinInfo& win) {
  if (win.winIndex > 0) return MiniSlotPrizes(client)[std::size_t(win.winIndex) - 1];
  std::int64_t prize = win.wheelMulti.empty() ? 0 : kWheelPrize * WorthTo(client);
  for (const std::int64_t times : win.wheelMulti) prize *= times;
  return prize;
}

std::int64_t TimedBonuses::WorthTo(const GatewayClient& client) const {
  const Player* const player = players_.Of(client);
  return player ? player->ScaleShowCoins(1) : 1;
}

// Computes the mini slot's prizes when the game requests them. Like the lobby's jackpot, they grow with the player's
// level.
const std::vector<std::int64_t>& TimedBonuses::TellMiniSlotPrizes(const GatewayClient& client) {
  const Player* const player = players_.Of(client);
  if (!player) return kMiniSlotPrizes;
  // Rounded to hundredths, as the game shows it. Otherwise large prizes would have odd last digits.
  const double times = std::max(std::round(players_.LevelInfo(*player, player->level).mult * 100.0) / 100, 1.0);
  return miniSlotPrizes_[player->userID] =
             Times(kMiniSlotPrizes, std::max(times * double(player->ScaleCoins(1)), double(player->ScaleShowCoins(1))));
}

// Returns the prizes that the player has last seen in the mini slot's pay table.
const std::vector<std::int64_t>& TimedBonuses::MiniSlotPrizes(const GatewayClient& client) {
  const Player* const player = players_.Of(client);
  const auto told = miniSlotPrizes_.find(player ? player->userID : 0);
  return told == miniSlotPrizes_.end() ? TellMiniSlotPrizes(client) : told->second;
}

// Takes the lower one of two random symbols, so that better symbols are rarer.
WinInfo TimedBonuses::SpinMiniSlot() {
  const std::size_t symbols = kMiniSlotPrizes.size();
  const auto symbol = std::int32_t(std::min(rng_() % symbols, rng_() % symbols)) + 1;
  WinInfo win{.winIndex = symbol};
  win.itemList = {symbol, symbol, symbol};
  return win;
}

WinInfo TimedBonuses::SpinWheel() {
  WinInfo win;
  for (const auto& wheel : kWheels) {
    win.wheelList.push_back(WheelList{.wheel = wheel});
    win.wheelMulti.push_back(AnyOf(wheel));
    if (rng_() % 3 != 0) break;
  }
  return win;
}

// Sends a bonus. A repeated request gets the same result, but the coins may have grown with the player's bets.
void TimedBonuses::Award(GatewayClient& client, int type) {
  const Player* const player = players_.Of(client);
  if (!player || !IsDue(*player, type)) return client.Send(kAward, Rsp_ReceiveFixedTimeAward{.type = type, .ret = 1});
  const auto drawn = Drawn(type);
  auto answer = drawn.Known(*player);
  // older versions saved a single drawn prize for all types
  const PlayerRecord<Rsp_ReceiveFixedTimeAward> older{players_, "bonus"};
  if (const auto last = older.Known(*player); !answer && last && last->type == type) {
    answer = last;
    older.Forget(*player);
  }
  if (!answer) {
    answer = Rsp_ReceiveFixedTimeAward{.type = type, .ret = 0};
    answer->winInfo = Draw(client, type);
  }
  const std::int64_t base = std::max(*answer->winInfo->baseWin, PrizeOf(client, *answer->winInfo));
  answer->winInfo->baseWin = base;
  answer->winInfo->totalWin = base;
  for (const auto& share : players_.bonusShares)
    answer->winInfo->totalWin += base * std::llround(share(*player) * 100) / 100;
  drawn.Keep(*player, *answer);
  answer->coinBefore = player->coins;
  client.Send(kAward, *answer);
}

void TimedBonuses::Collect(GatewayClient& client, int type) {
  Player* const player = players_.Of(client);
  if (!player) return;
  const Egg* const egg = Find(kEggs, type);
  const auto drawn = Drawn(type).Known(*player);
  if (drawn && drawn->winInfo) {
    Drawn(type).Forget(*player);
    if (egg) {
      player->*egg->dueAt = gateway_.nowMillis() + egg->pause.count();
      const Game& game = *std::ranges::find(kGames, egg->steps, &Game::steps);
      player->*egg->steps = std::min(player->*egg->steps + 1, game.needed);
    } else {
      player->*Find(kGames, type)->steps = 0;
    }
    // Pays before the reply is sent: the game then shows how coins fly to the new balance.
    players_.Pay(client, *drawn->winInfo->totalWin, Players::BalanceReason::ShownLater);
    for (const auto& hear : players_.onBonus) hear(*player, type);
  }
  client.Send(kCollect, Rsp_ReceiveFixedTimeAwardCollect{.type = type,
                                                         .progress3 = std::int32_t(player->miniSlotSteps),
                                                         .progress4 = std::int32_t(player->wheelSteps),
                                                         .nextStartTime = egg ? player->*egg->dueAt : 0,
                                                         .coin = player->coins});
}

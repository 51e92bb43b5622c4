#include "gateway/timed_bonuses.h"

#include "protocol/PlatData.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/command_ids.h"

using namespace PlatEvent;
using namespace std::chrono_literals;

namespace {

constexpr MessageId kAward{vexosdk::CMD_ID_PRIVATE, FIXED_TIME_AWARD},
    kCollect{vexosdk::CMD_ID_PRIVATE, FIXED_TIME_COLLECT_AWARD};

struct Egg {
  int type;
  const char* prizesName;  // in conversations
  std::vector<std::int64_t> prizes;
  std::chrono::milliseconds pause;
  std::int64_t Player::*dueAt;
  // Each one collected is a step to a game. The last step is left out until the client has that game.
  std::int64_t Player::*steps;
  std::int64_t mostSteps;
};
const Egg kEggs[] = {
    {1, "silverPrizes", {20'000, 30'000, 40'000, 50'000, 100'000}, 15min, &Player::silverAt, &Player::miniSlotSteps, 3},
    {2, "goldPrizes", {100'000, 150'000, 200'000, 300'000, 500'000}, 1h, &Player::goldAt, &Player::wheelSteps, 2},
};

const Egg* FindEgg(int type) {
  const auto found = std::ranges::find(kEggs, type, &Egg::type);
  return found == std::end(kEggs) ? nullptr : found;
}

std::string Listed(const std::vector<std::int64_t>& numbers) {
  std::string list;
  for (std::int64_t number : numbers) list += (list.empty() ? "" : ", ") + std::to_string(number);
  return list;
}

}  // namespace

TimedBonuses::TimedBonuses(Gateway& gateway, Players& players, std::uint64_t seed)
    : gateway_(gateway), players_(players), chance_(seed) {
  for (const Egg& egg : kEggs)
    gateway.values[egg.prizesName] = [&egg](const GatewayClient&) { return Listed(egg.prizes); };
  answers_.On<Req_ReceiveFixedTimeAward>(
      kAward, [this](GatewayClient& client, Req_ReceiveFixedTimeAward& request) { Award(client, *request.type); });
  answers_.On<Req_ReceiveFixedTimeAwardCollect>(
      kCollect,
      [this](GatewayClient& client, Req_ReceiveFixedTimeAwardCollect& request) { Collect(client, *request.type); });
}

// What was drawn but not collected stays the same, however often he asks.
void TimedBonuses::Award(GatewayClient& client, int type) {
  Player* const player = players_.Of(client);
  const Egg* const egg = FindEgg(type);
  if (!player || !egg || gateway_.nowMillis() < player->*egg->dueAt)
    return client.Send(kAward, Rsp_ReceiveFixedTimeAward{.type = type, .ret = 1});
  if (player->bonusType != type) {
    player->bonusType = type;
    player->bonusCoins = egg->prizes[chance_() % egg->prizes.size()];
    players_.Keep(*player);
  }
  Rsp_ReceiveFixedTimeAward answer{.type = type, .coinBefore = player->coins, .ret = 0};
  answer.winInfo = WinInfo{.totalWin = player->bonusCoins, .baseWin = player->bonusCoins};
  client.Send(kAward, answer);
}

void TimedBonuses::Collect(GatewayClient& client, int type) {
  Player* const player = players_.Of(client);
  const Egg* const egg = FindEgg(type);
  if (!player || !egg) return;
  if (player->bonusType == type) {
    player->bonusType = 0;
    player->*egg->dueAt = gateway_.nowMillis() + egg->pause.count();
    player->*egg->steps = std::min(player->*egg->steps + 1, egg->mostSteps);
    // Before the answer, which lets the coins fly to the new balance.
    players_.Pay(client, std::exchange(player->bonusCoins, 0), Players::Why::ShownLater);
  }
  client.Send(kCollect, Rsp_ReceiveFixedTimeAwardCollect{.type = type,
                                                         .progress3 = std::int32_t(player->miniSlotSteps),
                                                         .progress4 = std::int32_t(player->wheelSteps),
                                                         .nextStartTime = player->*egg->dueAt,
                                                         .coin = player->coins});
}

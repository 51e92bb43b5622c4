#include "slot/machine/unseen_jackpots.h"

#include "protocol/PlatData/rewards.msg.h"
#include "slot/machine/saved_progress.h"
#include "slot/net/answer_time.h"
#include "ui/popup/unseen_rewards.h"

static constexpr auto kKey = "UntoldJackpots";

static std::int64_t Left() { return System<IStorageSystem>()->GetDataByIdOr<std::int64_t>(kKey); }

void UnseenJackpots::Keep(std::int64_t coins) {
  if (coins > 0 && !IsTurnOpen(LastAnswer())) System<IStorageSystem>()->SetDataById(kKey, coins);
}
void UnseenJackpots::MarkSeen(std::int64_t coins) {
  if (const std::int64_t left = Left(); left > 0)
    System<IStorageSystem>()->SetDataById(kKey, std::max<std::int64_t>(left - coins, 0));
}
void UnseenJackpots::SawAll() { System<IStorageSystem>()->DeleteDataById(kKey); }

void UnseenJackpots::HandOver() {
  if (const std::int64_t left = Left(); left > 0) UnseenRewards::Keep("JACKPOT", PlatEvent::RewardInfo{.coin = left});
  SawAll();
}

#include "slot/machine/unseen_jackpots.h"

#include "protocol/PlatData/rewards.msg.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/net/answer_time.h"
#include "ui/popup/unseen_rewards.h"

static constexpr auto kJackpots = "UntoldJackpots", kLargeWin = "UntoldLargeWin";

static std::int64_t Left(const char* key) { return System<IStorageSystem>()->GetDataByIdOr<std::int64_t>(key); }
static void Save(const char* key, std::int64_t coins) { System<IStorageSystem>()->SetDataById(key, coins); }

void UnseenJackpots::Keep(std::int64_t coins) {
  if (coins < 1 || IsTurnOpen(LastAnswer())) return;
  Save(kJackpots, coins);
  // The large win includes the jackpots. Its other part is only announced if it is large, too.
  const SpinWin rest = SpinWin::Of(Left(kLargeWin) - coins);
  Save(kLargeWin, rest.IsBig() ? rest.coins : 0);
}
void UnseenJackpots::KeepLargeWin(std::int64_t coins) {
  if (!IsTurnOpen(LastAnswer())) Save(kLargeWin, coins);
}
void UnseenJackpots::MarkSeen(std::int64_t coins) {
  if (const std::int64_t left = Left(kJackpots); left > 0) Save(kJackpots, std::max<std::int64_t>(left - coins, 0));
}
void UnseenJackpots::SawAll() {
  for (const char* const key : {kJackpots, kLargeWin}) System<IStorageSystem>()->DeleteDataById(key);
}

void UnseenJackpots::HandOver() {
  for (const auto& [key, title] : {std::pair(kJackpots, "JACKPOT"), {kLargeWin, "BIG WIN"}})
    if (const std::int64_t left = Left(key); left > 0) UnseenRewards::Keep(title, PlatEvent::RewardInfo{.coin = left});
  SawAll();
}

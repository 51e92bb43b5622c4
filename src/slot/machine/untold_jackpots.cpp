#include "slot/machine/untold_jackpots.h"

#include "protocol/PlatData/rewards.msg.h"
#include "slot/machine/kept_place.h"
#include "slot/net/answer_time.h"
#include "ui/popup/untold.h"

static constexpr auto kKey = "UntoldJackpots";

static std::int64_t Left() { return System<IStorageSystem>()->GetDataByIdOr<std::int64_t>(kKey); }

void UntoldJackpots::Keep(std::int64_t coins) {
  if (coins > 0 && !IsTurnOpen(LastAnswer())) System<IStorageSystem>()->SetDataById(kKey, coins);
}
void UntoldJackpots::Saw(std::int64_t coins) {
  if (const std::int64_t left = Left(); left > 0)
    System<IStorageSystem>()->SetDataById(kKey, std::max<std::int64_t>(left - coins, 0));
}
void UntoldJackpots::SawAll() { System<IStorageSystem>()->DeleteDataById(kKey); }

void UntoldJackpots::HandOver() {
  if (const std::int64_t left = Left(); left > 0) Untold::Keep("JACKPOT", PlatEvent::RewardInfo{.coin = left});
  SawAll();
}

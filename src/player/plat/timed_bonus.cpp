#include "player/plat/timed_bonus.h"

#include "api/plat.h"
#include "api/server_clock.h"
#include "api/service_locator.h"
#include "protocol/PlatData/lobby.msg.h"

bool IsTimedBonusDue() {
  // The mini slot and the wheel are available after this many collected bonuses.
  constexpr int kMiniSlot = 4, kWheel = 3;
  const auto ftInfo = Model<IPlatModel>()->Section<PlatEvent::FixedTimeInfo>();
  if (!ftInfo) return false;
  const auto& bonus = *ftInfo;
  const std::int64_t now = System<IServerClock>()->GetServerMillTime();
  return now >= bonus.nextStartTime1 || now >= bonus.nextStartTime2 || bonus.progress3 >= kMiniSlot ||
         bonus.progress4 >= kWheel;
}

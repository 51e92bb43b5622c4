#include "player/plat/timed_bonus.h"

#include "api/parts.h"
#include "api/plat.h"
#include "api/sdk_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/lobby.msg.h"

bool IsTimedBonusDue() {
  constexpr int kMiniSlot = 4, kWheel = 3;  // so many collected bonuses lead there
  const auto user = Model<IPlatModel>()->UserInfo();
  if (!user || !user->ftInfo) return false;
  const auto& bonus = *user->ftInfo;
  const std::int64_t now = System<ISDKSystem>()->GetServerMillTime();
  return now >= bonus.nextStartTime1 || now >= bonus.nextStartTime2 || bonus.progress3 >= kMiniSlot ||
         bonus.progress4 >= kWheel;
}

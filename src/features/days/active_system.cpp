#include "features/days/active_system.h"

#include "api/level.h"
#include "api/moments.h"
#include "api/plat.h"
#include "api/sdk_system.h"
#include "api/signed.h"
#include "engine/frame.h"
#include "protocol/PlatData.msg.h"

void ActiveSystem::OnInit() {
  Moments::Every(1, AtSecond::Active, *this, [this] { CheckRefreshActive(); });
}

void ActiveSystem::CheckRefreshActive() {
  const std::int64_t now = GetSystem<ISDKSystem>()->GetServerTime();
  if (now < 1) return;
  const std::int64_t last = std::exchange(lastServerTime_, now);
  const auto dayOf = ISignedSystem::GetUnixDateTimeSeconds10;
  if (last > 0 && ISignedSystem::DiffDays(dayOf(last), dayOf(now)) != 0) RefreshActive();
}

// The server needs a moment until its new day is there.
void ActiveSystem::RefreshActive() {
  constexpr double kPause = 1.5;
  After(*this, kPause, [this] {
    GetNet<IPlatNet>()->ReqAdvertisement();
    SendEvent(NotiffyRefreshDayEvent{});
  });
}

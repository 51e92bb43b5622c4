#include "api/sign_in.h"

#include "api/game_app.h"
#include "api/plat_system.h"
#include "api/server_clock.h"

using namespace std::chrono;

local_seconds ISignedSystem::GetUnixDateTimeSeconds10(std::int64_t unixSeconds) {
  const auto zone = duration_cast<hours>(milliseconds(GameApp::Interface().GetSystem<IPlatSystem>()->TimeZone()));
  return local_seconds(seconds(unixSeconds) + zone);
}

local_seconds ISignedSystem::GetCurServerTime() {
  return GetUnixDateTimeSeconds10(GameApp::Interface().GetSystem<IServerClock>()->GetServerTime());
}

seconds ISignedSystem::TimeLeftToday() {
  const local_seconds now = GetCurServerTime();
  return floor<days>(now) + days(1) - now;
}

int ISignedSystem::DiffDays(local_seconds startTime, local_seconds endTime) {
  return int((floor<days>(endTime) - floor<days>(startTime)).count());
}

#pragma once

#include "base/numbers.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/missions.msg.h"

// Returns one of a mission's counts, which the server sends as texts.
inline std::int64_t CountIn(const std::vector<std::string>& counts, std::size_t at = 0) {
  return at < counts.size() ? ParseNumber<std::int64_t>(counts[at]).value_or(0) : 0;
}
inline int PercentDone(const PlatEvent::MissionInfo& mission) {
  const std::int64_t target = CountIn(mission.target);
  return target > 0 ? int(std::min<std::int64_t>(100, BoundedMul(CountIn(mission.progress), 100) / target)) : 0;
}

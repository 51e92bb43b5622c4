#include "features/machine_pass/mission_part.h"

#include "base/numbers.h"
#include "protocol/PlatData/missions.msg.h"

MissionPart::MissionPart(int themeID) {
  const auto mission = NewSlotsPassSystem::Instance().GetCurMission(themeID);
  if (!mission || mission->progress.empty() || mission->target.empty()) return;
  const auto done = NumberOr<float>(mission->progress[0]), target = NumberOr<float>(mission->target[0]);
  part = target > 0 ? done / target : 0;
}
std::string MissionPart::Text() const { return std::to_string(std::lrint(part * 100)) + "%"; }

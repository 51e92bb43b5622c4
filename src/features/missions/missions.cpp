#include "api/panel_ids.h"
#include "features/missions/mission_system.h"
#include "ui/feature.h"

namespace Missions {

void Add(Feature& feature) {
  feature.System<IMissionSystem, MissionSystem>();
  feature.Model<IMissionModel, MissionModel>();
}

}  // namespace Missions

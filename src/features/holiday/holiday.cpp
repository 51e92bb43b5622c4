#include "api/panel_ids.h"
#include "features/holiday/halloween_system.h"
#include "ui/feature.h"

namespace Holiday {

void Add(Feature& feature) {
  feature.System<IHalloweenSystem, HalloweenSystem>();
  feature.Model<IHalloweenModel, HalloweenModel>();
}

}  // namespace Holiday

#pragma once
// The piggy's way: eighteen steps from box to box, with four buildings.

#include "slot/machine/stage_map.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

constexpr int kBuildings[] = {3, 7, 12, 18};  // the steps that have one

// From 1 on; 0: the step has a box.
constexpr int BuildingAt(int step) {
  const auto* const found = std::ranges::find(kBuildings, step);
  return found == std::end(kBuildings) ? 0 : int(found - kBuildings) + 1;
}

Ref<StageMap> OpenMap(StageMapData data);  // an open one closes, unless the piggy is to move

}  // namespace Theme10001

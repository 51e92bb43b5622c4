#pragma once
// The piggy's map: eighteen steps, four with a building and the others with a box.

#include "slot/machine/stage_map.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

constexpr int kBuildings[] = {3, 7, 12, 18};  // steps with a building

// Returns the number of the step's building, from 1; 0: the step has a box.
constexpr int BuildingAt(int step) {
  const auto* const found = std::ranges::find(kBuildings, step);
  return found == std::end(kBuildings) ? 0 : int(found - kBuildings) + 1;
}

// Opens the map, or closes it if it is open. With `data.advances`, the map stays open and shows how the piggy moves.
Ref<StageMap> OpenMap(StageMapData data);

}  // namespace Theme10001

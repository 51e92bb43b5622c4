#include "themes/theme10001/ui_collect.h"

#include "api/slot.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/ui_map.h"

namespace Theme10001 {

bool UICollect_10001::Collects(int symbol) const { return IsCoin(symbol); }

float UICollect_10001::Progress() const { return Filled(*Map()); }

bool UICollect_10001::HasStep() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  return slot->HasBonusGame || (slot->HasFreeGame && FreeGame()->mapFg);
}

int UICollect_10001::NextPicture() const {
  const int next = Stage() + 1;
  return next > kMapSteps ? 0 : BuildingAt(next);
}

Ref<StageMap> UICollect_10001::OpenMap(StageMapData data) { return Theme10001::OpenMap(std::move(data)); }

}  // namespace Theme10001

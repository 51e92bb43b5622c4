#include "rules/theme10018/diamond_rush.h"

namespace DiamondRush {

State StateAfter(std::span<const int> opened) {
  State state;
  for (const int id : opened) {
    --state.picks;
    if (KindOf(id) == MorePicks) state.picks += id;
    if (KindOf(id) == Times) ++state.picks, state.times += id;
    if (KindOf(id) == Wheel) ++state.wheels;
  }
  return state;
}

}  // namespace DiamondRush

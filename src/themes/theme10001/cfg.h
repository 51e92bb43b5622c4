#pragma once
// The machine's own configuration: the steps of its map.

#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

struct MapNodeInfo {
  bool superNode = false;
  // In the free games of this step's building, each piggy pays this many average bets.
  int coin = 0;
  // The number of the booster that the player can win at this step, from 1. Only the list's first entry is used.
  std::vector<int> extraProps;
  int step = 0;
  int Booster() const { return extraProps.empty() ? 0 : extraProps.front(); }
  template <class T>
  using Members = MemberTable<&T::superNode, &T::coin, &T::extraProps, &T::step>;
};

struct FirstGame : FirstGameConfig {
  std::vector<Theme10001::MapNodeInfo> MapNodeInfo;
  template <class T>
  using Members = MemberTable<Inherits<FirstGameConfig>, &T::MapNodeInfo>;
};

class ThemeLocalCfg : public MachineCfg {
 public:
  static ThemeLocalCfg& Instance() { return static_cast<ThemeLocalCfg&>(*instance); }
  const MapNodeInfo* NodeAt(int step) const;
  void Take(const FirstGame& config);

 private:
  std::vector<MapNodeInfo> nodes_;  // in the file's order, without duplicate steps
};

}  // namespace Theme10001

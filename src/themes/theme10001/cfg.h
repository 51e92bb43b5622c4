#pragma once
// The machine's own configuration: the steps of its map.

#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

struct MapNodeInfo {
  bool superNode = false;
  int coin = 0;  // at a building: what each piggy pays in its free games, in average bets
  // at other steps: the number of the booster that can be won there, from 1; further entries aren't used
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

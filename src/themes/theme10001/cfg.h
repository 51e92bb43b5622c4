#pragma once
// The machine's own configuration: the steps of its map.

#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

struct MapNodeInfo {
  bool superNode = false;
  // Only for a step with a building, which wins free games. In these, a symbol (the piggy) pays this many average bets.
  int coin = 0;
  // Only for the other steps, on which the player can win a booster for the next building's free games. The
  // configuration has a list, but only its first entry is used: the booster's number, from 1.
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

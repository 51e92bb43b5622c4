#pragma once
// The machine's own configuration: the places of its map.

#include "slot/machine/plain_entry.h"
#include "slot/machine/plain_game.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

struct MapNodeInfo {
  bool superNode = false;
  int coin = 0;                 // a building's piggies are worth so many average bets
  std::vector<int> extraProps;  // the booster in a box comes first, counted from 1
  int step = 0;
  int Booster() const { return extraProps.empty() ? 0 : extraProps.front(); }
  template <class T>
  using Members = MemberTable<&T::superNode, &T::coin, &T::extraProps, &T::step>;
};

struct FirstGame : PlainGame {
  std::vector<Theme10001::MapNodeInfo> MapNodeInfo;
  template <class T>
  using Members = MemberTable<Inherits<PlainGame>, &T::MapNodeInfo>;
};

class ThemeLocalCfg : public PlainCfg {
 public:
  static ThemeLocalCfg& Instance() { return static_cast<ThemeLocalCfg&>(*instance); }
  const MapNodeInfo* NodeAt(int step) const;
  void Take(const FirstGame& config);

 private:
  std::vector<MapNodeInfo> nodes_;  // in the order of the file, no step twice
};

}  // namespace Theme10001

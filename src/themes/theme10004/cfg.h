#pragma once

#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"

namespace Theme10004 {

// A step of the map: the kind of wilds in its free games, and the range of their multipliers.
struct MapNodeInfo {
  int step = 0, type = 1, minMult = 0, maxMult = 0;
  template <class T>
  using Members = MemberTable<&T::step, &T::type, &T::minMult, &T::maxMult>;
};

struct TigerGame : FirstGameConfig {
  std::vector<BaseSymbolMultipleConfig> SymbolMultipleConfig;
  std::vector<Theme10004::MapNodeInfo> MapNodeInfo;
  template <class T>
  using Members = MemberTable<Inherits<FirstGameConfig>, &T::SymbolMultipleConfig, &T::MapNodeInfo>;
};

class Cfg_10004 : public MachineCfg {
 public:
  void Take(const TigerGame& config) {
    MachineCfg::Take(config);
    HandleLocalSymbolMultipleCfg(config.SymbolMultipleConfig);
    nodes_ = config.MapNodeInfo;
  }
  // Returns a step of the map. For an unknown step, returns the default MapNodeInfo.
  static MapNodeInfo NodeAt(int step) {
    const auto& nodes = static_cast<const Cfg_10004&>(*instance).nodes_;
    const auto found = std::ranges::find(nodes, step, &MapNodeInfo::step);
    return found == nodes.end() ? MapNodeInfo{} : *found;
  }

 private:
  std::vector<MapNodeInfo> nodes_;
};

}  // namespace Theme10004

#pragma once

#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"

namespace Theme10005 {

struct Card {
  int type = 0, val = 0;
  template <class T>
  using Members = MemberTable<&T::type, &T::val>;
};
struct Place {
  int x = 0, y = 0;
  template <class T>
  using Members = MemberTable<&T::x, &T::y>;
};
struct WayStep {
  int step = 0;
  std::vector<Card> wheelNodes;
  std::vector<Place> startPosList;  // at a castle: cells of the coins (orbs) with which its respins begin
  template <class T>
  using Members = MemberTable<&T::step, &T::wheelNodes, &T::startPosList>;
};

struct WitchGame : FirstGameConfig {
  std::vector<WayStep> nodeInfos;
  template <class T>
  using Members = MemberTable<Inherits<FirstGameConfig>, &T::nodeInfos>;
};

class Cfg_10005 : public MachineCfg {
 public:
  void Take(const WitchGame& config) {
    MachineCfg::Take(config);
    steps_ = config.nodeInfos;
  }
  static WayStep StepAt(int step) {
    const auto& steps = static_cast<const Cfg_10005&>(*instance).steps_;
    const auto found = std::ranges::find(steps, step, &WayStep::step);
    return found == steps.end() ? WayStep() : *found;
  }

 private:
  std::vector<WayStep> steps_;
};

}  // namespace Theme10005

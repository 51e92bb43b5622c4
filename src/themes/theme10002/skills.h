#pragma once
// The machine's configuration, and the skills that improve the free games won on the map.

#include "protocol/Theme1002.msg.h"
#include "slot/machine/first_game_config.h"
#include "slot/machine/machine_entry.h"
#include "themes/theme10002/define.h"

namespace Theme10002 {

struct MapNodeInfo {
  int step = 0, superNode = 0, tagType = 0;
  template <class T>
  using Members = MemberTable<&T::step, &T::superNode, &T::tagType>;
};

struct RedcapGame : FirstGameConfig {
  std::vector<Theme10002::MapNodeInfo> MapNodeInfo;
  template <class T>
  using Members = MemberTable<Inherits<FirstGameConfig>, &T::MapNodeInfo>;
};

class Cfg_10002 : public MachineCfg {
 public:
  void Take(const RedcapGame& config) {
    MachineCfg::Take(config);
    nodes_ = config.MapNodeInfo;
  }
  std::string GetLocalThemeLine() const override { return "50 LINES"; }
  static int SkillAt(int step);  // the skill that can be won at this step; 0: none
  static std::vector<int> SkillsOf(int house);

 private:
  std::vector<MapNodeInfo> nodes_;
};

msg::Sub<Slot2::THoodMapInfo> Map();          // never null
msg::Sub<Slot2::THoodBonusGame> BonusGame();  // never null
const char* SkillName(int skill);
bool IsWon(const Slot2::THoodMapInfo& map, int skill);

}  // namespace Theme10002

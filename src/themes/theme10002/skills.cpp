#include "themes/theme10002/skills.h"

#include "api/slot.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/machine_view.h"

namespace Theme10002 {

int Cfg_10002::SkillAt(int step) {
  const auto& nodes = static_cast<const Cfg_10002&>(*instance).nodes_;
  const auto found = std::ranges::find(nodes, step, &MapNodeInfo::step);
  return found == nodes.end() ? 0 : found->tagType;
}

std::vector<int> Cfg_10002::SkillsOf(int house) {
  std::vector<int> skills;
  if (!IsHouse(house)) return skills;
  for (int step = house - 1; step > 0 && !IsHouse(step); --step) skills.insert(skills.begin(), SkillAt(step));
  return skills;
}

msg::Sub<Slot2::THoodMapInfo> Map() {
  return OwnMessage<Slot2::THoodMapInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MapInfo);
}
msg::Sub<Slot2::THoodBonusGame> BonusGame() {
  return OwnMessage<Slot2::THoodBonusGame>(GameApp::Interface().GetModel<ISlotGameModel>()->BonusGame);
}

const char* SkillName(int skill) {
  constexpr const char* kNames[kSkills + 1] = {"",
                                               "2 MORE GAMES",
                                               "3 MORE GAMES",
                                               "MORE WILDS",
                                               "2 EXTRA WILDS",
                                               "3 EXTRA WILDS",
                                               "COPYING WILDS",
                                               "DOUBLE NUMBERS"};
  return kNames[std::clamp(skill, 0, kSkills)];
}

bool IsWon(const Slot2::THoodMapInfo& map, int skill) {
  switch (skill) {
    case TwoSpins:
      return map.extraSpins == 2;
    case ThreeSpins:
      return map.extraSpins == 3;
    case MoreWilds:
      return map.moreWild;
    case TwoWilds:
      return map.extraStickyWild == 2;
    case ThreeWilds:
      return map.extraStickyWild == 3;
    case CopyingWilds:
      return map.replicate;
    case DoubleWilds:
      return map.extraMulti == 2;
    default:
      return false;
  }
}

}  // namespace Theme10002

#pragma once
// Pictures of keys and chests. All panels of the treasure week use them.

#include "engine/ui.h"
#include "rules/treasure_keys.h"

namespace TreasureViews {

inline constexpr const char* kDays[] = {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"};
inline constexpr const char* kKinds[] = {"SILVER", "GOLD", "PLATINUM"};
inline constexpr auto kRewardTitle = "TREASURE CHEST";

AssetRef<Sprite> Key(int kind);
AssetRef<Sprite> Chest(int kind);
AssetRef<Sprite> OpenChest(int kind);
void ShowKey(const Node& slot, int kind, int status, int day);  // `slot`: a node of the template "UITreasureItemKey"
// `chest`: a node of the template "UITreasureItemBox"; its buttons stay as they are
void ShowChest(const Node& chest, int kind);

}  // namespace TreasureViews

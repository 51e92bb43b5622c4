#pragma once
// Keys and chests, as all panels of the treasure week show them.

#include "engine/ui.h"
#include "rules/treasure_keys.h"

namespace TreasureViews {

inline constexpr const char* kDays[] = {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"};
inline constexpr const char* kKinds[] = {"SILVER", "GOLD", "PLATINUM"};
inline constexpr auto kRewardTitle = "TREASURE CHEST";

AssetRef<Sprite> Key(int kind);
AssetRef<Sprite> Chest(int kind);
AssetRef<Sprite> OpenChest(int kind);
void ShowKey(const Node& slot, int kind, int status, int day);  // fills a "UITreasureItemKey"
void ShowChest(const Node& chest, int kind);                    // fills a "UITreasureItemBox", except its buttons

}  // namespace TreasureViews

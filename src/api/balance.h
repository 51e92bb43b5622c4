#pragma once
// Events about changes of the player's coins and diamonds.

#include <cstdint>

#include "base/reflection/members.h"
#include "framework/command.h"

enum class GoldChangeType { UNKOWN, UPDATE, CHANGE, ADD_WIN, WIN_GOLD, LEVEL_UP, SPIN_WIN };
EnumNames<GoldChangeType::UNKOWN, GoldChangeType::UPDATE, GoldChangeType::CHANGE, GoldChangeType::ADD_WIN,
          GoldChangeType::WIN_GOLD, GoldChangeType::LEVEL_UP, GoldChangeType::SPIN_WIN>
    NamesOf(GoldChangeType);

// Sent when the player's balance or the total win of a spin has changed.
struct CheckGoldSyncEvent {
  GoldChangeType type = GoldChangeType::UNKOWN;
  std::int64_t oldGold = 0, newGold = 0, addGold = 0;
  int reason = 0;
  bool needSyncValue = false, bRefreshUI = false;
};
struct GoldChangeEvent {
  std::int64_t OldGold = 0, NewGold = 0;
  int Reason = 0;
};
// Sent when a bet needs the coins that IUserModel::ReserveCoins has hidden, so that they are visible now.
struct ReservedCoinsUsedEvent {};
struct DiamondChangeEvent {
  std::int64_t OldDiamond = 0, NewDiamond = 0;
};

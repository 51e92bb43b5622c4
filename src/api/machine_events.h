#pragma once

#include <memory>

#include "framework/command.h"

struct TableInfo;

// Sent when the player has entered a table, and the table's data is available.
struct EnterTableEvent {
  std::shared_ptr<TableInfo> tableInfo;
};
struct EnterThemeEvent {
  int playID = 0;
};
struct JumpThemeEvent {
  int playID = 0;
};
struct GameEntryNotifyEvent {
  int playID = 0;
};
struct EnterThreeDSpinEvent {
  int playID = 0;
};
// Sent by TableAssetLoadingEndCommand when a machine's main panel has loaded its assets.
struct TableAssetLoadingEndEvent {};
struct OpenTableRuleEvent {};
// `needPause` is true when a panel covers the lobby or the machine, and false when the last such panel has closed.
struct SlotPauseEvent {
  bool needPause = false;
};
struct HandleSpinFinishEvent {};
struct FeatureThemeHideCollectEvent {};
struct HideThemeToolEvent {};
struct HideLoadingTableEvent {};  // closes the loading screen of machines
struct ChangeThemeRankShow {};

// Commands that only send their event.
using OpenTableRuleCommand = Publish<OpenTableRuleEvent>;
using TableAssetLoadingEndCommand = Publish<TableAssetLoadingEndEvent>;
using HideLoadingTableCommand = Publish<HideLoadingTableEvent>;

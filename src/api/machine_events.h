#pragma once

#include <memory>

#include "framework/command.h"

struct TableInfo;

// Sent when the player has entered a table, and the table's data is available.
struct EnterTableEvent {
  std::shared_ptr<TableInfo> tableInfo;
};
struct EnterThreeDSpinEvent {
  int playID = 0;
};
// Sent when a machine's main panel has loaded its assets.
struct TableAssetLoadingEndEvent {};
// `needPause` is true when a panel covers the lobby or the machine, and false when the last such panel has closed.
struct SlotPauseEvent {
  bool needPause = false;
};
struct HandleSpinFinishEvent {};
struct HideThemeToolEvent {};
struct HideLoadingTableEvent {};  // closes the loading screen of machines
struct ChangeThemeRankShow {};

// Commands that only send their event.
using HideLoadingTableCommand = Publish<HideLoadingTableEvent>;

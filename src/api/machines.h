#pragma once
// Machines and tables.

#include <memory>

#include "framework/command.h"

struct TableInfo;

// Raised by the table net when the table enter answer arrives, after the table model has taken the table information.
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
// Raised through TableAssetLoadingEndCommand when a machine's content panel has loaded its assets.
struct TableAssetLoadingEndEvent {};
struct OpenTableRuleEvent {};
// A panel covers the lobby or the machine, or the last one has gone.
struct SlotPauseEvent {
  bool needPause = false;
};
struct HandleSpinFinishEvent {};
struct FeatureThemeHideCollectEvent {};
struct HideThemeToolEvent {};
struct HideLoadingTableEvent {};  // the loading panel of machines goes
struct ChangeThemeRankShow {};

// Commands that only announce it.
using OpenTableRuleCommand = Publish<OpenTableRuleEvent>;
using TableAssetLoadingEndCommand = Publish<TableAssetLoadingEndEvent>;
using HideLoadingTableCommand = Publish<HideLoadingTableEvent>;

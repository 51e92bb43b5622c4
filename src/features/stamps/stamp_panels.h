#pragma once
// The data with which the stamps' panels are opened.

#include "api/goods_ids.h"
#include "engine/ui/controls.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct StampInfo;
struct StampProp;
struct StampSeasonHistory;
}  // namespace PlatEvent

struct UIStampData : UIPanelData {
  std::function<void()> callback;  // called after the player has closed the album
};
struct UIStampAlbumData : UIPanelData {
  int section = 0, curSeasonChoose = 0;
  msg::Sub<PlatEvent::StampSeasonHistory> history;  // album of a past season; null: the current season
};
struct UIStampItemData : UIPanelData {
  int index = 0, relativeIndex = 0, stampID = 0, season = 0;
  msg::Sub<PlatEvent::StampProp> prop;  // the stamp in a past season's album; null: the current season
};
struct UIStampPrizesData : UIPanelData {
  int curSeason = 0;
};
struct UIStampChallengeData : UIPanelData {
  int season = 0;
  int addNum = 0;  // number of free spins on the album's slot machine that a new shiny stamp has just brought
};
struct MagicStampData : UIPanelData {
  Define::C_Common::PropId propId = Define::C_Common::PropId::VERSATILE_STAMPS;
  msg::Sub<PlatEvent::StampInfo> stampInfo;  // the stamp that the magic stamp becomes
};

struct UIStampBookData : UIPanelData {
  int labelIndex = 1;                               // number of the book, from 1
  int section = -1, season = -1;                    // -1: the player's current one
  std::function<void()> callback;                   // called when the book has closed
  msg::Sub<PlatEvent::StampSeasonHistory> history;  // set for a past season
};

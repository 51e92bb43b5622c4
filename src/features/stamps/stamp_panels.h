#pragma once
// What the panels of the stamps are opened with.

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
  std::function<void()> callback;  // the album has been closed
};
struct UIStampAlbumData : UIPanelData {
  int section = 0, curSeasonChoose = 0;
  msg::Sub<PlatEvent::StampSeasonHistory> history;  // of a season that is over
};
struct UIStampItemData : UIPanelData {
  int index = 0, relativeIndex = 0, stampID = 0, season = 0;
  msg::Sub<PlatEvent::StampProp> prop;  // of a season that is over
};
struct UIStampPrizesData : UIPanelData {
  int curSeason = 0;
};
struct UIStampChallengeData : UIPanelData {
  int season = 0;
  int addNum = 0;  // spins that a new shiny stamp has just brought
};
struct MagicStampData : UIPanelData {
  Define::C_Common::PropId propId = Define::C_Common::PropId::VERSATILE_STAMPS;
  msg::Sub<PlatEvent::StampInfo> stampInfo;  // that it shall become
};

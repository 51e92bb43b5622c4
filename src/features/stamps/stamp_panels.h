#pragma once
// Data passed to the stamp panels when they open.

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
  std::function<void()> callback;  // called when the album has closed
};
struct UIStampAlbumData : UIPanelData {
  int section = 0, curSeasonChoose = 0;
  msg::Sub<PlatEvent::StampSeasonHistory> history;  // set for a past season
};
struct UIStampItemData : UIPanelData {
  int index = 0, relativeIndex = 0, stampID = 0, season = 0;
  msg::Sub<PlatEvent::StampProp> prop;  // set for a past season
};
struct UIStampPrizesData : UIPanelData {
  int curSeason = 0;
};
struct UIStampChallengeData : UIPanelData {
  int season = 0;
  int addNum = 0;  // spins of the shiny slot just won by a new shiny stamp
};
struct MagicStampData : UIPanelData {
  Define::C_Common::PropId propId = Define::C_Common::PropId::VERSATILE_STAMPS;
  msg::Sub<PlatEvent::StampInfo> stampInfo;  // what the magic stamp becomes
};

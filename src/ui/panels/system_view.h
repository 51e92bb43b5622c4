#pragma once

#include "protocol/message.h"
#include "ui/panels/abstract_view.h"

namespace PlatEvent {
struct ProductInfo;
}

// The base of pages and pop-ups. While one is open, a running machine pauses, and panels that open by themselves wait,
// unless the constructor sets NeedStopSpin to false. A page may have a sound or music.
class SystemView : public AbstractView {
 public:
  std::string ShowSound = "hall_tips";
  std::string BGMSound = "lobby_bgm";
  bool needShowSound = false;   // plays ShowSound when it opens
  bool needShowBgm = false;     // plays BGMSound while it is open
  bool BNeedShowSound = false;  // plays ShowSound when it opens, unless needShowBgm is set

  SystemView() { NeedStopSpin = true; }

  virtual void HandleReconnect() {}  // requests the page's data again after a reconnect

  // Reports that this panel has offered a gift. Only the first call counts.
  void ReportGiftAction(int giftId, int sceneId, const std::vector<msg::Sub<PlatEvent::ProductInfo>>& productInfos,
                        int style);

 protected:
  void BeforeOpen() override;
  void BeforeClose() override;

 private:
  void CheckMusic();
  bool _hasReport = false;
};

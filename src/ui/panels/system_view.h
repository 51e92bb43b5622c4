#pragma once

#include "protocol/message.h"
#include "ui/panels/abstract_view.h"

namespace PlatEvent {
struct ProductInfo;
}

// The base class of pages and pop-ups. By default, an open page pauses the machine (NeedStopSpin).
class SystemView : public AbstractView {
 public:
  std::string ShowSound = "hall_tips";
  std::string BGMSound = "lobby_bgm";
  bool needShowSound = false;   // plays ShowSound when the page opens
  bool needShowBgm = false;     // plays BGMSound while the page is open
  bool BNeedShowSound = false;  // plays ShowSound when the page opens, but only if the page has no music

  SystemView() { NeedStopSpin = true; }

  virtual void HandleReconnect() {}  // for requesting the page's data again after a reconnect; not called yet

  // Reports that this panel has offered a gift to the player. Further calls have no effect.
  void ReportGiftAction(int giftId, int sceneId, const std::vector<msg::Sub<PlatEvent::ProductInfo>>& productInfos,
                        int style);

 protected:
  void BeforeOpen() override;
  void BeforeClose() override;

 private:
  void CheckMusic();
  bool _hasReport = false;
};

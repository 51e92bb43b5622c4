#pragma once

#include "protocol/message.h"
#include "ui/panels/abstract_view.h"

namespace PlatEvent {
struct ProductInfo;
}

// The base of screens and pop-ups of their own: a running machine pauses while one is open (clear NeedStopSpin in the
// constructor where it must not), it may have a sound or music, and when it closes, a panel that waited for it opens.
class SystemView : public AbstractView {
 public:
  std::string ShowSound = "hall_tips";
  std::string BGMSound = "lobby_bgm";
  bool needShowSound = false;   // plays ShowSound when it opens
  bool needShowBgm = false;     // plays BGMSound while it is open
  bool BNeedShowSound = false;  // the sound, unless it has music

  SystemView() { NeedStopSpin = true; }

  virtual void HandleReconnect() {}  // what must be fetched anew after a reconnect

  // Reports that it offered a gift; once, whoever calls it again.
  void ReportGiftAction(int giftId, int sceneId, const std::vector<msg::Sub<PlatEvent::ProductInfo>>& productInfos,
                        int style);

 protected:
  void BeforeOpen() override;
  void BeforeClose() override;

 private:
  void CheckMusic();
  bool _hasReport = false;
};

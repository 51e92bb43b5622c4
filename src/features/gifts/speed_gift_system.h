#pragma once

#include "api/game_app.h"
#include "api/gifts.h"

enum class PopScene;

namespace PlatEvent {
struct AccelItemCfg;
}

// A pack that is sold once, and brings more with the levels that follow: those steps are free.
class SpeedGiftSystem : public AbstractSystem, public ISpeedGiftSystem {
 public:
  // That he has, else the one for so many activations more; none: there is none.
  static msg::Sub<PlatEvent::AccelItemCfg> Pack(int ahead = 1);
  static bool IsBought();  // also when he has had all of it
  static bool IsRunning();
  static bool IsDue(int step);  // from 1 on: its level is reached, and it is not collected
  static bool IsCollected(int step);
  static int Waiting();  // steps that are due

  // On the device: that a step's lock has been seen to open.
  static constexpr std::string_view kSecondLock = "SpeedGiftScondLock", kThirdLock = "SpeedGiftThirdLock";

  void CheckSpeedGift() override;
  bool CheckIsShowGift() override;

  bool ShowOffer(PopScene at);

 private:
  void OnInit() override;
  void Collected(const PlatEvent::Rsp_CollectAccelUpAward& answer);
};

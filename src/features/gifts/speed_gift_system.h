#pragma once

#include "api/game_app.h"
#include "api/gifts.h"

enum class PopScene;

namespace PlatEvent {
struct AccelItemCfg;
}

// A pack that is sold once. Its later steps are free, and unlock with higher levels.
class SpeedGiftSystem : public AbstractSystem, public ISpeedGiftSystem {
 public:
  // The player's pack. If there is none: the pack that is sold after `ahead` more activations, or else the last one.
  // Null: no packs are configured.
  static msg::Sub<PlatEvent::AccelItemCfg> Pack(int ahead = 1);
  static bool IsBought();  // also true after the last step
  static bool IsRunning();
  static bool IsDue(int step);  // the step, from 1, can be collected now
  static bool IsCollected(int step);
  static int UnclaimedRewards();  // 1 if any step can be collected, else 0

  // Saved on the device once a step's unlocking has been shown.
  static constexpr std::string_view kSecondLock = "SpeedGiftScondLock", kThirdLock = "SpeedGiftThirdLock";

  void CheckSpeedGift() override;
  bool CheckIsShowGift() override;

  bool ShowOffer(PopScene at);

 private:
  void OnInit() override;
  void Collected(const PlatEvent::Rsp_CollectAccelUpAward& answer);
};

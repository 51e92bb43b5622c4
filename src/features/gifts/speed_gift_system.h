#pragma once

#include "api/game_app.h"
#include "api/gifts.h"

enum class PopScene;

namespace PlatEvent {
struct AccelItemCfg;
struct Rsp_CollectAccelUpAward;
}  // namespace PlatEvent

// The XP boost pack. The player buys its first step. The later steps are free, and unlock at higher levels.
class SpeedGiftSystem : public AbstractSystem, public ISpeedGiftSystem {
 public:
  // Returns the pack that the player has bought, until it is finished. After that, returns a pack for sale.
  // `ahead`: 1 for the next pack, 2 for the one after.
  static msg::Sub<PlatEvent::AccelItemCfg> Pack(int ahead = 1);
  static bool IsBought();  // true if the player has ever bought a pack, even if all its steps are collected
  static bool IsRunning();
  static bool IsDue(int step);  // true if the player can collect this step's reward now; steps count from 1
  static bool IsCollected(int step);
  static int UnclaimedRewards();  // 1 if the player can collect any step now, else 0

  // Storage keys: the player has seen how the pack's second or third step unlocks.
  static constexpr std::string_view kSecondLock = "SpeedGiftScondLock", kThirdLock = "SpeedGiftThirdLock";

  void CheckSpeedGift() override;
  bool CheckIsShowGift() override;

  bool ShowOffer(PopScene at);

 private:
  void OnInit() override;
  void Collected(const PlatEvent::Rsp_CollectAccelUpAward& answer);
};

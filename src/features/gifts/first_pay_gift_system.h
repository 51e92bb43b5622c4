#pragma once

#include "api/game_app.h"
#include "api/gifts.h"

enum class PopScene;

namespace PlatEvent {
struct RewardInfo;
struct UserFirstPayInfo;
}  // namespace PlatEvent

// Three packs of which each pays out over three days.
class FirstPayGiftSystem : public AbstractSystem, public IFirstPayGiftSystem {
 public:
  static constexpr int kDays = 3;

  // The day of a pack, from 1, that can be collected now; 0: none.
  static int DueDay(int gear);
  static int UnclaimedRewards();
  bool GetFirstPayGiftShow(bool lobby) override;
  int GetFirstPayGiftState() override;

  bool ShowOffer(PopScene at);

 private:
  void OnInit() override;
  void TakePacks(const msg::Sub<PlatEvent::UserFirstPayInfo>& packs);
  void ShowPurchase(const msg::Sub<PlatEvent::RewardInfo>& reward);
};

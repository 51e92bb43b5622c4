#pragma once

#include "api/game_app.h"
#include "api/gifts.h"

enum class PopScene;

namespace PlatEvent {
struct UserFirstPayInfo;
}  // namespace PlatEvent

// Offers three packs. A bought pack pays a reward on each of three days.
class FirstPayGiftSystem : public AbstractSystem, public IFirstPayGiftSystem {
 public:
  static constexpr int kDays = 3;

  // Returns the day of the pack, from 1, whose reward the player can collect now; 0: none. `gear`: the pack, from 0.
  static int DueDay(int gear);
  static int UnclaimedRewards();
  bool GetFirstPayGiftShow(bool lobby) override;
  int GetFirstPayGiftState() override;

  bool ShowOffer(PopScene at);

 private:
  void OnInit() override;
  void TakePacks(const msg::Sub<PlatEvent::UserFirstPayInfo>& packs);
};

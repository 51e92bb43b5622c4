#pragma once

#include "api/shop.h"
#include "ui/popup/pop_scene_manager.h"

// Three packs of which each pays out over three days.
class FirstPayGiftSystem : public AbstractSystem, public IFirstPayGiftSystem, public IPopJudge {
 public:
  static constexpr int kDays = 3;

  // A pack's next day, from 1 on, that he can collect now; 0: none.
  static int DueDay(int gear);
  bool GetFirstPayGiftShow(bool lobby) override;
  int GetFirstPayGiftState() override;

  std::span<const std::string_view> BindUI() const override;
  bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) override;
  void RegisterToPopScene() override;

 private:
  void OnInit() override;
  void Take(const msg::Sub<PlatEvent::UserFirstPayInfo>& packs);
};

#pragma once

#include "api/game_app.h"
#include "api/gifts.h"

namespace PlatEvent {
struct Rsp_GetLimitedTimePack;
struct Rsp_GetRGPackInfo;
struct Rsp_GetUserMonthCardInfo;
}  // namespace PlatEvent

// The server's last replies about month cards, the regular gift and the limited gift.
class GiftModel : public AbstractModel, public IGiftModel {
 public:
  static GiftModel& Instance() { return dynamic_cast<GiftModel&>(*GameApp::Interface().GetModel<IGiftModel>()); }

  msg::Sub<PlatEvent::Rsp_GetUserMonthCardInfo> MonthCardInfo;
  msg::Sub<PlatEvent::Rsp_GetRGPackInfo> NormalGiftInfo;
  msg::Sub<PlatEvent::Rsp_GetLimitedTimePack> LimitGiftInfo;

  bool HasMonthCard() const override;
  std::int64_t GetEndTime() const override;
  bool IsShowLimitGift() const override { return isShowLimitGift_; }
  void IsShowLimitGift(bool show) override;

 private:
  void OnInit() override {}

  bool isShowLimitGift_ = false;
};

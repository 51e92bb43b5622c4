#pragma once

#include "api/gifts.h"

// The server's last replies about month cards, the regular gift and the limited gift.
class GiftModel : public AbstractModel, public IGiftModel {
 public:
  msg::Sub<PlatEvent::Rsp_GetUserMonthCardInfo>& MonthCardInfo() override { return monthCardInfo_; }
  msg::Sub<PlatEvent::Rsp_GetRGPackInfo>& NormalGiftInfo() override { return normalGiftInfo_; }
  msg::Sub<PlatEvent::Rsp_GetLimitedTimePack>& LimitGiftInfo() override { return limitGiftInfo_; }
  bool HasMonthCard() const override;
  std::int64_t GetEndTime() const override;
  bool IsShowLimitGift() const override { return isShowLimitGift_; }
  void IsShowLimitGift(bool show) override;

 private:
  void OnInit() override {}

  msg::Sub<PlatEvent::Rsp_GetUserMonthCardInfo> monthCardInfo_;
  msg::Sub<PlatEvent::Rsp_GetRGPackInfo> normalGiftInfo_;
  msg::Sub<PlatEvent::Rsp_GetLimitedTimePack> limitGiftInfo_;
  bool isShowLimitGift_ = false;
};

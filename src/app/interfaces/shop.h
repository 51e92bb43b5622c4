#pragma once
// Shop, gifts, the piggy bank and paid promotions.

#include "protocol/message.h"

struct IShopSystem {
  virtual void CheckGetMaxCoupon() = 0;  // takes the best coupon that the player has

 protected:
  ~IShopSystem() = default;
};

struct ICLevelSystem {
 protected:
  ~ICLevelSystem() = default;
};

struct IGiftSystem {
  virtual void LoadLocalValue() = 0;

 protected:
  ~IGiftSystem() = default;
};

struct ISpeedGiftSystem {
 protected:
  ~ISpeedGiftSystem() = default;
};

struct IFirstPayGiftSystem {
 protected:
  ~IFirstPayGiftSystem() = default;
};

struct IPiggyBankModel {
 protected:
  ~IPiggyBankModel() = default;
};

struct IShopModel {
  virtual bool NotifyGachaChange() const = 0;  // the capsule machine has changed and waits to be shown
  // By how many tenths the capsule machine multiplies the coins of the next award; below 1: not at all.
  virtual int& GachaPlayAwardAnim() = 0;
  virtual msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() = 0;         // the state of the first purchase
  virtual msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() = 0;  // none: no coupon came with the login

 protected:
  ~IShopModel() = default;
};

struct ICLevelModel {
 protected:
  ~ICLevelModel() = default;
};

struct IGiftModel {
 protected:
  ~IGiftModel() = default;
};

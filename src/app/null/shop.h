#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/shop.h"
#include "framework/architecture.h"

class NullShopSystem : public AbstractSystem, public IShopSystem {
  void OnInit() override {}
  void CheckGetMaxCoupon() override {}
};

class NullCLevelSystem : public AbstractSystem, public ICLevelSystem {
  void OnInit() override {}
};

class NullGiftSystem : public AbstractSystem, public IGiftSystem {
  void OnInit() override {}
  void LoadLocalValue() override {}
};

class NullSpeedGiftSystem : public AbstractSystem, public ISpeedGiftSystem {
  void OnInit() override {}
};

class NullFirstPayGiftSystem : public AbstractSystem, public IFirstPayGiftSystem {
  void OnInit() override {}
};

class NullPiggyBankModel : public AbstractModel, public IPiggyBankModel {
  void OnInit() override {}
};

class NullShopModel : public AbstractModel, public IShopModel {
  void OnInit() override {}
  bool NotifyGachaChange() const override { return false; }
  int& GachaPlayAwardAnim() override { return gachaPlayAwardAnim; }
  msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() override { return firstGiftDollar; }
  msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() override { return couponLoginReward; }
  msg::Sub<PlatEvent::Rsp_GetDollarPur> firstGiftDollar;
  msg::Sub<PlatEvent::Rsp_CouponLoginReward> couponLoginReward;
  int gachaPlayAwardAnim = 0;
};

class NullCLevelModel : public AbstractModel, public ICLevelModel {
  void OnInit() override {}
};

class NullGiftModel : public AbstractModel, public IGiftModel {
  void OnInit() override {}
};

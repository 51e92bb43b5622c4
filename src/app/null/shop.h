#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/shop.h"
#include "app/panels/layer_manager.h"
#include "framework/architecture.h"

class NullShopSystem : public AbstractSystem, public IShopSystem {
  void OnInit() override {}
  void CheckGetMaxCoupon() override {}
  void SavePiggyCoupon(int) override {}
  std::vector<msg::Sub<PlatEvent::ProductInfo>> GetShopArr(
      const std::function<bool(const PlatEvent::ProductInfo&)>&) override {
    return {};
  }
  void BuyShopItem(const msg::Sub<PlatEvent::ProductInfo>&, const std::string&, int, std::function<void()>,
                   bool) override {}
  bool IsPigFull() override { return false; }
  int GetAllVipCollectNum() override { return 0; }
  void CheckReset() override {}
  void CheckCouponReset() override {}
  bool GetIsBuy() const override { return false; }
  void SetIsBuy() override {}
};

class NullCLevelSystem : public AbstractSystem, public ICLevelSystem {
  void OnInit() override {}
  const std::string* CfgBytes(CLevel) override { return nullptr; }
  const std::string* InfoBytes(CLevel) override { return nullptr; }
  void SetCLevelInfo(CLevel, const msg::Sub<PlatEvent::ActiveData>&) override {}
  std::int64_t CLevelStartTime(CLevel) override { return 1; }
  std::int64_t CLevelEndTime(CLevel) override { return 1; }
  msg::Sub<PlatEvent::UserNewLevelRushInfo> GetNewLevelRushInfo() override { return {}; }
  double GetDoubleSellMult(int, double) override { return 0; }
  bool IsActiveOpen(CLevel) override { return false; }
  bool IsActiveInTime(CLevel, std::int64_t) override { return false; }
  double GetDoublePiggyMult() override { return 0; }
};

class NullGiftSystem : public AbstractSystem, public IGiftSystem {
  void OnInit() override {}
  void LoadLocalValue() override {}
  void SetShowNormalGift() override {}
  void CheckShowLimitGiftChange() override {}
  void SetMonthCard() override {}
  void CheckMonthCardRed() override {}
  bool CheckShowNormalGift() override { return false; }
  void CheckMonthCardChange() override {}
  std::string GetNormalGiftIconPath() override { return "15"; }
  void OpenUINormalGift(int, PopScene) override {}
  void OpenUILimitGift(int, PopScene) override {}
  bool OpenUIMonthCard(int, PopScene) override {
    return bool(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIMonthCard));
  }
  void OpenUIThemeAutoSpin() override { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThemeAutoSpin); }
};

class NullSpeedGiftSystem : public AbstractSystem, public ISpeedGiftSystem {
  void OnInit() override {}
  void CheckSpeedGift() override {}
  bool CheckIsShowGift() override { return false; }
};

class NullFirstPayGiftSystem : public AbstractSystem, public IFirstPayGiftSystem {
  void OnInit() override {}
  bool GetFirstPayGiftShow(bool) override { return false; }
  int GetFirstPayGiftState() override { return 1002; }
};

class NullPiggyBankModel : public AbstractModel, public IPiggyBankModel {
  void OnInit() override {}
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> ProductInfos() const override { return {}; }
};

class NullShopModel : public AbstractModel, public IShopModel {
  void OnInit() override {}
  int& GachaPlayAwardAnim() override { return gachaPlayAwardAnim; }
  bool& NotifyGachaChange() override { return notifyGachaChange_; }
  bool notifyGachaChange_ = false;
  msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() override { return firstGiftDollar; }
  msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() override { return couponLoginReward; }
  msg::Sub<PlatEvent::Rsp_GetDollarPur> firstGiftDollar;
  msg::Sub<PlatEvent::Rsp_CouponLoginReward> couponLoginReward;
  int gachaPlayAwardAnim = 0;
  int CurStoreCoinGear() const override { return curStoreCoinGear_; }
  void CurStoreCoinGear(int gear) override { curStoreCoinGear_ = gear; }
  int curStoreCoinGear_ = -1;
  bool& IsShowRedCoupon() override { return isShowRedCoupon_; }
  bool& NotifyPiggyCoupon() override { return notifyPiggyCoupon_; }
  bool& NewPiggyCoupon() override { return newPiggyCoupon_; }
  bool& NewPiggyCouponSave() override { return newPiggyCouponSave_; }
  float& NewPiggyCouponValue() override { return newPiggyCouponValue_; }
  bool isShowRedCoupon_ = false;
  bool notifyPiggyCoupon_ = false;
  bool newPiggyCoupon_ = false;
  bool newPiggyCouponSave_ = false;
  float newPiggyCouponValue_ = 0;
  bool IsShowCoupon() const override { return false; }
};

class NullCLevelModel : public AbstractModel, public ICLevelModel {
  void OnInit() override {}
};

class NullGiftModel : public AbstractModel, public IGiftModel {
  void OnInit() override {}
  msg::Sub<PlatEvent::Rsp_GetUserMonthCardInfo>& MonthCardInfo() override { return monthCardInfo_; }
  msg::Sub<PlatEvent::Rsp_GetRGPackInfo>& NormalGiftInfo() override { return normalGiftInfo_; }
  msg::Sub<PlatEvent::Rsp_GetLimitedTimePack>& LimitGiftInfo() override { return limitGiftInfo_; }
  msg::Sub<PlatEvent::Rsp_GetUserMonthCardInfo> monthCardInfo_;
  msg::Sub<PlatEvent::Rsp_GetRGPackInfo> normalGiftInfo_;
  msg::Sub<PlatEvent::Rsp_GetLimitedTimePack> limitGiftInfo_;
  bool HasMonthCard() const override { return false; }
  std::int64_t GetEndTime() const override { return 0; }
  bool IsShowLimitGift() const override { return isShowLimitGift_; }
  void IsShowLimitGift(bool show) override { isShowLimitGift_ = show; }
  bool isShowLimitGift_ = false;
};

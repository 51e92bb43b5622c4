#pragma once
// Shop, gifts, the piggy bank and paid promotions.

#include <functional>

#include "api/kinds.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

// Timed activities, by the numbers that the server gives them.
enum class CLevel {
  Star_Jounery,
  InfiShop,
  DoubelSell,
  JPBlast,
  Clevel_wheel,
  Lottery,
  Star_Stamp = 7,
  ThreeSell,
  NewLevelRush,
  MultSell,
  GroupRank = 14,
  Pyramid,
  Legend,
  SavePromotion,
  SaveCoupon,
  RepeatWin = 20,
  HalloweenPromotePig,
  HalloweenPromoteShop
};

struct IShopSystem {
  virtual void CheckGetMaxCoupon() = 0;             // takes the best coupon that the player has
  virtual void SavePiggyCoupon(int subPropID) = 0;  // notes down that it waits to be shown
  // In the order of the shop.
  virtual std::vector<msg::Sub<PlatEvent::ProductInfo>> GetShopArr(
      const std::function<bool(const PlatEvent::ProductInfo& product)>& wanted) = 0;
  virtual void BuyShopItem(const msg::Sub<PlatEvent::ProductInfo>& product, const std::string& name, int zfSceneID,
                           std::function<void()> closed = {}, bool diffInGame = false) = 0;
  virtual bool IsPigFull() = 0;
  virtual int GetAllVipCollectNum() = 0;  // rewards of VIP levels that wait
  virtual void CheckReset() = 0;          // drops a coupon that ran out
  virtual void CheckCouponReset() = 0;    // puts one for the piggy bank into effect
  virtual bool GetIsBuy() const = 0;      // something was bought since SetIsBuy took note of it
  virtual void SetIsBuy() = 0;

 protected:
  ~IShopSystem() = default;
};

struct ICLevelSystem {
  // What the server configured for an activity, and how the player stands in it; none when there is none.
  template <class T>
  msg::Sub<T> CLevelCfg(CLevel kind) {
    const std::string* bytes = CfgBytes(kind);
    return bytes ? msg::Parse<T>(*bytes) : nullptr;
  }
  template <class T>
  msg::Sub<T> CLevelInfo(CLevel kind) {
    const std::string* bytes = InfoBytes(kind);
    return bytes ? msg::Parse<T>(*bytes) : nullptr;
  }
  virtual void SetCLevelInfo(CLevel kind, const msg::Sub<PlatEvent::ActiveData>& data) = 0;
  virtual std::int64_t CLevelStartTime(CLevel kind) = 0;  // in seconds; 1 when there is no such activity
  virtual std::int64_t CLevelEndTime(CLevel kind) = 0;
  virtual msg::Sub<PlatEvent::UserNewLevelRushInfo> GetNewLevelRushInfo() = 0;  // none without a task
  virtual double GetDoubleSellMult(int type, double price) = 0;  // of the running promotion; 0: there is none
  virtual bool IsActiveOpen(CLevel kind) = 0;
  virtual bool IsActiveInTime(CLevel kind, std::int64_t specialTime) = 0;  // its last `specialTime` seconds don't count
  virtual double GetDoublePiggyMult() = 0;  // of a promotion of the piggy bank; 0: there is none

 protected:
  virtual const std::string* CfgBytes(CLevel kind) = 0;
  virtual const std::string* InfoBytes(CLevel kind) = 0;
  ~ICLevelSystem() = default;
};

struct IGiftSystem {
  virtual void LoadLocalValue() = 0;
  virtual void SetShowNormalGift() = 0;         // finds out whether the regular gift is offered
  virtual void CheckShowLimitGiftChange() = 0;  // the same for the limited one
  virtual void SetMonthCard() = 0;              // finds out whether the player has a month card
  virtual void CheckMonthCardRed() = 0;
  virtual bool CheckShowNormalGift() = 0;
  virtual void CheckMonthCardChange() = 0;
  virtual std::string GetNormalGiftIconPath() = 0;
  virtual void OpenUINormalGift(int zfSceneID, PopScene popScene) = 0;
  virtual void OpenUILimitGift(int zfSceneID, PopScene popScene) = 0;
  virtual bool OpenUIMonthCard(int zfSceneID, PopScene popScene) = 0;  // false: it did not open
  virtual void OpenUIThemeAutoSpin() = 0;                              // the player's rules for automatic play

 protected:
  ~IGiftSystem() = default;
};

struct ISpeedGiftSystem {
  virtual void CheckSpeedGift() = 0;
  virtual bool CheckIsShowGift() = 0;

 protected:
  ~ISpeedGiftSystem() = default;
};

struct IFirstPayGiftSystem {
  virtual bool GetFirstPayGiftShow(bool checkLevel) = 0;
  virtual int GetFirstPayGiftState() = 0;

 protected:
  ~IFirstPayGiftSystem() = default;
};

struct IPiggyBankModel {
  virtual std::vector<msg::Sub<PlatEvent::SaveProductInfo>> ProductInfos() const = 0;

 protected:
  ~IPiggyBankModel() = default;
};

struct IShopModel {
  // By how many tenths the capsule machine multiplies the coins of the next award; below 1: not at all.
  virtual int& GachaPlayAwardAnim() = 0;
  virtual bool& NotifyGachaChange() = 0;  // the capsule machine has changed and waits to be shown
  virtual msg::Sub<PlatEvent::Rsp_GetDollarPur>& FirstGiftDollar() = 0;         // the state of the first purchase
  virtual msg::Sub<PlatEvent::Rsp_CouponLoginReward>& CouponLoginReward() = 0;  // none: no coupon came with the login
  virtual int CurStoreCoinGear() const = 0;                                     // how many coin packs the shop shows
  virtual void CurStoreCoinGear(int gear) = 0;
  virtual bool& IsShowRedCoupon() = 0;    // a new coupon waits in the shop
  virtual bool& NotifyPiggyCoupon() = 0;  // a coupon for the piggy bank came with the login
  virtual bool& NewPiggyCoupon() = 0;
  virtual bool& NewPiggyCouponSave() = 0;
  virtual float& NewPiggyCouponValue() = 0;  // its percentage
  virtual bool IsShowCoupon() const = 0;

 protected:
  ~IShopModel() = default;
};

struct ICLevelModel {
 protected:
  ~ICLevelModel() = default;
};

struct IGiftModel {
  virtual msg::Sub<PlatEvent::Rsp_GetUserMonthCardInfo>& MonthCardInfo() = 0;
  virtual msg::Sub<PlatEvent::Rsp_GetRGPackInfo>& NormalGiftInfo() = 0;
  virtual msg::Sub<PlatEvent::Rsp_GetLimitedTimePack>& LimitGiftInfo() = 0;
  virtual bool HasMonthCard() const = 0;
  virtual std::int64_t GetEndTime() const = 0;  // of the month card, in milliseconds; 0 without one
  virtual bool IsShowLimitGift() const = 0;
  virtual void IsShowLimitGift(bool show) = 0;  // ShowLimitGiftChangeEvent

 protected:
  ~IGiftModel() = default;
};

// --- Events ---

struct RspNotifyPayResultEvent {
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct RspGetStoreInfoEvent {
  msg::Sub<PlatEvent::Rsp_GetStoreInfo> msg;
};
struct RspCollectStoreFreeCoinEvent {
  msg::Sub<PlatEvent::StoreFreeCoinInfo> info;
};
struct RspSaveInfoEvent {  // of the piggy bank
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> info;
};
struct NotiffyExchangePoint {
  msg::Sub<PlatEvent::Rsp_exchangePoint> info;
};
struct NotiffyUpdateShopExchangeInfo {
  msg::Sub<PlatEvent::Rsp_RefreshExchangeData> info;
};
struct NotiffyOpenTreasureBox {
  msg::Sub<PlatEvent::Rsp_OpenStoreChest> info;
};
struct NotiffyShopAwardClose {};
struct NotiffyCollectFirstPay {
  msg::Sub<PlatEvent::Rsp_CollectFirstPay> msg;
};
struct NotifyFirstPayInfo {
  msg::Sub<PlatEvent::Rsp_NotifyFirstPayInfo> msg;
};
struct NotifyFirstPayHighReissue {
  msg::Sub<PlatEvent::Rsp_NotifyFirstPayHighReissue> msg;
};
struct RspColMonthCardEvent {
  msg::Sub<PlatEvent::Rsp_ColMonthCard> msg;
};
struct RspGetUserMonthCardInfoEvent {};
struct RspCollectAccelUpAwardEvent {
  msg::Sub<PlatEvent::Rsp_CollectAccelUpAward> msg;
};
struct RspNotifyUserAccelInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserAccelInfo> msg;
};
struct RspChangeCouponTakeEffectEvent {};
struct RspChangeSaveCouponTakeEffectEvent {
  msg::Sub<PlatEvent::Rsp_ChangeSaveCouponTakeEffect> msg;
};
struct RspSaveCouponLoginRewardEvent {
  msg::Sub<PlatEvent::Rsp_SaveCouponLoginReward> msg;
};
struct RspGachaCancleEvent {};
struct RspGachaChangeEvent {
  msg::Sub<PlatEvent::Rsp_GachaChange> msg;
};
struct NotifyGashaSaveID {};
struct RspGetLimitedTimePackEvent {};
struct RspGetRGPackInfoEvent {};
struct PiggyBankRefreshEvent {};
struct NotifyPiggyMoveAnimEvent {};
struct TreasureGiftBuyEvent {};
struct CLevelActiveRefresh {
  msg::Sub<PlatEvent::Rsp_RefreshActive> msg;
};
struct CLevelUserInfo {
  msg::Sub<PlatEvent::Rsp_NotifyUserActiveInfo> msg;
};
struct CLevelAward {
  msg::Sub<PlatEvent::Rsp_CollectActiveAward> msg;
};
struct CLevelAward2OpenOther {
  std::function<void()> call;
  msg::Sub<PlatEvent::Rsp_CollectActiveAward> award;
};
struct CLevelAwardEnd {};
struct CLevelActiveEnterRefresh {};
struct CLevelInfiShopBEvent {
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct RspActiveSendEvent {
  msg::Sub<PlatEvent::Rsp_ActiveSend> msg;
};

// --- What its panels are opened with ---

struct UILobbyShopData : UIPanelData {
  int pickLabel = 0;  // the page; 1: the piggy bank
};
struct UISpeedGiftData : UIPanelData {
  int ZFSceneID = 0;  // where in the game it is offered
};
struct UIFirstPayGiftData : UIPanelData {
  int ZFSceneID = 0;
};
struct UIFirstGiftData : UIPanelData {
  int id = 0;
  PopScene popScene{};
};
struct UIFirstGift2Data : UIPanelData {
  int id = 0;
  int zfSceneID = 0;
  PopScene popScene{};
};

// --- What stands in while the feature is not there: answers that let the others run ---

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

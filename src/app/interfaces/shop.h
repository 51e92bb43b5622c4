#pragma once
// Shop, gifts, the piggy bank and paid promotions.

#include <functional>

#include "app/events/kinds.h"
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

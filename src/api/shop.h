#pragma once
// Shop, gifts, the piggy bank and paid promotions.

#include <functional>

#include "api/plat.h"
#include "framework/architecture.h"
#include "framework/ui_panel.h"
#include "protocol/message.h"

enum class PopScene;

namespace PlatEvent {
struct ActiveData;
struct GachaCfg;
struct Pro_GoodsInfo;
struct RewardInfo;
struct Rsp_ActiveSend;
struct Rsp_ChangeSaveCouponTakeEffect;
struct Rsp_ColMonthCard;
struct Rsp_CollectAccelUpAward;
struct Rsp_CollectActiveAward;
struct Rsp_CollectFirstPay;
struct Rsp_CouponLoginReward;
struct Rsp_GachaChange;
struct Rsp_GetDollarPur;
struct Rsp_GetLimitedTimePack;
struct Rsp_GetRGPackInfo;
struct Rsp_GetStoreInfo;
struct Rsp_GetUserMonthCardInfo;
struct Rsp_NotifyFirstPayHighReissue;
struct Rsp_NotifyFirstPayInfo;
struct Rsp_NotifyPayResult;
struct Rsp_NotifyUserAccelInfo;
struct Rsp_NotifyUserActiveInfo;
struct Rsp_OpenStoreChest;
struct Rsp_RefreshActive;
struct Rsp_RefreshExchangeData;
struct Rsp_SaveCouponLoginReward;
struct Rsp_exchangePoint;
struct SaveProductInfo;
struct StoreFreeCoinInfo;
struct UserNewLevelRushInfo;
}  // namespace PlatEvent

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
  using Product = msg::Sub<PlatEvent::ProductInfo>;
  using Products = std::vector<Product>;
  using Wanted = std::function<bool(const PlatEvent::ProductInfo& product)>;

  // --- Products, in the order of the configuration ---
  virtual Products GetShopArr(const Wanted& wanted) = 0;
  virtual Product GetShopInfo(int itemID) = 0;  // none for an unknown one
  // Those that the store shows, as it shows them: so many packs of coins and of diamonds, the dearest first.
  virtual Products InitShopArr(const Products& products, int coinGear, int diamondGear) = 0;
  virtual double GetMaxCoinPriceIdx() = 0;  // the price of the dearest coin pack; 0: there is none
  virtual ItemSceneID JudgeItemSceneID(int itemID) = 0;
  virtual msg::Sub<PlatEvent::GachaCfg> GetNiuDanJiCfg(double price) = 0;  // also for the id of a capsule

  // --- Purchases ---
  // With `diffInGame` the scene becomes that of the machine or of the lobby. `closed` runs when the piggy bank or a new
  // machine's pass was bought.
  virtual void BuyShopItem(const Product& product, const std::string& name, int zfSceneID,
                           std::function<void()> closed = {}, bool diffInGame = false) = 0;
  virtual int GetDiffZFSceneId(int zfSceneID) = 0;
  // A feature shows its own purchases, in place of an award and a key for the treasure hunt.
  using Show = std::function<void(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result)>;
  virtual void ShowPurchasesOf(ItemSceneID scene, Show show) = 0;
  virtual bool GetIsBuy() const = 0;  // something was bought since SetIsBuy took note of it
  virtual void SetIsBuy() = 0;

  // --- Coupons ---
  virtual void CheckGetMaxCoupon() = 0;             // takes the best coupon that the player has
  virtual void CheckReset() = 0;                    // drops a coupon that ran out
  virtual void SavePiggyCoupon(int subPropID) = 0;  // notes down that it waits to be shown
  virtual void AutoChooseCoupon() = 0;              // the best one for the piggy bank
  virtual void CheckCouponReset() = 0;              // puts one for the piggy bank into effect

  virtual bool IsPigFull() = 0;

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
  // By how much the running sale multiplies a purchase of coins (type 0) or diamonds (1); 0: there is none. Price 0
  // stands for the dearest coin pack.
  virtual double GetDoubleSellMult(int type, double price) = 0;
  virtual double GetDoubleSellMultOf(CLevel sale, int type, double price) = 0;  // whether it runs or not
  virtual bool IsActiveOpen(CLevel kind) = 0;
  virtual bool IsActiveInTime(CLevel kind, std::int64_t specialTime) = 0;  // its last `specialTime` seconds don't count
  virtual double GetDoublePiggyMult() = 0;  // of a promotion of the piggy bank; 0: there is none
  virtual double GetDoublePiggyMultOf(CLevel sale) = 0;
  virtual bool IsCLevelStarCollect(CLevel kind) = 0;  // all levels that he has reached there are collected
  virtual int GetNextLevelRush(msg::Sub<PlatEvent::UserNewLevelRushInfo> data) = 0;  // levels to the next task; 0: none
  virtual void RefreshCLevel() = 0;  // closes the activities' panels and asks for all of them anew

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
  std::vector<msg::Sub<PlatEvent::SaveProductInfo>> ProductInfos;  // its pigs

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
  virtual float& NewPiggyCouponValue() = 0;                          // its percentage
  virtual bool IsShowCoupon() const = 0;                             // one is in effect for the store
  virtual void IsShowCoupon(bool show) = 0;                          // ShowCouponChangeEvent
  virtual bool& IsShowAnimCoupon() = 0;                              // the packs show how it changes them
  virtual bool& NotifyPiggyPayUpdate() = 0;                          // the piggy bank's coupon is chosen anew
  virtual int& GachaID() = 0;                                        // the capsule that is being bought; -1: none
  virtual bool& GachaPlayGetAward() = 0;                             // the capsule machine has shown the award already
  virtual msg::Sub<PlatEvent::RewardInfo>& GachaLstAwardInfo() = 0;  // of the purchase that opened it

 protected:
  ~IShopModel() = default;
};

struct ICLevelModel {
  virtual msg::Sub<PlatEvent::Rsp_NotifyPayResult>& SaveResult() = 0;  // a paid offer whose goods are still to come
  virtual int& RepeatItemID() = 0;                                     // what the repeated win sold last
  virtual bool& RepeatWinDelayShow() = 0;                              // that panel waits for a guide's end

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

enum class EnumShopLabel { Store, Piggy, ISStore, Exchange };
struct UILobbyShopData : UIPanelData {
  int pickLabel = 0;          // an EnumShopLabel
  bool isbankruptcy = false;  // he has run out of coins
  bool isGuide = false;
  int popScene = 0;
  bool isIgnorePop = false;        // no pop-ups follow it
  bool isWaitNextFamePop = false;  // the next one of its series follows a frame later
  bool isShowDiamond = false;
};
struct GoodsInfoPopData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;  // whose extra goods it lists, and what its button buys
  std::string name;
  int zfSceneId = 0;
  AssetRef<Sprite> icon;
  bool needShowBuyBtn = true;
  std::int64_t totalCoin = -1;  // in place of the product's coins; -1: these
  bool ShowGoods = false;       // the amount also beside a picture
  float IconScale = 1;
};
struct GoodsInfoPopNormalData : UIPanelData {
  msg::Sub<PlatEvent::ProductInfo> goodsInfo;
  std::string name;
  int zfSceneId = 0;
  std::vector<msg::Sub<PlatEvent::Pro_GoodsInfo>> pro_Goods;  // that it lists
  bool needShowBuyBtn = true;
  std::string DisCountPrice;  // in place of the price
};
struct UISpeedGiftData : UIPanelData {
  int ZFSceneID = 0;  // where in the game it is offered
  int popScene = 0;
};
struct UIFirstPayGiftData : UIPanelData {
  int ZFSceneID = 0;
  int popScene = 0;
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

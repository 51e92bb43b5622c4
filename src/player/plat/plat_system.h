#pragma once

#include "api/plat_system.h"
#include "framework/architecture.h"

enum class CPassInfo;
enum class ItemSceneID;

class PlatSystem : public AbstractSystem, public IPlatSystem {
 public:
  int TimeZone() const override;
  std::tm TranLocalTime(std::int64_t millis) const override;
  std::tm TranServerTime(std::int64_t millis) const override;
  bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const override;
  std::int64_t GetTomorrowTime() override;
  std::string TransDateTime(const std::string& text, std::string_view format) const override;

  msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int id) override;
  bool GetCollectSysIsLock(int id) override;
  bool GetCollectSysisoping(int id) override;
  void HandleUserHuntInfoNext() override;

  msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg(CPassInfo pass) override;
  msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo(CPassInfo pass) override;
  int GetAwardCount(CPassInfo pass) override;
  int GetAwardCollectNum(CPassInfo pass) override;
  void BuyGrowthFundPass() override;
  bool IsGrowthFundPassCollect() override;

  bool GetIsShowFirstGift2() override;
  bool IsUnPay() override;
  double GetBaseStoreAdd() override;
  double GetTotalStoreAdd(ItemSceneID scene, int type, double price, bool ignoreCoupon) override;
  std::int64_t GetTotalCoins(ItemSceneID scene, std::int64_t coins, double price, bool ignoreCoupon) override;

  bool CheckShowSpecialActive(int activeType) override;
  int GetHallSpecialActive() override;

 private:
  void OnInit() override {}
  int OwnTheme();
};

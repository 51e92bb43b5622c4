#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/plat.h"
#include "framework/architecture.h"

class NullPlatSystem : public AbstractSystem, public IPlatSystem {
  void OnInit() override {}
  int TimeZone() const override { return 28'800'000; }
  std::tm TranLocalTime(std::int64_t) const override { return {}; }
  std::tm TranServerTime(std::int64_t) const override { return {}; }
  bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const override {
    const std::int64_t day = isSecond ? 86'400 : 86'400'000;
    return time1 / day != time2 / day;
  }
  std::int64_t GetTomorrowTime() override { return 0; }
  std::string TransDateTime(const std::string&, std::string_view) const override { return {}; }
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward>& NewNotifyRushReward() override { return rushReward; }
  void ShowSprintLevelInit() override {}
  void ShowSprintLevelReward(const msg::Sub<PlatEvent::Rsp_NotifyRushReward>&) override {}
  void ShowSprintLevelMain() override {}
  bool ShowNewSprintLevelMain(int, bool) override { return false; }
  bool GetIsSprintLevelFirst(int) override { return false; }
  msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int) override { return {}; }
  bool GetCollectSysIsLock(int) override { return true; }
  bool GetCollectSysisoping(int) override { return false; }
  void HandleUserHuntInfoNext() override {}
  msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg(CPassInfo) override { return {}; }
  msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo(CPassInfo) override { return {}; }
  int GetAwardCount(CPassInfo) override { return 0; }
  int GetAwardCollectNum(CPassInfo) override { return 0; }
  void BuyGrowthFundPass() override {}
  bool IsGrowthFundPassCollect() override { return false; }
  bool GetIsShowFirstGift2() override { return false; }
  bool IsUnPay() override { return true; }
  double GetBaseStoreAdd() override { return 1; }
  double GetTotalStoreAdd(ItemSceneID, int, double, bool) override { return 1; }
  bool CheckShowSpecialActive(int) override { return false; }
  int GetHallSpecialActive() override { return 0; }
  msg::Sub<PlatEvent::Rsp_NewNotifyRushReward> rushReward;
};

class NullPlatNet : public AbstractNetEx, public IPlatNet {
  void OnInit() override {}
  void ClearUnSendMsg() override {}
  void Send(int, const msg::Message&) override {}
};

#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/plat.h"
#include "framework/architecture.h"

class NullPlatSystem : public AbstractSystem, public IPlatSystem {
  void OnInit() override {}
  int GetHallSpecialActive() override { return 0; }
  msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int) override { return {}; }
  bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const override {
    const std::int64_t day = isSecond ? 86'400 : 86'400'000;
    return time1 / day != time2 / day;
  }
};

class NullPlatModel : public AbstractModel, public IPlatModel {
  void OnInit() override {}
  int GetPlayID(int) const override { return 0; }
  int PerformLevel() const override { return 1; }
  msg::Sub<PlatEvent::UserVipInfo> VipInfo() const override { return {}; }
  msg::Sub<PlatEvent::UserStatsInfo> UserStatsInfo() const override { return {}; }
  int HeadFrame() const override { return 0; }
  void HeadFrame(int) override {}
  msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int) const override { return {}; }
  void AddPropExpireInfos(const std::vector<msg::Sub<PlatEvent::ExpireProp>>&) override {}
  msg::Sub<PlatEvent::UserCommonInfo> UserInfo() const override { return {}; }
  msg::Sub<PlatEvent::PlatCommonCfg> PlatCfg() const override { return {}; }
  bool GetClientStatus(Define::C_Common::ClientStatusType) const override { return false; }
  bool IsNewVip() const override { return false; }
  int PerformPopLevel() const override { return 1; }
};

class NullPlatNet : public AbstractNetEx, public IPlatNet {
  void OnInit() override {}
  void ReqChoosePropUses(Define::C_Common::PropUsesType, const std::string&) override {}
  void ReqGetBroadcastList(const std::vector<int>&, int) override {}
  void ReqFristGift() override {}
  void ReqOperClientStatus(Define::C_Common::ClientStatusType) override {}
  void ReqSetOpenStore() override {}
};

#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/active.h"
#include "framework/architecture.h"

class NullActiveSystem : public AbstractSystem, public IActiveSystem {
  void OnInit() override {}
  std::vector<msg::Sub<PlatEvent::TodayAdvertisement>>& Data() override { return data_; }
  std::vector<msg::Sub<PlatEvent::TodayAdvertisement>> data_;
  void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool) override { cfg.noticeLst.clear(); }
  void CheckRefreshActive() override {}
  void RefreshActive() override {}
};

class NullLoungeSystem : public AbstractSystem, public ILoungeSystem {
  void OnInit() override {}
  void InitLoungePass(bool) override {}
  void CheckReset() override {}
};

class NullFBInviteSystem : public AbstractSystem, public IFBInviteSystem {
  void OnInit() override {}
  bool GetFBInvite() override { return false; }
  std::string InviteUrl() override { return {}; }
  void SetFBInvite(int, const std::string&) override {}
  void SetWindowShowCount(int) override {}
  bool GetIsShowVVipInvite(bool) override { return false; }
};

class NullLoungeModel : public AbstractModel, public ILoungeModel {
  void OnInit() override {}
  msg::Sub<PlatEvent::Rsp_CheckClientHall>& NewLoungePassInfo() override { return newLoungePassInfo_; }
  msg::Sub<PlatEvent::Rsp_CheckClientHall> newLoungePassInfo_;
  bool IsShowLounge() const override { return false; }
};

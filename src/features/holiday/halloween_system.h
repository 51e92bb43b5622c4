#pragma once
// The holiday: whether it runs, its unclaimed rewards, and its pass.

#include "api/game_app.h"
#include "api/seasonal.h"
#include "rules/endless_pass.h"

enum class PopScene;

namespace PlatEvent {
struct Rsp_NotifyPayResult;
}

class HalloweenModel : public AbstractModel {
 public:
  bool IsShowHalloween() const { return isShown_; }
  void IsShowHalloween(bool show);  // sends ShowHalloweenChangeEvent if this changes

 private:
  void OnInit() override {}
  bool isShown_ = false;
};

class HalloweenSystem : public AbstractSystem, public IHalloweenSystem {
 public:
  bool CheckIsShow() override;
  void SetShowHalloween(bool init) override;
  msg::Sub<PlatEvent::HolidayModuleCfg> GetHolidayModuleCfg(EnumHalloweenModule module) override;
  msg::Sub<PlatEvent::PassInfo> GetPassInfoCfg() override { return cfg_; }
  msg::Sub<PlatEvent::UserPassInfo> GetUserPassInfo() override;
  int GetLastCfgExp() override;
  std::vector<int> GetLastCfgMul() override;

  static HalloweenSystem& Instance();
  int UnclaimedIn(EnumHalloweenModule module);  // number of unclaimed rewards in one part of the holiday
  int Unclaimed();                              // number of unclaimed rewards in all parts

  bool ShowMain(PopScene at);

 private:
  void OnInit() override;
  void BindPass();
  void ShowPurchase(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result);
  EndlessPass Endless() const;

  // The pass's levels and rewards, including the endless level that BindPass adds; null before the first holiday.
  msg::Sub<PlatEvent::PassInfo> cfg_;
  msg::Sub<PlatEvent::UserPassInfo> userPass_;
};

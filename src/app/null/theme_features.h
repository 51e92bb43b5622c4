#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/theme_features.h"
#include "framework/architecture.h"

class NullTreasureSystem : public AbstractSystem, public ITreasureSystem {
  void OnInit() override {}
};

class NullWorldHuntSystem : public AbstractSystem, public IWorldHuntSystem {
  int BetIncrease(Define::C_Common::EnumCollectSys) override { return 0; }
  void OnInit() override {}
  void OpenHuntTheme(int) override {}
  void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>&) override {}
  void CheckeReset() override {}
  bool ShowEnterThemeTip() override { return false; }
  bool ShowMainWhenFull() override { return false; }
};

class NullThreeDExtraBetSystem : public AbstractSystem, public IThreeDExtraBetSystem {
  void CheckSpinFinish(std::function<void()> callback) override { callback(); }
  bool ShowEnterThemeTip() override { return false; }
  void OnInit() override {}
  void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>&) override {}
};

class NullThemeToolSystem : public AbstractSystem, public IThemeToolSystem {
  void OnInit() override {}
};

class NullWishGemSystem : public AbstractSystem, public IWishGemSystem {
  void ShowThemeEntry() override {}
  void OnInit() override {}
  bool CheckShow() override { return false; }
  void DKWishGemMain() override {}
  bool ShowWonBox(bool) override { return false; }
};

class NullTreasureModel : public AbstractModel, public ITreasureModel {
  void OnInit() override {}
  msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo>& TreasureInfo() override { return treasureInfo_; }
  void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>&) override {}
  bool& IsGetTipKey() override { return isGetTipKey_; }
  msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo> treasureInfo_;
  bool isGetTipKey_ = false;
  bool isoping() const override { return false; }
  bool CheckIsExistOpenBox() override { return false; }
};

class NullWorldHuntModel : public AbstractModel, public IWorldHuntModel {
  bool InWorldHunt() const override { return false; }
  void OnInit() override {}
  bool HasAward() const override { return false; }
  void InWorldHunt(bool) override {}
  msg::Sub<PlatEvent::TreaSureHuntInfo>& TreaHuntInfo() override { return treaHuntInfo_; }
  msg::Sub<PlatEvent::TreaSureHuntInfo> treaHuntInfo_;
};

class NullThreeDExtraBetModel : public AbstractModel, public IThreeDExtraBetModel {
  void OnInit() override {}
  msg::Sub<PlatEvent::HuntInfo>& RisingHuntInfo() override { return risingHuntInfo_; }
  msg::Sub<PlatEvent::RisingFortuneInfo>& TExtraBetRisingInfo() override { return tExtraBetRisingInfo_; }
  msg::Sub<PlatEvent::HuntInfo> risingHuntInfo_;
  msg::Sub<PlatEvent::RisingFortuneInfo> tExtraBetRisingInfo_;
};

class NullWishGemModel : public AbstractModel, public IWishGemModel {
  void OnInit() override {}
  int& GetAwardBoxLv() override { return getAwardBoxLv; }
  int getAwardBoxLv = 0;
};

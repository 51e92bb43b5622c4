#pragma once

#include "api/game_app.h"
#include "api/hunts.h"

enum class PopScene;

class ThreeDExtraBetModel : public AbstractModel, public IThreeDExtraBetModel {
 public:
  msg::Sub<PlatEvent::HuntInfo>& RisingHuntInfo() override { return risingHuntInfo_; }
  msg::Sub<PlatEvent::RisingFortuneInfo>& TExtraBetRisingInfo() override { return fortune_; }

 private:
  void OnInit() override {}
  msg::Sub<PlatEvent::HuntInfo> risingHuntInfo_;
  msg::Sub<PlatEvent::RisingFortuneInfo> fortune_;
};

// Points that spins bring are enough for a spin of its small slot now and then.
class ThreeDExtraBetSystem : public AbstractSystem, public IThreeDExtraBetSystem {
 public:
  bool GetShow() const override;
  void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) override;
  Task<> CheckSpinFinish() override;
  bool ShowEnterThemeTip() override;
  void SeenByPlayer() override;
  int Waiting();  // on until he has opened it, once a season

  bool ShowInvitation(PopScene);  // once a day

 private:
  void OnInit() override;
  bool IsInvitedToday();
  std::string Season() const;
};

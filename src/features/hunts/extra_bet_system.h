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

// The extra bet: spins bring points, and points pay for spins of a small slot.
class ThreeDExtraBetSystem : public AbstractSystem, public IThreeDExtraBetSystem {
 public:
  bool GetShow() const override;
  void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) override;
  Task<> CheckSpinFinish() override;
  bool ShowEnterThemeTip() override;
  std::int64_t Season() const;  // end of the season, in milliseconds; 0: none for this player

  bool ShowInvitation(PopScene);  // invites the player to the extra bet, once a day

 private:
  void OnInit() override;
  bool IsInvitedToday();
};

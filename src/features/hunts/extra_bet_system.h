#pragma once

#include "api/game_app.h"
#include "api/hunts.h"

enum class PopScene;

class ThreeDExtraBetModel : public AbstractModel, public IThreeDExtraBetModel {
 public:
  static ThreeDExtraBetModel& Instance();
  msg::Sub<const PlatEvent::HuntInfo> RisingHuntInfo() const override { return risingHuntInfo_; }
  msg::Sub<const PlatEvent::RisingFortuneInfo> TExtraBetRisingInfo() const override { return fortune_; }
  void TakeRisingInfo(const msg::Sub<PlatEvent::HuntInfo>& hunt,
                      const msg::Sub<PlatEvent::RisingFortuneInfo>& fortune) override {
    risingHuntInfo_ = hunt;
    fortune_ = fortune;
  }
  void TakeFortune(const msg::Sub<PlatEvent::RisingFortuneInfo>& fortune) { fortune_ = fortune; }
  void TakePoints(std::int32_t points);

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

  // The machine to which the invitation has sent the player, and which hasn't offered the extra bet yet. 0: none
  int invitedTo_ = 0;
};

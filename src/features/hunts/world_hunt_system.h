#pragma once

#include "api/hunts.h"
#include "base/reflection/members.h"
#include "protocol/PlatData/hunts.msg.h"

class WorldHuntModel : public AbstractModel, public IWorldHuntModel {
 public:
  bool InWorldHunt() const override { return inWorldHunt_; }
  void InWorldHunt(bool isIn) override { inWorldHunt_ = isIn; }
  bool HasAward() const override {
    return treaHuntInfo_ && treaHuntInfo_->awardIndex.has() && treaHuntInfo_->awardIndex >= 0;
  }
  msg::Sub<PlatEvent::TreaSureHuntInfo>& TreaHuntInfo() override { return treaHuntInfo_; }

 private:
  void OnInit() override {}
  bool inWorldHunt_ = false;
  msg::Sub<PlatEvent::TreaSureHuntInfo> treaHuntInfo_;
};

// How many openings the points have grown by since then, as the device keeps it.
struct WorldHuntLocalData {
  int point = 0, times = 0;
  template <class T>
  using Members = MemberTable<&T::point, &T::times>;
};

// Points that spins bring are exchanged for cards, and full books of them open the hunt's own machine.
class WorldHuntSystem : public AbstractSystem, public IWorldHuntSystem {
 public:
  static constexpr int kMachine = 1070;

  int BetIncrease(Define::C_Common::EnumCollectSys feature) override;
  void OpenHuntTheme(int playID) override;
  void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) override;
  void CheckeReset() override;
  bool ShowEnterThemeTip() override;
  bool ShowMainWhenFull() override;

  static int Openings();  // that his points are enough for
  void TurnsCards() { CountAnew(); }

 private:
  void OnInit() override;
  void SaveToLocal();
  void CountAnew();  // the openings
  std::optional<WorldHuntLocalData> grown_;
};

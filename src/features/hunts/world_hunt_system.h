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
  void MarkAwardCollected() override {
    if (treaHuntInfo_) treaHuntInfo_->awardIndex = -1;
  }
  msg::Sub<const PlatEvent::TreaSureHuntInfo> TreaHuntInfo() const override { return treaHuntInfo_; }
  void TreaHuntInfo(const msg::Sub<PlatEvent::TreaSureHuntInfo>& info) override { treaHuntInfo_ = info; }
  void TakePoints(const PlatEvent::Rsp_HuntPtAddNew& notice) {
    treaHuntInfo_->treaPoint = *notice.totalPt;
    treaHuntInfo_->avgBet = *notice.avgBet;
  }

 private:
  void OnInit() override {}
  bool inWorldHunt_ = false;
  msg::Sub<PlatEvent::TreaSureHuntInfo> treaHuntInfo_;
};

// `times`: how often the player has collected enough points for new cards
// `point`: the player's points when `times` was last updated
struct WorldHuntLocalData {
  int point = 0, times = 0;
  template <class T>
  using Members = MemberTable<&T::point, &T::times>;
};

// The world hunt: spins bring points, which buy cards. A complete set of cards opens a machine with free games.
class WorldHuntSystem : public AbstractSystem, public IWorldHuntSystem {
 public:
  static constexpr int kMachine = 1070;

  int BetIncrease(Define::C_Common::EnumCollectSys feature) override;
  void OpenHuntTheme(int playID) override;
  void AddHuntPoint(const msg::Sub<PlatEvent::Rsp_HuntPtAddNew>& msg) override;
  void CheckeReset() override;
  bool ShowEnterThemeTip() override;
  bool ShowMainWhenFull() override;

  static std::string Points();  // the player's points, as all pages show them
  static int Openings();        // how often the player can open cards with the current points
  void ResetOpenings();         // starts a new count of how often the player could open cards

 private:
  void OnInit() override;
  void SaveToLocal();
  Task<> OfferGames();  // opens the hunt's page, which offers won free games
  std::optional<WorldHuntLocalData> openings_;
};

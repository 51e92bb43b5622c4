#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/rank.h"
#include "framework/architecture.h"

class NullRankSystem : public AbstractSystem, public IRankSystem {
  double SectionStoreAdd() override { return 0; }
  double SectionBonusAdd() override { return 0; }
  void OnInit() override {}
  void UpdateLastRank(int) override {}
};

class NullRankModel : public AbstractModel, public IRankModel {
  void OnInit() override {}
  void ClearRankEnd() override {}
  msg::Sub<PlatEvent::RankMachineEnd>& EndInfo() override { return endInfo_; }
  void SetRankLst(const msg::Sub<PlatEvent::Rsp_GetRankList>&) override {}
  void UpdateRankScore(int, std::int64_t, const msg::Sub<PlatEvent::RankMachineOutPoint>&) override {}
  msg::Sub<PlatEvent::RankMachineEnd> endInfo_;
  std::int64_t GetRankEndTime(int) override { return 0; }
  int LastRank() const override { return -1; }
  int GetUserRank(int, std::int64_t) override { return -1; }
};

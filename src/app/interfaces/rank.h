#pragma once
// Ranks and leagues.

#include "protocol/message.h"

struct IRankSystem {
  virtual double SectionStoreAdd() = 0;           // what the player's division adds to purchases
  virtual double SectionBonusAdd() = 0;           // and to the lobby's bonuses
  virtual void UpdateLastRank(int rankType) = 0;  // notes down the player's place

 protected:
  ~IRankSystem() = default;
};

struct IRankModel {
  virtual void ClearRankEnd() = 0;                             // the settled season has been shown
  virtual msg::Sub<PlatEvent::RankMachineEnd>& EndInfo() = 0;  // the season that was settled last
  virtual void SetRankLst(const msg::Sub<PlatEvent::Rsp_GetRankList>& msg) = 0;
  virtual void UpdateRankScore(int rankType, std::int64_t userID,
                               const msg::Sub<PlatEvent::RankMachineOutPoint>& msg) = 0;
  virtual std::int64_t GetRankEndTime(int rankType) = 0;  // in milliseconds
  virtual int LastRank() const = 0;                       // -1: unknown, here and below
  virtual int GetUserRank(int rankType, std::int64_t userID) = 0;

 protected:
  ~IRankModel() = default;
};

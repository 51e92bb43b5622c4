#pragma once
// Rankings of players, and the league with its divisions.

#include "framework/architecture.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RankCommonAddPoint;
struct RankMachineEnd;
struct RankMachineOutPoint;
struct Rsp_GetRankList;
struct Rsp_UserRankDataInfoChange;
struct UserRankPointsInfo;
}  // namespace PlatEvent

struct IRankSystem {
  virtual double SectionStoreAdd() = 0;  // bonus on purchases for the player's division in the league; 0.2 means 20 %
  // bonus on the lobby's rewards for the player's division in the league; 0.2 means 20 %
  virtual double SectionBonusAdd() = 0;
  virtual void UpdateLastRank(int rankType) = 0;  // saves the player's current rank for a later comparison

 protected:
  ~IRankSystem() = default;
};

struct IRankModel {
  // True if the league was just unlocked. The league's ranking then opens in the machine's top bar once the data has
  // arrived.
  bool RankLockOpen = false;
  virtual void ClearRankEnd() = 0;  // deletes the last season's result, once the player has seen it
  virtual const msg::Sub<PlatEvent::RankMachineEnd>& EndInfo() const = 0;  // result of the last season
  virtual void SetRankLst(const msg::Sub<PlatEvent::Rsp_GetRankList>& msg) = 0;
  virtual void UpdateRankScore(int rankType, std::int64_t userID,
                               const msg::Sub<PlatEvent::RankMachineOutPoint>& msg) = 0;
  virtual std::int64_t GetRankEndTime(int rankType) = 0;  // when the ranking ends, in Unix milliseconds
  virtual int LastRank() const = 0;  // the player's rank that UpdateLastRank has saved; -1: unknown
  virtual int GetUserRank(int rankType, std::int64_t userID) = 0;
  // Returns the ranking as the server has sent it last. Empty if it was never requested.
  virtual std::vector<msg::Sub<PlatEvent::UserRankPointsInfo>> GetRankLst(int rankType) const = 0;

 protected:
  ~IRankModel() = default;
};

// --- Events ---

struct RspGetRankListEvent {
  int type = 0;
  msg::Sub<PlatEvent::Rsp_GetRankList> msg;
};
struct UserRankDataInfoChangeEvent {
  msg::Sub<PlatEvent::Rsp_UserRankDataInfoChange> msg;
};
struct RankMachineEndEvent {
  msg::Sub<PlatEvent::RankMachineEnd> msg;
};
struct RankMachineOutPointEvent {};
struct RankCommonAddPointEvent {
  msg::Sub<PlatEvent::RankCommonAddPoint> msg;
};
struct RankJSEndFlush {};
struct LabelHelperPickLabelEvent {
  int index = 0;
};

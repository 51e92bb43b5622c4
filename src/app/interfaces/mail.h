#pragma once
// The inbox.

#include <cstdint>
#include <vector>

struct IMailSystem {
  virtual void CheckCommunityEmail() = 0;
  virtual void CheckAllMailRemove() = 0;  // of those that ran out

 protected:
  ~IMailSystem() = default;
};

struct IMailModel {
  int MailUnReadNum = 0;
  int SocialFinishNum = 0, SocialProgressNum = 0;  // wins of table-wide games
  std::vector<std::int64_t> TriggerTimeList;       // of those under way that the player has seen
  int SocialUnReadNum() const { return SocialFinishNum > 0 ? SocialFinishNum : SocialProgressNum; }

 protected:
  ~IMailModel() = default;
};

struct IMailNet {
  virtual void ReqGetMailIDMsg() = 0;
  virtual void ReqMailsListMsg(const std::vector<int>& ids) = 0;

 protected:
  ~IMailNet() = default;
};

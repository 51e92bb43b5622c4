#pragma once
// The inbox: mails, their rewards, and events about them.

#include <cstdint>
#include <vector>

#include "base/slot_map.h"
#include "framework/architecture.h"
#include "framework/command.h"
#include "protocol/message.h"

namespace basehall {
struct Mail;
struct Rsp_GetMailGiving;
struct Rsp_MailRead;
struct Rsp_MailsListMsg;
}  // namespace basehall

namespace PlatEvent {
struct Rsp_CollectSocialWin;
struct Rsp_CollectVipDaily;
struct Rsp_CollectVipLvUp;
struct Rsp_GetMailGoodsCfg;
struct Rsp_GivingMailRewardInfo;
struct Rsp_LiftTimeAward;
struct Rsp_LimitLinkAward;
struct Rsp_LinkInvitAward;
struct Rsp_ReceiveSignAward;
struct UserNoviceRoadCfg;
}  // namespace PlatEvent

struct IMailSystem {
  virtual void CheckAllMailRemove() = 0;  // removes expired mails
  virtual void CollectAll() = 0;          // collects the rewards of all mails
  virtual void DeleteAllRead() = 0;       // deletes all read mails, except for those with an unclaimed reward
  // Returns all mails. The player's bingo cards are among them, although the server doesn't send these as mails.
  virtual SlotMap<int, msg::Sub<basehall::Mail>>& GetAllMails() = 0;

 protected:
  ~IMailSystem() = default;
};

struct IMailModel {
  SlotMap<int, msg::Sub<basehall::Mail>> Mails;  // all mails, in the server's order; the keys are their IDs
  int MailUnReadNum() const;
  int MailUnCollectNum() const;
  int MailUnDeleteNum() const;  // mails that can be deleted
  int MailNum() const;          // all mails, without the bingo cards that the inbox also shows
  int KeepDay = 30;             // days for which the server keeps a mail
  // start times of the table-wide games whose wins the player has seen in the inbox
  std::vector<std::int64_t> TriggerTimeList;
  std::vector<int> Collecting;  // IDs of mails whose reward was requested, while the reply is pending
  void Reset();                 // clears all mails, before a new list arrives

 protected:
  ~IMailModel() = default;
};

struct IMailNet {
  virtual void ReqGetMailIDMsg() = 0;
  virtual void ReqMailsListMsg(const std::vector<int>& ids) = 0;  // requests mails by their IDs; without IDs, all mails
  virtual void ReqSimpleMailListMsg() = 0;
  virtual void ReqMailReadMsg(const std::vector<int>& ids) = 0;
  virtual void ReqGetMailGivingMsg(const std::vector<int>& ids) = 0;  // collects the rewards of these mails
  virtual void ReqDelMailMsg(const std::vector<int>& ids) = 0;

 protected:
  ~IMailNet() = default;
};

// --- Events ---

struct RspReceiveSignAward {
  msg::Sub<PlatEvent::Rsp_ReceiveSignAward> info;
};
struct RspCollectVipDailyEvent {
  msg::Sub<PlatEvent::Rsp_CollectVipDaily> msg;
};
struct Rsp_CollectVipLvUpEvent {
  msg::Sub<PlatEvent::Rsp_CollectVipLvUp> msg;
};
struct RspLiftTimeAwardEvent {
  msg::Sub<PlatEvent::Rsp_LiftTimeAward> msg;
};
struct RspLimitLinkAwardEvent {
  msg::Sub<PlatEvent::Rsp_LimitLinkAward> msg;
};
struct NotifyLinkAward {
  msg::Sub<PlatEvent::Rsp_LinkInvitAward> msg;
};
// Events about wins in table-wide games.
struct RspGetUserAllSocialWinEvent {};
struct RspNotifySocialWinEvent {};
struct RspCollectSocialWinEvent {
  msg::Sub<PlatEvent::Rsp_CollectSocialWin> msg;
};
struct RspAddMailEvent {
  msg::Sub<basehall::Rsp_MailsListMsg> RspMailsListMsg;
};
struct RspDelMailEvent {
  std::vector<int> MailIDs;
};
struct RspMailReadEvent {
  msg::Sub<basehall::Rsp_MailRead> RspMailRead;
};
struct RspGetMailGivingEvent {
  msg::Sub<basehall::Rsp_GetMailGiving> RspGetMailGiving;
};
struct RspGetMailGoodsCfgEvent {
  msg::Sub<PlatEvent::Rsp_GetMailGoodsCfg> msg;
};
struct Rsp_GivingMailRewardInfoEvent {
  msg::Sub<PlatEvent::Rsp_GivingMailRewardInfo> msg;
};
struct OpenEmailCollectEvent {};
struct CloseEmailCollectEvent {};
struct FlushEmailCommunityEvent {};
struct NotifyGetUserLoungeInfo {};
struct CloseRooikeRooadEvent {
  msg::Sub<PlatEvent::UserNoviceRoadCfg> cfg;
  int lv = 0;
  int pluginID = 0;
};

// Commands that only send their event.
using OpenEmailCollectCommand = Publish<OpenEmailCollectEvent>;
using CloseEmailCollectCommand = Publish<CloseEmailCollectEvent>;
using RspDelMailCommand = Publish<RspDelMailEvent>;

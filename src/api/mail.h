#pragma once
// The inbox: mails, their rewards, and events about them.

#include "base/slot_map.h"
#include "protocol/message.h"

namespace basehall {
struct Mail;
}

namespace PlatEvent {
struct Rsp_CollectSocialWin;
struct Rsp_LiftTimeAward;
}  // namespace PlatEvent

struct IMailSystem {
  virtual void CheckAllMailRemove() = 0;  // removes expired mails
  virtual void CollectAll() = 0;          // collects the rewards of all mails
  virtual void DeleteAllRead() = 0;       // deletes all read mails, except for those with an unclaimed reward
  // Returns all mails. The player's bingo cards are among them, although the server doesn't send these as mails.
  virtual const SlotMap<int, msg::Sub<basehall::Mail>>& GetAllMails() = 0;

 protected:
  ~IMailSystem() = default;
};

// --- Events ---

struct RspLiftTimeAwardEvent {
  msg::Sub<PlatEvent::Rsp_LiftTimeAward> msg;
};
struct RspCollectSocialWinEvent {
  msg::Sub<PlatEvent::Rsp_CollectSocialWin> msg;
};

#pragma once
// The mails of the inbox, as received from the server.

#include <cstdint>
#include <vector>

#include "base/slot_map.h"
#include "framework/architecture.h"
#include "protocol/message.h"

namespace basehall {
struct Mail;
}

class MailModel : public AbstractModel {
 public:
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

 private:
  void OnInit() override {}
};

#include "api/mail.h"

#include "protocol/Mail.msg.h"
#include "rules/mail_status.h"

namespace {

// Counts the mails each time, since a saved number could differ from the list.
int Count(const SlotMap<int, msg::Sub<basehall::Mail>>& mails, bool (*counts)(const basehall::Mail& mail)) {
  return int(std::ranges::count_if(mails, [counts](const auto& mail) { return counts(*mail.second); }));
}

}  // namespace

int IMailModel::MailUnReadNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return !MailStatus::IsRead(mail.status); });
}
int IMailModel::MailUnCollectNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return MailStatus::CanCollect(mail.status); });
}
int IMailModel::MailUnDeleteNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return MailStatus::CanDelete(mail.status); });
}
int IMailModel::MailNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return mail.mailID >= 0; });
}

void IMailModel::Reset() {
  Mails.Clear();
  TriggerTimeList.clear();
}

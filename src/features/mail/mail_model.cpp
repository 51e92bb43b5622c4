#include "features/mail/mail_model.h"

#include "protocol/Mail.msg.h"
#include "rules/mail_status.h"

namespace {

// Counts the mails each time, since a saved number could differ from the list.
int Count(const SlotMap<int, msg::Sub<basehall::Mail>>& mails, bool (*counts)(const basehall::Mail& mail)) {
  return int(std::ranges::count_if(mails, [counts](const auto& mail) { return counts(*mail.second); }));
}

}  // namespace

int MailModel::MailUnReadNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return !MailStatus::IsRead(mail.status); });
}
int MailModel::MailUnCollectNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return MailStatus::CanCollect(mail.status); });
}
int MailModel::MailUnDeleteNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return MailStatus::CanDelete(mail.status); });
}
int MailModel::MailNum() const {
  return Count(Mails, [](const basehall::Mail& mail) { return mail.mailID >= 0; });
}

void MailModel::Reset() {
  Mails.Clear();
  TriggerTimeList.clear();
}

#include "features/mail/mail_row.h"

#include "api/seasonal.h"
#include "api/server_clock.h"
#include "base/time_units.h"
#include "features/mail/mail_net.h"
#include "features/mail/mail_panels.h"
#include "features/mail/mail_system.h"
#include "rules/mail_status.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"

void NormalEmail::OnListenButton() {
  check->Click([this] { Open(); });
  for (const auto& button : {&del, &collect}) (*button)->Click([this] { OpenMail(mail_); });
  BtnPlay->Click([this] { PlayBingo(); });
  click->Click([this] { mail_->typeID == kBingoMail ? PlayBingo() : Open(); });
}

// Opens the mail. An unread mail opens once the server has marked it as read.
void NormalEmail::Open() {
  if (MailStatus::IsRead(mail_->status))
    OpenMail(mail_);
  else if (reading_.Begin())
    GetNet<MailNet>()->ReqMailReadMsg({mail_->mailID});
}

void NormalEmail::PlayBingo() {
  GetSystem<IRazovoSystem>()->GetRazovoInfo(std::abs(*mail_->mailID));
  closeInbox();
}

void NormalEmail::Show(const msg::Sub<basehall::Mail>& mail) {
  mail_ = mail;
  if (MailStatus::IsRead(mail_->status)) reading_.End();
  const bool isBingo = mail_->typeID == kBingoMail;
  nNormal->SetActive(!isBingo);
  nRazovo->SetActive(isBingo);
  BtnPlay->Show(isBingo);
  const bool isRead = MailStatus::IsRead(mail_->status), hasGift = MailStatus::CanCollect(mail_->status);
  check->Show(!isBingo && !isRead);
  collect->Show(!isBingo && isRead && hasGift);
  del->Show(!isBingo && isRead && !hasGift);
  isBingo ? ShowBingo() : ShowNormal();
}

void NormalEmail::ShowNormal() {
  const bool isRead = MailStatus::IsRead(mail_->status), hasGift = MailStatus::CanCollect(mail_->status);
  unReadUnGift->SetActive(!isRead && !hasGift);
  unReadGift->SetActive(!isRead && hasGift);
  readUnGift->SetActive(isRead && !hasGift);
  readGift->SetActive(isRead && hasGift);
  textUp->SetText(*mail_->title);
  CountDown(*lLeftTime);
}

void NormalEmail::ShowBingo() {
  constexpr std::int64_t kCountdownTime = 3 * kDaySeconds;
  textAward->SetText(*mail_->content);
  const bool endsSoon = ExpireTimeOf(*mail_) - GetSystem<IServerClock>()->GetServerTime() < kCountdownTime;
  lLeftRazovo->Show(endsSoon);
  if (endsSoon) CountDown(*lLeftRazovo);
}

void NormalEmail::CountDown(Text& label) {
  label.node->GetOrAdd<TimeLeftUpdate>()->InitData(
      ExpireTimeOf(*mail_), [&label](const std::string& left, std::chrono::seconds) { label.SetText(left); },
      [this] { GetSystem<IMailSystem>()->CheckAllMailRemove(); }, true);
}

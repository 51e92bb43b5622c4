#pragma once
// What lies in a player's inbox. Any feature can put a mail there:
//
//   Mailbox(host).Send(player, "The season is over", "You were 3rd among the best builders.", 20'000'000);

#include <algorithm>

#include "gateway/features/features.h"
#include "protocol/Mail.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"

class Mailbox {
 public:
  static constexpr std::int32_t kCoins = 2;  // what may lie in one

  explicit Mailbox(const FeatureHost& host) : host_(host) {}

  // Without those that have run out.
  msg::Sub<basehall::Rsp_MailsListMsg> Of(std::int64_t userID) const {
    constexpr std::int64_t kWelcomeGift = 50'000;
    const std::string kept = host_.players.Note(userID, kNote);
    auto mails = kept.empty() ? basehall::Rsp_MailsListMsg{} : msg::Parse<basehall::Rsp_MailsListMsg>(kept);
    if (kept.empty()) {
      mails->mail.push_back(NewMail(1, "Welcome!", "Good to have you here. A few coins to begin with.", kWelcomeGift));
      Keep(userID, *mails);
    }
    std::erase_if(mails->mail, [&](const auto& mail) {
      return (mail->expireTime != 0 ? *mail->expireTime : *mail->time + MailStatus::kKeptFor) <= Now();
    });
    return mails;
  }
  void Keep(std::int64_t userID, const basehall::Rsp_MailsListMsg& mails) const {
    host_.players.SetNote(userID, kNote, msg::Serialize(mails));
  }

  // `expireTime`: in Unix seconds; 0: it stays as long as all do. He is told when he is here.
  void Send(const Player& player, const char* title, const std::string& words, std::int64_t coins,
            std::int32_t expireTime = 0) const {
    const auto mails = Of(player.userID);
    std::int32_t newest = 0;
    for (const auto& mail : mails->mail) newest = std::max(newest, *mail->mailID);
    basehall::Mail mail = NewMail(newest + 1, title, words, coins);
    if (expireTime != 0) mail.expireTime = expireTime;
    basehall::Notify_MailAdd notice;
    notice.simpleMails.push_back(
        basehall::SimpleMail{.mailID = *mail.mailID, .status = *mail.status, .typeID = *mail.typeID});
    mails->mail.push_back(std::move(mail));
    Keep(player.userID, *mails);
    if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send({basehall::CmdIDMailAddMsg}, notice);
  }

 private:
  static constexpr const char* kNote = "mail";  // a Rsp_MailsListMsg
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  basehall::Mail NewMail(std::int32_t id, const char* title, const std::string& words, std::int64_t coins) const {
    basehall::Mail mail{
        .content = words, .typeID = 1, .hadRead = false, .mailID = id, .time = std::int32_t(Now()), .title = title};
    mail.status = MailStatus::kCanRead | (coins > 0 ? MailStatus::kCanReceive : 0);
    if (coins > 0)
      mail.packages.push_back(basehall::MailPackage{.type = kCoins, .subType = 0, .num = coins, .desc = ""});
    return mail;
  }

  const FeatureHost& host_;
};

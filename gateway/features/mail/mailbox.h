#pragma once
// The mails of the players, with coins, diamonds and packs of stamps in them.
//
//   mailbox_.Deliver(player, mailbox_.NewMail("Ranking", "You were No. 3!", {.coin = 5'000'000}));

#include "gateway/features/features.h"
#include "protocol/Mail.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"

class Mailbox {
 public:
  enum Package : std::int32_t { kCoins = 2, kDiamonds = 6, kStamps = 70 };

  explicit Mailbox(const FeatureHost& host) : host_(host) {}

  // Those that have not run out. The first one is a welcome.
  msg::Sub<basehall::Rsp_MailsListMsg> Of(const Player& player) const {
    constexpr std::int64_t kWelcomeGift = 50'000;
    const std::string kept = host_.players.Note(player.userID, kNote);
    auto mails = kept.empty() ? basehall::Rsp_MailsListMsg{} : msg::Parse<basehall::Rsp_MailsListMsg>(kept);
    if (kept.empty()) {
      basehall::Mail welcome =
          NewMail("Welcome!", "Good to have you here. A few coins to begin with.", {.coin = kWelcomeGift});
      welcome.mailID = 1;
      mails->mail.push_back(std::move(welcome));
      Keep(player, *mails);
    }
    std::erase_if(mails->mail, [&](const auto& mail) {
      return (mail->expireTime != 0 ? *mail->expireTime : *mail->time + MailStatus::kKeptFor) <= Now();
    });
    return mails;
  }
  void Keep(const Player& player, const basehall::Rsp_MailsListMsg& mails) const {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(mails));
  }

  basehall::Mail NewMail(const std::string& title, const std::string& words,
                         const PlatEvent::RewardInfo& gift = {}) const {
    basehall::Mail mail{.content = words, .typeID = 1, .hadRead = false, .time = std::int32_t(Now()), .title = title};
    const auto put = [&mail](Package type, std::int64_t count) {
      if (count > 0)
        mail.packages.push_back(basehall::MailPackage{.type = type, .subType = 0, .num = count, .desc = ""});
    };
    put(kCoins, gift.coin);
    put(kDiamonds, gift.gold);
    if (gift.stamp) put(kStamps, gift.stamp->num);
    mail.status = MailStatus::kCanRead | (mail.packages.empty() ? 0 : MailStatus::kCanReceive);
    return mail;
  }
  // He hears of it when he is here.
  void Deliver(const Player& player, basehall::Mail mail) const {
    const auto mails = Of(player);
    std::int32_t newest = 0;
    for (const auto& each : mails->mail) newest = std::max(newest, *each->mailID);
    mail.mailID = newest + 1;
    basehall::Notify_MailAdd notice;
    notice.simpleMails.push_back(
        basehall::SimpleMail{.mailID = *mail.mailID, .status = *mail.status, .typeID = *mail.typeID});
    mails->mail.push_back(std::move(mail));
    Keep(player, *mails);
    if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send({basehall::CmdIDMailAddMsg}, notice);
  }

 private:
  static constexpr const char* kNote = "mail";  // a Rsp_MailsListMsg
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  const FeatureHost host_;
};

#include "gateway/features/mail/mailbox.h"

#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"

using namespace basehall;
using PlatEvent::RewardInfo;

namespace {

constexpr const char* kNewest = "newest mail";  // name of a saved number: the ID of the player's newest mail

RewardInfo WithoutMoney(const RewardInfo& gift) {
  RewardInfo rest{.stamp = gift.stamp};
  rest.rewardGoods = gift.rewardGoods;
  rest.propInfo = gift.propInfo;
  return rest;
}

Mail NewMail(std::int32_t id, std::int64_t now, const std::string& title, const std::string& words,
             const RewardInfo& gift) {
  Mail mail{.content = words, .typeID = 1, .hadRead = false, .mailID = id, .time = std::int32_t(now), .title = title};
  const auto put = [&mail](Mailbox::Package type, std::int32_t number, std::int64_t count) {
    if (count > 0) mail.packages.push_back(MailPackage{.type = type, .subType = number, .num = count, .desc = ""});
  };
  put(Mailbox::kCoins, 0, gift.coin);
  put(Mailbox::kDiamonds, 0, gift.gold);
  put(Mailbox::kGift, id, !msg::Serialize(WithoutMoney(gift)).empty());
  mail.status = MailStatus::kCanRead | (mail.packages.empty() ? 0 : MailStatus::kCanReceive);
  return mail;
}

}  // namespace

msg::Sub<Rsp_MailsListMsg> Mailbox::Of(const Player& player) const {
  constexpr std::int64_t kWelcomeGift = 300'000;
  auto mails = mails_.Known(player);
  if (!mails) {
    mails = Rsp_MailsListMsg{};
    mails->mail.push_back(NewMail(1, Now(), "Welcome!", "Good to have you here. A few coins to begin with.",
                                  {.coin = player.ScaleCoins(kWelcomeGift)}));
    Keep(player, *mails);
  }
  // Mails with an uncollected gift are kept, unless they have an expiry date.
  std::erase_if(mails->mail, [&](const auto& mail) {
    const bool isKept = mail->expireTime == 0 && MailStatus::CanCollect(mail->status);
    return !isKept && (mail->expireTime != 0 ? *mail->expireTime : *mail->time + MailStatus::kKeptFor) <= Now();
  });
  mails->empty =
      mails->mail.empty();  // so that an empty inbox is saved, too; else the player would get the welcome mail again
  return mails;
}

void Mailbox::Send(const Player& player, const std::string& title, const std::string& words, const RewardInfo& gift,
                   std::int32_t expireTime) const {
  const auto mails = Of(player);
  // Never uses an ID again: the game may still be deleting the old mail.
  std::int64_t newest = host_.players.Number(player.userID, kNewest);
  for (const auto& each : mails->mail) newest = std::max<std::int64_t>(newest, *each->mailID);
  Mail mail = NewMail(std::int32_t(newest) + 1, Now(), title, words, gift);
  host_.players.SaveValue(player.userID, kNewest, std::to_string(*mail.mailID));
  if (expireTime != 0) mail.expireTime = expireTime;
  GiftOf(mail.mailID).Keep(player, WithoutMoney(gift));
  Notify_MailAdd notice;
  notice.simpleMails.push_back(SimpleMail{.mailID = *mail.mailID, .status = *mail.status, .typeID = *mail.typeID});
  mails->mail.push_back(std::move(mail));
  Keep(player, *mails);
  if (GatewayClient* const client = host_.goods.ClientOf(player)) client->Send({CmdIDMailAddMsg}, notice);
}
void Mailbox::SendLeft(const Player& player, const std::string& of, const RewardInfo& left) const {
  if (left.coin > 0 || left.gold > 0 || !msg::Serialize(WithoutMoney(left)).empty())
    Send(player, of, "This event is over. Here is what you hadn't collected.", left);
}

RewardInfo Mailbox::GiftIn(const Player& player, const Mail& mail) const {
  for (const auto& package : mail.packages) {
    if (package->type != kGift || package->num < 1) continue;
    if (const auto gift = GiftOf(mail.mailID).Known(player)) return std::move(*gift);
    // Mails from older versions don't list their gift, but only a number of stamps.
    return {.stamp = PlatEvent::StampPackage{.type = 0, .star = 3, .num = std::int32_t(*package->num)}};
  }
  return {};
}

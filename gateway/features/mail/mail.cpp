// The inbox. New players find a gift in it.

#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/mail_status.h"

using namespace basehall;
using PlatEvent::RewardInfo;

namespace {

class Inbox : public FeaturePart {
 public:
  explicit Inbox(const FeatureHost& host) : FeaturePart(host), mailbox_(host) {
    Answer<Req_GetMailID>(MessageId{CmdIDGetMailIdMsg}, [](GatewayClient& client, Player&, const auto&) {
      client.Send({CmdIDGetMailIdMsg}, Rsp_GetMailID{.newestID = 0, .oldestID = 0, .mailCount = 0});
    });
    Answer<Req_SimpleMailList>(MessageId{CmdIDSimpleMailListMsg}, [](GatewayClient& client, Player&, const auto&) {
      client.Send({CmdIDSimpleMailListMsg}, Rsp_SimpleMailList{.keepDay = 30});
    });
    // Always sends all mails, because the game replaces its list with this reply.
    Answer<Req_MailsListMsg>(MessageId{CmdIDMailsListMsg},
                             [this](GatewayClient& client, Player& player, const auto&) { SendMails(client, player); });
    Answer<Req_MailRead>(MessageId{CmdIDMailReadMsg},
                         [this](GatewayClient& client, Player& player, const auto& request) {
                           Rsp_MailRead answer;
                           answer.mailIDs = Change(player, request.mailIDs, [](Mail& mail) {
                             mail.status = *mail.status | MailStatus::kIsRead;
                             return true;
                           });
                           client.Send({CmdIDMailReadMsg}, answer);
                         });
    Answer<Req_GetMailGiving>(MessageId{CmdIDGetMailGivingMsg},
                              [this](GatewayClient& client, Player& player, const auto& request) {
                                Collect(client, player, request.mailIDs);
                              });
    Answer<Req_DelMail>(
        MessageId{CmdIDDelMailsMsg}, [this](GatewayClient& client, Player& player, const auto& request) {
          const auto mails = mailbox_.Of(player);
          std::erase_if(mails->mail,
                        [&](const auto& mail) { return std::ranges::count(request.mailIDs, *mail->mailID) > 0; });
          mailbox_.Keep(player, *mails);
          Rsp_MailDel answer{.retCode = 0};
          answer.mailIDs = request.mailIDs;
          client.Send({CmdIDDelMailsMsg}, answer);
        });
    Answer(PlatEvent::GET_MAIL_GOODS_CFG, &Inbox::ShowPackage);
    Answer(PlatEvent::GIVING_MAIL_REWARD_INFO, &Inbox::OpenPackages);
    OnWish("mail", [this](Player& player, const Wish& wish) {
      if (wish.Number() > 0)
        mailbox_.Send(player, "A gift for you", "Thank you for playing with us.", {.coin = wish.Number()});
      else
        SendNews(player, 0);
    });
    OnWish("mail ends", [this](Player& player, const Wish& wish) {
      SendNews(player, std::int32_t(host_.gateway.nowMillis() / 1000 + wish.Number()));
    });
  }

 private:
  // Sends all mails. Mails with an uncollected gift never expire, but the game needs a date.
  void SendMails(GatewayClient& client, const Player& player) {
    const auto mails = mailbox_.Of(player);
    const std::int64_t now = host_.gateway.nowMillis() / 1000;
    for (const auto& mail : mails->mail)
      if (mail->expireTime == 0 && MailStatus::CanCollect(mail->status))
        mail->expireTime = std::int32_t(now) + MailStatus::kKeptFor;
    client.Send({CmdIDMailsListMsg}, *mails);
  }
  void SendNews(const Player& player, std::int32_t expireTime) {
    mailbox_.Send(player, "News", "A new machine has opened. Have you seen it?", {}, expireTime);
  }

  // Calls `change` for each of the mails `ids`. Returns the IDs of the mails for which `change` returned true.
  std::vector<std::int32_t> Change(const Player& player, const std::vector<std::int32_t>& ids,
                                   const std::function<bool(Mail&)>& change) {
    std::vector<std::int32_t> changed;
    const auto mails = mailbox_.Of(player);
    for (const auto& mail : mails->mail)
      if (std::ranges::count(ids, *mail->mailID) > 0 && change(*mail)) changed.push_back(*mail->mailID);
    mailbox_.Keep(player, *mails);
    return changed;
  }

  // --- Gifts in mails ---

  // Lists a mail's goods. Coins and diamonds are 0, because the game adds them from the mail itself.
  void ShowPackage(GatewayClient& client, Player& player, const PlatEvent::Req_GetMailGoodsCfg& request) {
    PlatEvent::Rsp_GetMailGoodsCfg answer{.mailID = request.mailID};
    const auto mails = mailbox_.Of(player);
    for (const auto& mail : mails->mail) {
      if (mail->mailID != request.mailID) continue;
      for (const auto& package : mail->packages) {
        if (package->type == Mailbox::kCoins) answer.propCfgs.push_back(GoodsLists::Coins(0));
        if (package->type == Mailbox::kDiamonds) answer.propCfgs.push_back(GoodsLists::Diamonds(0));
      }
      for (auto& goods : GoodsLists::Of(mailbox_.GiftIn(player, *mail))) answer.propCfgs.push_back(std::move(goods));
    }
    client.Send(Lobby(PlatEvent::GET_MAIL_GOODS_CFG), answer);
  }
  // Gives the player the contents of the packages in these mails. The game may request this again before it collects
  // the mails, for example if it has ended before the reply: then sends the same rewards, without giving them twice.
  void OpenPackages(GatewayClient& client, Player& player, const PlatEvent::Req_GivingMailRewardInfo& request) {
    PlatEvent::Rsp_GivingMailRewardInfo answer;
    answer.mailIDs = request.mailIDs;
    RewardInfo all;
    Change(player, request.mailIDs, [&](Mail& mail) { return TakeGift(player, mail, all); });
    if (msg::Serialize(all).empty()) {
      all = std::move(*opened_.Of(player));
    } else {
      host_.goods.Give(player, all);
      opened_.Keep(player, all);
    }
    answer.reward = std::move(all);
    client.Send(Lobby(PlatEvent::GIVING_MAIL_REWARD_INFO), answer);
  }
  bool TakeGift(const Player& player, Mail& mail, RewardInfo& all) {
    if (!MailStatus::CanCollect(mail.status)) return false;
    for (const auto& goods : GoodsLists::Of(mailbox_.GiftIn(player, mail))) AddTo(all, *goods);
    for (const auto& package : mail.packages)
      if (package->type == Mailbox::kGift) package->num = 0;
    return true;
  }

  void Collect(GatewayClient& client, Player& player, const std::vector<std::int32_t>& ids) {
    RewardInfo all;
    Rsp_GetMailGiving answer;
    answer.mailIDs = Change(player, ids, [&](Mail& mail) {
      if (!TakeGift(player, mail, all)) return false;
      for (const auto& package : mail.packages) {
        if (package->type == Mailbox::kCoins) all.coin += *package->num;
        if (package->type == Mailbox::kDiamonds) all.gold += std::int32_t(*package->num);
      }
      mail.status = *mail.status | MailStatus::kIsRead | MailStatus::kIsReceived;
      return true;
    });
    host_.goods.Give(player, all);
    opened_.Forget(player);
    client.Send({CmdIDGetMailGivingMsg}, answer);
  }

  const Mailbox mailbox_;
  // What the last opened packages have given, until their mails are collected.
  const PlayerRecord<RewardInfo> opened_{host_.players, "opened packages"};
};

}  // namespace

namespace Mail {
void Add(const FeatureHost& host) { host.gateway.Add<Inbox>(host); }
}  // namespace Mail

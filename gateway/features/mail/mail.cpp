// The inbox. Who comes for the first time finds a gift in it.

#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"

using namespace basehall;

namespace {

class Inbox : public MessageTable {
 public:
  explicit Inbox(const FeatureHost& host) : host_(host), mailbox_(host) {
    On<Req_GetMailID>({CmdIDGetMailIdMsg}, [](GatewayClient& client, const Req_GetMailID&) {
      client.Send({CmdIDGetMailIdMsg}, Rsp_GetMailID{.newestID = 0, .oldestID = 0, .mailCount = 0});
    });
    On<Req_SimpleMailList>({CmdIDSimpleMailListMsg}, [](GatewayClient& client, const Req_SimpleMailList&) {
      client.Send({CmdIDSimpleMailListMsg}, Rsp_SimpleMailList{.keepDay = 30});
    });
    // Always all of them: the client forgets what it had.
    On<Req_MailsListMsg>({CmdIDMailsListMsg}, [this](GatewayClient& client, const Req_MailsListMsg&) {
      if (const Player* const player = host_.players.Of(client))
        client.Send({CmdIDMailsListMsg}, *mailbox_.Of(*player));
    });
    On<Req_MailRead>({CmdIDMailReadMsg}, [this](GatewayClient& client, const Req_MailRead& request) {
      Rsp_MailRead answer;
      answer.mailIDs = Change(
          client, request.mailIDs, [](const Mail&) { return true; }, MailStatus::kIsRead);
      client.Send({CmdIDMailReadMsg}, answer);
    });
    On<Req_GetMailGiving>({CmdIDGetMailGivingMsg}, [this](GatewayClient& client, const Req_GetMailGiving& request) {
      Collect(client, request.mailIDs);
    });
    On<Req_DelMail>({CmdIDDelMailsMsg}, [this](GatewayClient& client, const Req_DelMail& request) {
      const Player* const player = host_.players.Of(client);
      if (!player) return;
      const auto mails = mailbox_.Of(*player);
      std::erase_if(mails->mail,
                    [&](const auto& mail) { return std::ranges::count(request.mailIDs, *mail->mailID) > 0; });
      mailbox_.Keep(*player, *mails);
      Rsp_MailDel answer{.retCode = 0};
      answer.mailIDs = request.mailIDs;
      client.Send({CmdIDDelMailsMsg}, answer);
    });
    On<PlatEvent::Req_GetMailGoodsCfg>(kGoods,
                                       [this](GatewayClient& client, const PlatEvent::Req_GetMailGoodsCfg& request) {
                                         PlatEvent::Rsp_GetMailGoodsCfg answer{.mailID = request.mailID};
                                         if (const int stamps = StampsIn(client, request.mailID, false); stamps > 0)
                                           answer.propCfgs.push_back(GoodsLists::Stamps(0, stamps));
                                         client.Send(kGoods, answer);
                                       });
    On<PlatEvent::Req_GivingMailRewardInfo>(
        kStamps, [this](GatewayClient& client, const PlatEvent::Req_GivingMailRewardInfo& request) {
          GiveStamps(client, request.mailIDs);
        });
    host.events.On("mail", [this](GatewayClient& client, const Wish& wish) { Deliver(client, wish.Number(), 0); });
    host.events.On("mail ends", [this](GatewayClient& client, const Wish& wish) {
      Deliver(client, 0, std::int32_t(host_.gateway.nowMillis() / 1000 + wish.Number()));
    });
    host.events.On("refuse", [this](GatewayClient&, const Wish& wish) { refused_ = wish.Number(); });
  }

 private:
  static constexpr MessageId kGoods{vexosdk::CMD_ID_PRIVATE, PlatEvent::GET_MAIL_GOODS_CFG},
      kStamps{vexosdk::CMD_ID_PRIVATE, PlatEvent::GIVING_MAIL_REWARD_INFO};

  // How many stamps wait in it. Taken out, they are his; the coins beside them come with the mail itself.
  int StampsIn(GatewayClient& client, std::int32_t id, bool takesThem) {
    const Player* const player = host_.players.Of(client);
    if (!player) return 0;
    int stamps = 0;
    const auto mails = mailbox_.Of(*player);
    for (const auto& mail : mails->mail)
      for (const auto& package : mail->packages) {
        if (mail->mailID != id || !MailStatus::CanCollect(mail->status) || package->type != Mailbox::kStamps) continue;
        stamps += int(*package->num);
        if (takesThem) package->num = 0;
      }
    if (takesThem) mailbox_.Keep(*player, *mails);
    return stamps;
  }
  void GiveStamps(GatewayClient& client, const std::vector<std::int32_t>& ids) {
    PlatEvent::Rsp_GivingMailRewardInfo answer;
    answer.mailIDs = ids;
    int stamps = 0;
    for (const std::int32_t id : ids) stamps += StampsIn(client, id, true);
    if (Player* const player = host_.players.Of(client); player && stamps > 0) {
      PlatEvent::RewardInfo reward{.stamp = PlatEvent::StampPackage{.source = 5, .type = 0, .star = 3, .num = stamps}};
      host_.goods.Give(*player, reward);
      answer.reward = std::move(reward);
    }
    client.Send(kStamps, answer);
  }

  void Deliver(GatewayClient& client, std::int64_t coins, std::int32_t expireTime) {
    const Player* const player = host_.players.Of(client);
    if (!player) return;
    Mail mail = coins > 0 ? mailbox_.NewMail("A gift for you", "Thank you for playing with us.", {.coin = coins})
                          : mailbox_.NewMail("News", "A new machine has opened. Have you seen it?");
    if (expireTime != 0) mail.expireTime = expireTime;
    mailbox_.Deliver(*player, std::move(mail));
  }

  // Sets that bit where `applies`, and tells where.
  std::vector<std::int32_t> Change(GatewayClient& client, const std::vector<std::int32_t>& ids,
                                   const std::function<bool(const Mail&)>& applies, std::int32_t bits) {
    const Player* const player = host_.players.Of(client);
    if (!player) return {};
    std::vector<std::int32_t> changed;
    const auto mails = mailbox_.Of(*player);
    for (const auto& mail : mails->mail) {
      if (std::ranges::count(ids, *mail->mailID) == 0 || !applies(*mail)) continue;
      mail->status = *mail->status | bits;
      changed.push_back(*mail->mailID);
    }
    mailbox_.Keep(*player, *mails);
    return changed;
  }

  void Collect(GatewayClient& client, const std::vector<std::int32_t>& ids) {
    PlatEvent::RewardInfo reward{.coin = 0, .gold = 0};
    const auto pays = [&](const Mail& mail) {
      if (!MailStatus::CanCollect(mail.status)) return false;
      for (const auto& package : mail.packages) {
        if (package->type == Mailbox::kCoins) reward.coin += *package->num;
        if (package->type == Mailbox::kDiamonds) reward.gold += std::int32_t(*package->num);
      }
      return true;
    };
    Rsp_GetMailGiving answer;
    if (std::exchange(refused_, 0) != CmdIDGetMailGivingMsg)
      answer.mailIDs = Change(client, ids, pays, MailStatus::kIsRead | MailStatus::kIsReceived);
    if (Player* const player = host_.players.Of(client)) host_.goods.Give(*player, reward);
    client.Send({CmdIDGetMailGivingMsg}, answer);
  }

  const FeatureHost host_;
  const Mailbox mailbox_;
  std::int64_t refused_ = 0;  // the command that isn't done the next time
};

}  // namespace

namespace Mail {
void Add(const FeatureHost& host) { host.gateway.Add<Inbox>(host); }
}  // namespace Mail

// The inbox. Who comes for the first time finds a gift in it.

#include "gateway/features/features.h"
#include "protocol/Mail.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"

using namespace basehall;

namespace {

constexpr const char* kNote = "mail";  // a Rsp_MailsListMsg
constexpr std::int32_t kCoins = 2;     // what may lie in one
constexpr std::int64_t kWelcomeGift = 50'000;

class Inbox : public MessageTable {
 public:
  explicit Inbox(const FeatureHost& host) : host_(host) {
    On<Req_GetMailID>({CmdIDGetMailIdMsg}, [](GatewayClient& client, const Req_GetMailID&) {
      client.Send({CmdIDGetMailIdMsg}, Rsp_GetMailID{.newestID = 0, .oldestID = 0, .mailCount = 0});
    });
    On<Req_SimpleMailList>({CmdIDSimpleMailListMsg}, [](GatewayClient& client, const Req_SimpleMailList&) {
      client.Send({CmdIDSimpleMailListMsg}, Rsp_SimpleMailList{.keepDay = 30});
    });
    // Always all of them: the client forgets what it had.
    On<Req_MailsListMsg>({CmdIDMailsListMsg}, [this](GatewayClient& client, const Req_MailsListMsg&) {
      if (const Player* const player = host_.players.Of(client))
        client.Send({CmdIDMailsListMsg}, *MailsOf(player->userID));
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
      const auto mails = MailsOf(player->userID);
      std::erase_if(mails->mail,
                    [&](const auto& mail) { return std::ranges::count(request.mailIDs, *mail->mailID) > 0; });
      Keep(player->userID, *mails);
      Rsp_MailDel answer{.retCode = 0};
      answer.mailIDs = request.mailIDs;
      client.Send({CmdIDDelMailsMsg}, answer);
    });
    host.events.On("mail", [this](GatewayClient& client, const Wish& wish) { Deliver(client, wish.Number(), 0); });
    host.events.On("mail ends", [this](GatewayClient& client, const Wish& wish) {
      Deliver(client, 0, std::int32_t(Now() + wish.Number()));
    });
    host.events.On("refuse", [this](GatewayClient&, const Wish& wish) { refused_ = wish.Number(); });
  }

 private:
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }
  void Keep(std::int64_t userID, const Rsp_MailsListMsg& mails) {
    host_.players.SetNote(userID, kNote, msg::Serialize(mails));
  }

  msg::Sub<Rsp_MailsListMsg> MailsOf(std::int64_t userID) {
    const std::string kept = host_.players.Note(userID, kNote);
    auto mails = kept.empty() ? Rsp_MailsListMsg{} : msg::Parse<Rsp_MailsListMsg>(kept);
    if (kept.empty()) {
      mails->mail.push_back(NewMail(1, "Welcome!", "Good to have you here. A few coins to begin with.", kWelcomeGift));
      Keep(userID, *mails);
    }
    std::erase_if(mails->mail, [&](const auto& mail) {
      return (mail->expireTime != 0 ? *mail->expireTime : *mail->time + MailStatus::kKeptFor) <= Now();
    });
    return mails;
  }

  Mail NewMail(std::int32_t id, const char* title, const char* words, std::int64_t coins) const {
    Mail mail{
        .content = words, .typeID = 1, .hadRead = false, .mailID = id, .time = std::int32_t(Now()), .title = title};
    mail.status = MailStatus::kCanRead | (coins > 0 ? MailStatus::kCanReceive : 0);
    if (coins > 0) mail.packages.push_back(MailPackage{.type = kCoins, .subType = 0, .num = coins, .desc = ""});
    return mail;
  }

  void Deliver(GatewayClient& client, std::int64_t coins, std::int32_t expireTime) {
    const Player* const player = host_.players.Of(client);
    if (!player) return;
    const auto mails = MailsOf(player->userID);
    std::int32_t newest = 0;
    for (const auto& mail : mails->mail) newest = std::max(newest, *mail->mailID);
    Mail mail = coins > 0 ? NewMail(newest + 1, "A gift for you", "Thank you for playing with us.", coins)
                          : NewMail(newest + 1, "News", "A new machine has opened. Have you seen it?", 0);
    if (expireTime != 0) mail.expireTime = expireTime;
    Notify_MailAdd notice;
    notice.simpleMails.push_back(SimpleMail{.mailID = *mail.mailID, .status = *mail.status, .typeID = *mail.typeID});
    mails->mail.push_back(std::move(mail));
    Keep(player->userID, *mails);
    client.Send({CmdIDMailAddMsg}, notice);
  }

  // Sets that bit where `applies`, and tells where.
  std::vector<std::int32_t> Change(GatewayClient& client, const std::vector<std::int32_t>& ids,
                                   const std::function<bool(const Mail&)>& applies, std::int32_t bits) {
    const Player* const player = host_.players.Of(client);
    if (!player) return {};
    std::vector<std::int32_t> changed;
    const auto mails = MailsOf(player->userID);
    for (const auto& mail : mails->mail) {
      if (std::ranges::count(ids, *mail->mailID) == 0 || !applies(*mail)) continue;
      mail->status = *mail->status | bits;
      changed.push_back(*mail->mailID);
    }
    Keep(player->userID, *mails);
    return changed;
  }

  void Collect(GatewayClient& client, const std::vector<std::int32_t>& ids) {
    std::int64_t coins = 0;
    const auto pays = [&](const Mail& mail) {
      if (!MailStatus::CanCollect(mail.status)) return false;
      for (const auto& package : mail.packages) coins += package->type == kCoins ? *package->num : 0;
      return true;
    };
    Rsp_GetMailGiving answer;
    if (std::exchange(refused_, 0) != CmdIDGetMailGivingMsg)
      answer.mailIDs = Change(client, ids, pays, MailStatus::kIsRead | MailStatus::kIsReceived);
    if (coins > 0) host_.players.Pay(client, coins, Players::Why::ShownLater);
    client.Send({CmdIDGetMailGivingMsg}, answer);
  }

  const FeatureHost host_;
  std::int64_t refused_ = 0;  // the command that isn't done the next time
};

}  // namespace

namespace Mail {
void Add(const FeatureHost& host) { host.gateway.Add<Inbox>(host); }
}  // namespace Mail

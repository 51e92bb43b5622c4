// Mails: how long they stay, and what can be collected.

#include "features_fixture.h"

#include "base/time_units.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"

using namespace basehall;
using PlatEvent::RewardInfo;

namespace {

constexpr std::int32_t kMonthSeconds = 30 * kDaySeconds;

struct Mails : FeaturesTest {
  Mails() {
    gateway.onSaid = [this](const GatewayClient&, MessageId id, std::string_view body) { said_[id] = body; };
  }
  template <class Answer>
  msg::Sub<Answer> Answered(std::int32_t command, const msg::Message& request) {
    said_.clear();
    gateway.Answer(*gateway.Clients().back(), {{command}, msg::Serialize(request)});
    return msg::Parse<Answer>(said_[{command}]);
  }
  std::vector<msg::Sub<Mail>> List() { return Answered<Rsp_MailsListMsg>(CmdIDMailsListMsg, Req_MailsListMsg())->mail; }
  std::string Titles() {
    std::string titles;
    for (const auto& mail : List()) titles += *mail->title + " ";
    return titles;
  }
  std::int32_t StatusOf(std::int32_t id) {
    for (const auto& mail : List())
      if (mail->mailID == id) return mail->status;
    return 0;
  }
  std::vector<std::int32_t> Collect(const std::vector<std::int32_t>& ids) {
    return Answered<Rsp_GetMailGiving>(CmdIDGetMailGivingMsg, Req_GetMailGiving{.mailIDs = ids})->mailIDs;
  }
  const Mailbox mailbox{host};

 private:
  std::map<MessageId, std::string> said_;
};

TEST_F(Mails, StayForAMonthOrAsLongAsTheySayAndGiftsUntilTheyAreSeen) {
  const auto begin = std::int32_t(now);
  mailbox.Send(ServerPlayer(), "News", "", {});
  mailbox.Send(ServerPlayer(), "Today", "", {}, begin + kDaySeconds);
  mailbox.Send(ServerPlayer(), "GiftOfToday", "", {.coin = 5}, begin + kDaySeconds);
  mailbox.Send(ServerPlayer(), "Gift", "", {.coin = 5});
  const struct {
    std::int32_t after;
    const char* titles;
  } cases[] = {{kDaySeconds - 1, "Welcome! News Today GiftOfToday Gift "},
               {kDaySeconds, "Welcome! News Gift "},
               {kMonthSeconds - 1, "Welcome! News Gift "},
               {kMonthSeconds, "Welcome! Gift "},
               {5 * kMonthSeconds, "Welcome! Gift "}};
  for (const auto& c : cases) {
    now = begin + c.after;
    EXPECT_EQ(Titles(), c.titles) << c.after;
  }
  EXPECT_EQ(List().back()->expireTime, std::int32_t(now) + kMonthSeconds)
      << "a gift's month starts when the mail is seen";
  EXPECT_EQ(Collect({1}), std::vector{1});
  EXPECT_EQ(Titles(), "Gift ");
}

TEST_F(Mails, EachIsReadCollectedAndDeletedByItself) {
  using namespace MailStatus;
  mailbox.Send(ServerPlayer(), "Second", "", {.coin = 700, .gold = 3});
  mailbox.Send(ServerPlayer(), "News", "", {});
  mailbox.Send(ServerPlayer(), "Fourth", "", {.coin = 20});
  const auto read = Answered<Rsp_MailRead>(CmdIDMailReadMsg, Req_MailRead{.mailIDs = {2}});
  EXPECT_EQ(read->mailIDs, std::vector{2});
  for (const int id : {1, 2, 3, 4}) {
    EXPECT_EQ(IsRead(StatusOf(id)), id == 2) << id;
    EXPECT_EQ(CanCollect(StatusOf(id)), id != 3) << id;
  }
  const Player before = ServerPlayer();
  EXPECT_EQ(Collect({3, 4, 2}), (std::vector{2, 4})) << "the third mail has no gift";
  EXPECT_EQ(Collect({3, 4, 2}), std::vector<int>{});
  EXPECT_EQ(ServerPlayer().coins, before.coins + 720);
  EXPECT_EQ(ServerPlayer().diamonds, before.diamonds + 3);
  for (const int id : {1, 2, 3, 4}) {
    EXPECT_EQ(IsRead(StatusOf(id)), id == 2 || id == 4) << id;
    EXPECT_EQ(CanCollect(StatusOf(id)), id == 1) << id;
  }
  EXPECT_EQ(Answered<Rsp_MailDel>(CmdIDDelMailsMsg, Req_DelMail{.mailIDs = {2, 3}})->mailIDs, (std::vector{2, 3}));
  mailbox.Send(ServerPlayer(), "Fifth", "", {});
  EXPECT_EQ(Titles(), "Welcome! Fourth Fifth ");
  EXPECT_EQ(List().back()->mailID, 5);
  for (int press = 0; press < 2; ++press) {
    Answered<Rsp_MailDel>(CmdIDDelMailsMsg, Req_DelMail{.mailIDs = {5}});
    if (press == 0) mailbox.Send(ServerPlayer(), "Sixth", "", {.coin = 20});
  }
  EXPECT_EQ(Titles(), "Welcome! Fourth Sixth ");
}

TEST_F(Mails, APackageListsItsContent) {
  const LastSaid<PlatEvent::Rsp_GetMailGoodsCfg> shown(PlatEvent::GET_MAIL_GOODS_CFG);
  RewardInfo gift{.coin = 500, .gold = 7, .stamp = PlatEvent::StampPackage{.type = 1, .star = 3, .num = 2}};
  AddTo(gift, GoodsLists::Thing(30'002, 3));
  AddTo(gift, GoodsLists::Timed(GoodsLists::kDoubleExp, std::chrono::minutes(10)));
  AddTo(gift, GoodsLists::MysticStamp());
  mailbox.Send(ServerPlayer(), "Gift", "", gift);
  Say(PlatEvent::GET_MAIL_GOODS_CFG, PlatEvent::Req_GetMailGoodsCfg{.mailID = 2, .giftPid = 2});
  std::vector<std::pair<int, std::int64_t>> goods;
  for (const auto& each : shown->propCfgs) goods.emplace_back(*each->type, *each->num);
  // Each pair is a kind of goods and a number. Coins (1) and diamonds (2) have 0, because their numbers are in other
  // fields of the reply.
  EXPECT_EQ(goods, (std::vector<std::pair<int, std::int64_t>>{{1, 0}, {2, 0}, {3, 2}, {6, 3}, {4, 600}, {4, 1}}));
}

}  // namespace

#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/server_clock.h"
#include "api/table.h"
#include "api/tables_model.h"
#include "api/user.h"
#include "base/time_units.h"
#include "changes.h"
#include "crash_fixture.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "features/mail/mail_events.h"
#include "features/mail/mail_model.h"
#include "features/mail/mail_panels.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "player/plat/plat_model.h"
#include "protocol/Mail.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

struct Inbox : GameFixture {
  void Open(const std::string& events) {
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("BtnMail");
    Send(events);
    game.Tap("BtnMail");
    game.Until("UIEmail");
  }
  void Send(const std::string& events) {
    TriggerEvents(events);
    game.Wait(1.5);
  }
  // Opens the first mail that hasn't been read yet.
  void OpenMail() {
    game.Tap("normalEmail/check");
    game.Until("UIEmailCollect");
    game.Wait(0.5);
  }
  static std::size_t Mails() { return GameApp::Interface().GetModel<MailModel>()->Mails.Size(); }
  static const std::string& TextOf(const Node& row, const char* part) {
    return row.FindDeep(part)->Get<Text>()->GetText();
  }
  // Returns the mails' titles, in the order of the list.
  std::string Rows() {
    std::string rows;
    for (const Node* row : game.Find("showEmail/Rows").Children()) rows += TextOf(*row, "textUp") + "|";
    return rows;
  }
  void ReopenAtTheWins() {
    game.Tap("UIEmail/closeBtn");
    game.Gone("UIEmail");
    game.Tap("BtnMail");
    game.Until("UIEmail");
    game.Tap("nSocial");
    game.Wait(0.5);
  }
  // Returns the texts of the shown reward. Its stamps may be of several kinds: "+2, +1" becomes "+3".
  std::string Reward() const {
    const std::string words = WordsIn(game, "UIAward");
    const std::size_t first = words.find('+');
    if (first == std::string::npos) return words;
    int stamps = 0;
    for (std::size_t at = first; at != std::string::npos; at = words.find('+', at + 1))
      stamps += std::stoi(words.substr(at));
    return words.substr(0, first) + "+" + std::to_string(stamps);
  }
  static constexpr std::int64_t kFirstCoins = 1'000'000, kWelcomeGift = 300'000;
};

TEST_F(Inbox, AMailIsReadCollectedAndDeleted) {
  Open("");
  game.Until("normalEmail");
  game.Wait(0.5);
  Changes inbox(game, "UIEmail");
  OpenMail();
  EXPECT_EQ(inbox.ReadNew(),
            "nSystemActive/RedTips: gone\n"
            "unReadGift: gone\n"
            "check: gone\n"
            "readGift: there\n"
            "collect: there, COLLECT\n");
  game.Tap("UIEmailCollect/collect");
  CollectAward();
  game.Wait(1);
  EXPECT_EQ(inbox.ReadNew(),
            "readGift: gone\n"
            "collect: gone\n"
            "deleteAllReadGrey: gone\n"
            "collectAll: gone\n"
            "readUnGift: there\n"
            "delete: there, DELETE\n"
            "deleteAllRead: there, DELETE READ\n"
            "collectAllGrey: there, COLLECT ALL\n");
  EXPECT_EQ(Coins(), kFirstCoins + kWelcomeGift);
  game.Gone("UIEmailCollect");
  game.Tap("normalEmail/delete");
  game.Until("UIEmailCollect");
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("GoodItem/nFinish")) << "the gift is marked as collected";
  EXPECT_FALSE(game.Sees("UIEmailCollect/collect"));
  game.Tap("UIEmailCollect/closeBtn");
  game.Gone("UIEmailCollect");
  EXPECT_FALSE(game.Sees("UIEmail/collectAll"));
  EXPECT_TRUE(game.Sees("UIEmail/collectAllGrey"));
  EXPECT_FALSE(game.Sees("UIEmail/deleteAllReadGrey"));
  game.Tap("deleteAllRead");
  game.Until("UIEmailDelete");
  game.Wait(0.5);
  game.Tap("UIEmailDelete/delete");
  game.Until([] { return Mails() == 0; });
  game.Wait(1);
  EXPECT_EQ(inbox.ReadNew(),
            "normalEmail: gone\n"
            "deleteAllRead: gone\n"
            "Empty: there, No messages at the moment\n"
            "tipText: Number of mail: 1/300 -> Number of mail: 0/300\n"
            "deleteAllReadGrey: there, DELETE READ\n");
  EXPECT_EQ(Rows(), "");
  game.Tap("UIEmail/closeBtn");
  game.Gone("UIEmail");
  game.Wait(1);
  EXPECT_EQ(game.Text("BtnMail/RedNum"), "3") << "community pages that haven't been visited";
}

TEST_F(Inbox, AllGiftsAreCollectedTogetherAndUnreadMailsAreOnTop) {
  Open("mail 300000\nmail 0\n");
  game.Tap("collectAll");
  CollectAward();
  EXPECT_EQ(Coins(), kFirstCoins + kWelcomeGift + 300'000);
  EXPECT_THAT(Rows(), testing::StartsWith("News|"));
}

TEST_F(Inbox, EachMailShowsItsContentAndItsTimeLeft) {
  Open("mail 500000\nmail 0\nmail ends 5000\n");
  game.Wait(1);
  const struct Case {
    const char *title, *gift, *left, *words;
  } cases[] = {{"News", "", "01:23:", "A new machine has opened."},
               {"A gift for you", "500M", "29 Days left", "Thank you for playing with us."},
               {"News", "", "29 Days left", "A new machine has opened."},
               {"Welcome!", "300M", "29 Days left", "Good to have you here."}};
  EXPECT_EQ(game.Text("UIEmail/tipText"), "Number of mail: 4/300");
  EXPECT_TRUE(game.Sees("UIEmail/collectAll"));
  EXPECT_FALSE(game.Sees("UIEmail/collectAllGrey"));
  EXPECT_FALSE(game.Sees("UIEmail/deleteAllRead")) << "none was read";
  EXPECT_TRUE(game.Sees("UIEmail/deleteAllReadGrey"));
  EXPECT_EQ(game.Text("nSystemActive/RedNum"), "4");
  const auto rowOf = [this](const Case& mail) -> const Node& {
    for (const Node* const row : game.Find("showEmail/Rows").Children())
      if (TextOf(*row, "textUp") == mail.title && TextOf(*row, "lLeftTime").starts_with(mail.left)) return *row;
    throw std::runtime_error(std::string(mail.title) + " isn't there");
  };
  const auto sees = [](const Node& row, const char* part) { return row.FindDeep(part)->Active(); };
  int unread = 4;
  for (const Case& mail : cases) {
    SCOPED_TRACE(mail.title);
    const bool hasGift = *mail.gift != 0;
    EXPECT_EQ(game.Text("nSystemActive/RedNum"), std::to_string(unread));
    for (const bool isRead : {false, true}) {
      const Node& row = rowOf(mail);
      for (const auto& [part, isSeen] : {std::pair{"check", !isRead},
                                         {"collect", isRead && hasGift},
                                         {"delete", isRead && !hasGift},
                                         {"unReadGift", !isRead && hasGift},
                                         {"unReadUnGift", !isRead && !hasGift},
                                         {"readGift", isRead && hasGift},
                                         {"readUnGift", isRead && !hasGift}})
        EXPECT_EQ(sees(row, part), isSeen) << part << isRead;
      const char* const button = !isRead ? "check" : hasGift ? "collect" : "delete";
      game.TapAt(Input::WorldToScreen(row.FindDeep(button)->WorldRect().Center()));
      game.Until("UIEmailCollect");
      game.Wait(0.5);
      EXPECT_EQ(game.Text("UIEmailCollect/textUp"), mail.title);
      EXPECT_THAT(game.Text("UIEmailCollect/textDown"), testing::StartsWith(mail.words));
      EXPECT_EQ(game.Sees("UIEmailCollect/collect"), hasGift);
      EXPECT_EQ(game.Sees("UIEmailCollect/delete"), !hasGift);
      EXPECT_EQ(game.Sees("UIEmailCollect/GoodItem"), hasGift);
      if (hasGift) EXPECT_EQ(game.Text("GoodItem/count"), mail.gift);
      EXPECT_FALSE(game.Sees("GoodItem/nFinish")) << "not collected";
      game.Tap("UIEmailCollect/closeBtn");
      game.Gone("UIEmailCollect");
      game.Wait(0.5);
    }
    --unread;
  }
  Changes inbox(game, "UIEmail");
  game.Tap("nCommunity");
  EXPECT_EQ(inbox.ReadNew(),
            "nSystemActive: gone\n"
            "nCommunity: gone\n"
            "showEmail: gone\n"
            "nSysDown: gone\n"
            "nSystem: there, MESSAGES\n"
            "nCommunityActive: there, FRIENDS 3\n"
            "nCommunityDown: there\n"
            "ContentCommunity: there, Join our group of players VISIT GIFT Follow us for news VISIT GIFT See our "
            "pictures VISIT GIFT\n");
  int marks = 0;
  for (const Node* const page : game.Find("ContentCommunity").Children())
    if (const Node* const mark = page->FindDeep("mj")) marks += mark->Active();
  EXPECT_EQ(game.Text("nCommunityActive/RedNum"), std::to_string(marks));
  game.Tap("ContentCommunity/join");
  game.Until("UIFBInvitePop");
  LayerManager::FindPanel("UIFBInvitePop")->CloseSelf();
  game.Gone("UIFBInvitePop");
  game.Tap("nSystem");

  // Deletes only the mails that are read and have no gift.
  game.Tap("deleteAllRead");
  game.Until("UIEmailDelete");
  game.Wait(0.5);
  game.Tap("UIEmailDelete/delete");
  game.Until([] { return Mails() == 2; });
  game.Wait(1);
  EXPECT_EQ(Rows(), "A gift for you|Welcome!|");
  EXPECT_EQ(game.Text("UIEmail/tipText"), "Number of mail: 2/300");
  EXPECT_FALSE(game.Sees("deleteAllRead"));
}

TEST_F(Inbox, AWinLeadsToItsOwnMachine) {
  Open("");
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime();
  for (const int machine : {1000, 1001})
    PlatModel::Instance().TriggerWinsList().push_back(
        PlatEvent::TriggerWin{.triggerTime = now - kDayMillis + machine, .win = 1, .themeID = machine});
  ReopenAtTheWins();
  const auto signs = Shown::Rows(game.Find("UIEmail/ContentSocial"));
  ASSERT_EQ(signs.size(), 2U);
  for (const std::size_t win : {0, 1}) {
    signs[win]->FindDeep("BtnEntry")->Get<Button>()->FireClick();
    game.Wait(0.2);
    ASSERT_TRUE(game.Sees("tipSocialFinish")) << win;
    EXPECT_NEAR(game.Find("tipSocialFinish").Position().y, signs[win]->Position().y, 1)
        << "the bubble is beside the win";
  }
  game.Tap("tipSocialFinish/BtnView");
  game.Until("ButtonSpin", 60);
  EXPECT_EQ(GameApp::Interface().GetModel<ITableModel>()->GetCurThemeId(), 1001);
}

TEST_F(Inbox, ABingoCardIsPlayedFromItsRow) {
  Open("bingo card\n");
  game.Wait(1);
  EXPECT_THAT(WordsIn(game, "normalEmail"), testing::MatchesRegex("BINGO CARD, FEATURE BET: .*, PLAY"));
}

TEST_F(Inbox, AMailDoesNotOpenAsTheInboxCloses) {
  Open("");
  game.Wait(1);
  basehall::Rsp_MailRead read;
  for (const auto& [id, mail] : GameApp::Interface().GetModel<MailModel>()->Mails) read.mailIDs.push_back(id);
  LayerManager::FindPanel("UIEmail")->CloseSelf();
  GameApp::Interface().SendEvent(RspMailReadEvent{std::move(read)});
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIEmailCollect"));
}

TEST_F(Inbox, ExpiredMailsCountUntilMidnight) {
  TriggerEvents("midnight 60\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("BtnMail");
  Send("mail ends 10\n");
  game.Wait(30);
  EXPECT_EQ(Mails(), 2U);
  game.Wait(40);
  EXPECT_EQ(Mails(), 1U);
}

TEST_F(Inbox, ACollectedGiftIsShownEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  Open("");
  game.Wait(1);
  OpenMail();
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  game.Tap("UIEmailCollect/collect");
  CollectAward();
  game.Gone("UIEmailCollect");
  EXPECT_EQ(Coins(), kFirstCoins + kWelcomeGift);
}

// The server refuses the first request. Later, a mail expires while another mail's award is shown. This award must
// stay.
TEST_F(Inbox, OnlyWhatTheServerGrantedIsShownAsWon) {
  Open("mail ends 6\nrefuse 342\n");
  game.Tap("collectAll");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(Coins(), kFirstCoins);
  game.Tap("collectAll");
  game.Until("UIAward");
  game.Until([] { return Mails() == 1; });
  EXPECT_TRUE(game.Sees("UIAward"));
  CollectAward();
  EXPECT_EQ(Rows(), "Welcome!|");
  EXPECT_EQ(Coins(), kFirstCoins + kWelcomeGift);
}

// The server gives the stamps first. Then it refuses to collect the mails, and the player tries again.
TEST_F(Inbox, StampsAreShownAfterARefusal) {
  Open("lounge 36\nrefuse 20146\nrefuse 342\n");
  for (int refusal = 0; refusal < 2; ++refusal) {
    game.Tap("collectAll");
    game.Wait(1);
    EXPECT_FALSE(game.Sees("UIAward"));
  }
  game.Tap("UIEmail/closeBtn");
  game.Gone("UIEmail");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("collectAll");
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_THAT(Reward(), testing::HasSubstr("+3"));
  EXPECT_EQ(Refused(PlatEvent::GIVING_MAIL_REWARD_INFO), 1U);
}

TEST_F(Inbox, GiftsAreShownEvenIfTheInboxClosesBeforeTheReply) {
  Open("");
  for (const char* const button : {"collectAll", "UIEmail/closeBtn"}) game.Find(button).Get<Button>()->FireClick();
  game.Until("UIAward");
  EXPECT_FALSE(game.Sees("UIEmail"));
  EXPECT_EQ(game.Text("UIAward/value"), "300,000,000");
  CollectAward();
  EXPECT_EQ(Coins(), kFirstCoins + kWelcomeGift);
}

TEST_F(Inbox, AMailShowsItsGiftOnceIfTheInboxHasClosedBehindIt) {
  Open("");
  OpenMail();
  LayerManager::FindPanel("UIEmail")->CloseSelf();
  game.Gone("UIEmail");
  game.Tap("UIEmailCollect/collect");
  CollectAward();
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The player has closed the inbox, opened it again, and opened a mail without a gift.
TEST_F(Inbox, GiftsAreShownEvenIfAnotherMailIsOpenWhenTheReplyComes) {
  InjectNetworkFaults();
  Open("lounge 36\n");
  Send("mail 0\n");
  OpenMail();
  game.Tap("UIEmailCollect/closeBtn");
  game.Gone("UIEmailCollect");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("collectAll");
  game.Tap("UIEmail/closeBtn");
  game.Gone("UIEmail");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("normalEmail/delete");
  game.Until("UIEmailCollect");
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_THAT(Reward(), testing::EndsWith("300,000,000, +3"));
}

// One mail has a pack of random stamps. The pack opens first, and the other gifts follow.
TEST_F(Inbox, GiftsArePaidEvenIfTheInboxClosesBeforeStampsAreDrawn) {
  Open("lounge 36\n");
  for (const char* const button : {"collectAll", "UIEmail/closeBtn"}) game.Find(button).Get<Button>()->FireClick();
  game.Until("UIAward");
  EXPECT_EQ(game.Text("UIAward/value"), "300,000,000");
  EXPECT_EQ(ServerValue(), kFirstCoins + kWelcomeGift);
}

// One mail has coins, and another has a pack of stamps. The program is killed while a page with their reward is open.
struct KilledInbox : CrashFixture, Inbox {
  // Returns the texts of the reward that is shown at the next start.
  std::string ShownAfterDeathIn(const std::string& page) {
    if (isFirst) {
      Player::newcomer.level = 20;  // the player has an album
      Open("lounge 36\n");
      game.Tap("collectAll");
      if (page != "UIAward") CollectAward();
      game.Until(page);
      Die();
    }
    EXPECT_TRUE(wasKilled);
    game.Tap("BtnLater");
    game.Until("UIAward", 60);
    game.Wait(2);
    const std::string reward = Reward();
    CollectAward();
    game.Until("UIStampCollectAward");
    return reward;
  }
};
TEST_F(KilledInbox, ShowsTheWholeRewardAtTheNextStart) {
  EXPECT_EQ(ShownAfterDeathIn("UIAward"), "FROM YOUR INBOX, COLLECT, 300,000,000, +3");
}
TEST_F(KilledInbox, ShowsOnlyUnseenStampsAtTheNextStart) {
  EXPECT_EQ(ShownAfterDeathIn("UIStampCollectAward"), "FROM YOUR INBOX, COLLECT, +3");
}

// The server gives the stamps, but refuses to collect the mails. The next login shows the stamps.
TEST_F(Inbox, StampsAreNotShownAgainWithTheirMail) {
  Open("lounge 36\nrefuse 342\n");
  game.Tap("collectAll");
  game.Wait(1);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward");
  game.Expect("UIAward/Title", "FROM YOUR INBOX");
  CollectAward();
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("collectAll");
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_EQ(WordsIn(game, "UIAward"), "CONGRATULATIONS, COLLECT, 300,000,000");
}

// The player logs out before the reply, which tells the stamps. The mail isn't collected yet.
TEST_F(Inbox, StampsWhoseReplyWasMissedAreShownWhenTheMailIsCollected) {
  InjectNetworkFaults();
  Open("lounge 36\n");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("collectAll");
  game.Wait(1);
  LogOut();
  game.Tap("BtnLater");
  game.Until("BtnMail");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("collectAll");
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_THAT(Reward(), testing::HasSubstr("+3"));
}

TEST_F(Inbox, AGiftIsShownAtTheNextLoginIfThePlayerLogsOutBeforeTheReply) {
  InjectNetworkFaults();
  Open("");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("collectAll");
  game.Wait(1);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/value", "300,000,000");
  CollectAward();
  EXPECT_EQ(Coins(), kFirstCoins + kWelcomeGift);
}

// The player presses COLLECT, closes the mail, and opens it again before the reply.
TEST_F(Inbox, ALateGiftIsShownEvenIfItsMailWasOpenedAgain) {
  InjectNetworkFaults();
  Open("");
  game.Wait(1);
  OpenMail();
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("UIEmailCollect/collect");
  game.Tap("UIEmailCollect/closeBtn");
  game.Gone("UIEmailCollect");
  game.Tap("normalEmail/collect");
  game.Until("UIAward");
  game.Expect("UIAward/value", "300,000,000");
  CollectAward();
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_FALSE(game.Sees("UIEmailCollect"));
}

// The reply comes while the mail is still closing behind the mail that was just opened again.
TEST_F(Inbox, AGiftIsShownOnceIfItsMailIsOpenTwice) {
  Open("");
  OpenMail();
  for (const char* const button : {"UIEmailCollect/collect", "UIEmailCollect/closeBtn", "normalEmail/collect"})
    game.Find(button).Get<Button>()->FireClick();
  CollectAward();
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(Inbox, AMailCanBeCollectedAgainAfterARefusal) {
  Open("refuse 342\n");
  OpenMail();
  game.Tap("UIEmailCollect/collect");
  game.Wait(1);
  EXPECT_TRUE(game.Find("UIEmailCollect/collect").Get<Button>()->Interactable());
}

// Two mails have stamps. The request to collect the first one is lost, and the player goes on with the second one.
TEST_F(Inbox, AMailWhoseRequestWasLostIsNotCollectedWithTheNextOne) {
  InjectNetworkFaults();
  Open("lounge 60\n");
  Time::SetWallMillis(Time::WallMillis() + kDayMillis);
  Send("lounge 60\n");
  const auto collect = [this] {
    OpenMail();
    game.Expect("UIEmailCollect/textUp", "Lounge");
    game.Tap("UIEmailCollect/collect");
  };
  plan = {.trouble = NetworkFault::Dead, .frame = 2};  // the reply with the mail's goods
  collect();
  game.Wait(60);
  game.Tap("UIEmailCollect/closeBtn");
  game.Gone("UIEmailCollect");
  collect();
  for (const char* const reward : {"CONGRATULATIONS, COLLECT, +3", "CONGRATULATIONS, COLLECT, 300,000,000, +3"}) {
    game.Until("UIAward");
    game.Wait(2);
    EXPECT_EQ(Reward(), reward);
    CollectAward();
    game.Gone("UIEmailCollect");
    if (game.Sees("collectAll")) game.Tap("collectAll");
  }
}

// Two mails have stamps. The player collects one of them, and then all, before the first reply.
TEST_F(Inbox, LateStampsOfTwoRequestsAreShownTogether) {
  InjectNetworkFaults();
  Open("lounge 60\n");
  Time::SetWallMillis(Time::WallMillis() + kDayMillis);
  Send("lounge 60\n");
  OpenMail();
  game.Expect("UIEmailCollect/textUp", "Lounge");
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Tap("UIEmailCollect/collect");
  game.Tap("UIEmailCollect/closeBtn");
  game.Gone("UIEmailCollect");
  game.Tap("collectAll");
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_THAT(Reward(), testing::EndsWith(", +6"));
}

// The bubble says whether the win can be collected yet. The bubble must close as soon as that changes.
TEST_F(Inbox, ABubbleBesideAWinClosesWithIt) {
  constexpr std::int64_t kDuration = Define::C_Common::SocialProgressWait, kTimeLeft = 6'000;
  Open("");
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime();
  PlatModel::Instance().TriggerWinsList().push_back(
      PlatEvent::TriggerWin{.triggerTime = now - kDuration + kTimeLeft, .win = 1, .themeID = 1000});
  ReopenAtTheWins();
  game.Tap("UIEmailItemSocial/BtnEntry");
  EXPECT_TRUE(game.Sees("tipSocialProgress"));
  EXPECT_FALSE(game.Sees("nSocialDown/Empty"));
  EXPECT_EQ(game.Text("lState"), "Your table is still playing.");
  Changes inbox(game, "UIEmail");
  game.Wait(7);
  EXPECT_EQ(inbox.ReadNew(),
            "nProgress: gone\n"
            "collectAllSocialGrey: gone\n"
            "tipSocialProgress: gone\n"
            "lState: Your table is still playing. -> Your win is ready!\n"
            "collectAllSocial: there, COLLECT ALL\n");
  game.Tap("UIEmailItemSocial/BtnEntry");
  EXPECT_EQ(inbox.ReadNew(), "tipSocialFinish: there,  VIEW COLLECT\n");
  game.Tap("collectAllSocial");
  game.Wait(2);
  EXPECT_EQ(inbox.ReadNew(), "tipSocialFinish: gone\n");
}

}  // namespace

#include "api/constants.h"
#include "api/game_app.h"
#include "api/mail.h"
#include "api/server_clock.h"
#include "api/tables_model.h"
#include "api/user.h"
#include "engine/folders.h"
#include "game_fixture.h"
#include "protocol/PlatData/clubs.msg.h"

namespace {

struct Inbox : WholeGame {
  void Open(const std::string& events) {
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("BtnMail");
    Send(events);
    game.Tap("BtnMail");
    game.Until("UIEmail");
  }
  void Send(const std::string& events) {
    ReplaceFile(Folders::Persistent() + "/next_events.txt", events);
    game.Wait(1.5);
  }
  void Collect() {
    game.Until("UIAward");
    game.Wait(0.5);
    game.Tap("BtnCollect");
    game.Gone("UIAward");
  }
  static std::int64_t Coins() { return GameApp::Interface().GetModel<IUserModel>()->Gold(); }
  static std::size_t Mails() { return GameApp::Interface().GetModel<IMailModel>()->Mails.Size(); }
  // Titles from the top of the list on.
  std::string Rows() {
    std::string rows;
    for (const Node* row : game.Find("showEmail/Rows").Children())
      rows += row->FindDeep("textUp")->Get<Text>()->GetText() + "|";
    return rows;
  }
  static constexpr std::int64_t kBefore = 1'000'000, kWelcome = 300'000;
};

TEST_F(Inbox, AMailIsReadCollectedAndDeleted) {
  Open("");
  game.Expect("normalEmail/lGift", "300M coins");
  game.Tap("normalEmail/check");
  game.Until("UIEmailCollect");
  game.Wait(0.5);
  game.Tap("UIEmailCollect/collect");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kWelcome);
  EXPECT_FALSE(game.Sees("normalEmail/lGift"));
  game.Gone("UIEmailCollect");
  EXPECT_FALSE(game.Sees("UIEmail/collectAll"));
  game.Tap("deleteAllRead");
  game.Until("UIEmailDelete");
  game.Wait(0.5);
  game.Tap("UIEmailDelete/delete");
  game.Until([] { return Mails() == 0; });
  game.Wait(1);
  EXPECT_EQ(Rows(), "");
  EXPECT_EQ(failures, std::vector<std::string>{});
}

TEST_F(Inbox, AllGiftsComeTogetherAndWhatWaitsStandsOnTop) {
  Open("mail 300000\nmail 0\n");
  game.Tap("collectAll");
  Collect();
  EXPECT_EQ(Coins(), kBefore + kWelcome + 300'000);
  EXPECT_THAT(Rows(), testing::StartsWith("News|"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// One runs out while another one's award is on the screen, and the server refuses a collect: nobody is told of coins
// that he didn't get, and nothing closes.
TEST_F(Inbox, OnlyWhatTheServerGrantedIsShownAsWon) {
  Open("mail ends 6\nrefuse 342\n");
  game.Tap("collectAll");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(Coins(), kBefore);
  game.Tap("collectAll");
  game.Until("UIAward");
  game.Until([] { return Mails() == 1; });
  EXPECT_TRUE(game.Sees("UIAward"));
  Collect();
  EXPECT_EQ(Rows(), "Welcome!|");
  EXPECT_EQ(Coins(), kBefore + kWelcome);
  EXPECT_EQ(failures, std::vector<std::string>{});
}

// What he can do with a win stands beside it, and goes with it.
TEST_F(Inbox, ABubbleBesideAWinDoesNotOutliveIt) {
  constexpr std::int64_t kLasts = Define::C_Common::SocialProgressWait, kLeft = 6'000;
  Open("");
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime();
  GameApp::Interface().GetModel<ITablesModel>()->TriggerWinsList().push_back(
      PlatEvent::TriggerWin{.triggerTime = now - kLasts + kLeft, .win = 1, .themeID = 1000});
  game.Tap("UIEmail/closeBtn");
  game.Gone("UIEmail");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("nSocial");
  game.Wait(0.5);
  game.Tap("UIEmailItemSocial/BtnEntry");
  EXPECT_TRUE(game.Sees("tipSocialProgress"));
  game.Wait(7);
  EXPECT_FALSE(game.Sees("tipSocialProgress")) << "it is ready by now";
  game.Tap("UIEmailItemSocial/BtnEntry");
  EXPECT_TRUE(game.Sees("tipSocialFinish"));
  game.Tap("collectAllSocial");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("tipSocialFinish"));
  EXPECT_EQ(failures, std::vector<std::string>{});
}

}  // namespace

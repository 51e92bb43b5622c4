#include <nlohmann/json.hpp>

#include "api/game_app.h"
#include "api/user.h"
#include "engine/application.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "flight.h"
#include "game_fixture.h"
#include "gateway/player.h"

namespace {

struct Invites : GameFixture {
  Invites() { game.balance.isExact = game.numbers.countsCoins = true; }
  static constexpr std::int64_t kFirstCoins = 1'000'000;
};

TEST_F(Invites, AnInvitationLinkPaysItsCoins) {
  LogIn("invited 20000\n");
  game.Until("UIFBInviteAward");
  EXPECT_EQ(game.Text("ShuZi"), "20,000,000");
  EXPECT_EQ(Coins(), kFirstCoins + 20'000);
  game.Wait(0.5);
  const Rect button = game.Find("AnNiu").WorldRect();
  game.Tap("AnNiu");
  EXPECT_TRUE(button.Contains(Flight(game, "Effect/pbCoin/1").from)) << "coins fly from the button to the balance";
  game.Gone("UIFBInviteAward");
  game.Expect("GlodValue", "1,020,000,000");
}

TEST_F(Invites, AVisitToTheSupportPageIsRewardedOnce) {
  AllowOffers({40});
  LogIn("bought 100\n");
  game.Until("GameEntry_1000");
  game.Until("UIVVipInvite");
  game.Wait(0.5);
  for (const bool isFirst : {true, false}) {
    EXPECT_EQ(game.Sees("spFlag"), isFirst);
    game.Tap("UIVVipInvite/BtnCollect");
    game.Until("PhonePage");
    game.Tap("PhonePage/BtnClose");
    game.Wait(1);
    EXPECT_EQ(game.Sees("UIAward"), isFirst);
    if (isFirst) CollectAward();
  }
  EXPECT_EQ(Coins(), kFirstCoins + 300'000);
  game.Tap("UIVVipInvite/BtnClose");
  game.Gone("UIVVipInvite");
  TapLobbyButton("VVipInvite");
  game.Until("UIVVipInvite");
}

// The inbox's community pages are rewarded after a visit. Pausing the app with the inbox open is no visit.
TEST_F(Invites, AVisitedPageLosesItsMarkAndOthersKeepTheirs) {
  Player::newcomer.clientSt |= 0xff << 6;  // many other hints are marked as seen
  LogIn("");
  game.Until("BtnMail");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  Application::SetPaused(true);
  Application::SetPaused(false);
  game.Tap("nCommunity");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIAward"));
  const auto marks = [this] {
    int count = 0;
    for (const Node* page : game.Find("ContentCommunity").Children()) count += page->Find("mj")->Active();
    return count;
  };
  EXPECT_EQ(marks(), 3);
  Node* const second = game.Find("ContentCommunity").Child(1);
  second->name = "Second";
  game.Tap("Second/join");
  game.Until("PhonePage");
  game.Tap("PhonePage/BtnClose");
  CollectAward();
  game.Until([&] { return marks() == 2; });
}

TEST_F(Invites, ACommunityPageIsOpenedByItsAddress) {
  constexpr int kOpenApp = 1121;
  std::vector<std::string> opened;
  NativeLayer::SetAction(kOpenApp, [&](const NativeCall& call) {
    opened.push_back(nlohmann::json::parse(call.text)["url"]);
    return "";
  });
  LogIn("");
  game.Until("BtnMail");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Tap("nCommunity");
  game.Wait(1);
  const auto& pages = game.Find("ContentCommunity").Children();
  for (std::size_t i = 0; i < pages.size(); ++i) {
    pages[i]->name = "Page" + std::to_string(i);
    game.Tap("Page" + std::to_string(i) + "/join");
    if (i > 0) continue;
    game.Until("UIFBInvitePop");
    game.Wait(0.5);
    game.Tap("btn_join");
    game.Gone("UIFBInvitePop");
  }
  EXPECT_THAT(opened, testing::ElementsAre(testing::EndsWith("/players"), testing::EndsWith("/facebook"),
                                           testing::EndsWith("/instagram")));
}

}  // namespace

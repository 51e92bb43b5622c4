#include "api/game_app.h"
#include "api/user.h"
#include "base/texts.h"
#include "changes.h"
#include "crash_fixture.h"
#include "engine/folders.h"
#include "engine/ui.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "network_faults.h"
#include "protocol/PlatData/rewards.msg.h"
#include "shown.h"
#include "ui/popup/unseen_rewards.h"
#include "words_in.h"

namespace {

struct Vip : GameFixture {
  void Open(const std::string& events) {
    LogIn(events);
    game.Tap("btn_vip");
    game.Until("UINewVipInfo");
  }
  void LogIn(const std::string& events) {
    GameFixture::LogIn(events);
    game.Until("btn_vip");
  }
  void Collect(const char* button) {
    game.Tap(button);
    CollectAward();
  }
  // The VIP tiers on screen: on the lobby's button, the VIP page, and the news of a new tier.
  std::vector<std::string> Signs() {
    std::vector<std::string> tiers;
    for (const char* const sign : {"UILobby/Vip", "UINewVipInfo/nVip", "UIVipLvUp/Icon"})
      if (game.Sees(sign))
        for (const Image* const image : game.Find(sign).GetAllBelow<Image>())
          if (image->sprite && std::isdigit(image->sprite->name[0])) tiers.push_back(image->sprite->name);
    return tiers;
  }
};

TEST_F(Vip, EachTierGivesItsGiftsOnce) {
  Open("vip 3 3725\n");
  EXPECT_EQ(game.Text("Exp"), "3725/8000");
  EXPECT_EQ(game.Text("lRecharge"), "Recharge $43 more to unlock VIP 4");
  EXPECT_NEAR(double(Shown::Fill(game.Find("UINewVipInfo"), "vipPro")), 100 * 3725 / 8000., 1);
  EXPECT_EQ(Signs(), (std::vector<std::string>{"3", "3"}));
  Changes page(game, "UINewVipInfo");
  Collect("BtnAward");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "BtnAward: usable -> off\n"
            "BtnAward/Text: COLLECT -> COLLECTED\n");
  Collect("BtnUpAward");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "Tier3/RedTips: gone\n"
            "BtnUpAward: usable -> off\n"
            "BtnUpAward/Text: COLLECT -> COLLECTED\n");
  EXPECT_EQ(Coins(), 1'000'000 + 300'000 + 450'000);
  struct Tier {
    const char *name, *weekly, *welcome;
  };
  for (const auto& [name, weekly, welcome] :
       {Tier{"Tier3", "COLLECTED", "COLLECTED"}, {"Tier2", "COLLECTED", "COLLECT"}, {"Tier4", "UNLOCK", "UNLOCK"}}) {
    game.Tap(name);
    game.Wait(0.2);
    EXPECT_EQ(game.Text("BtnAward"), weekly) << name;
    EXPECT_EQ(game.Text("BtnUpAward"), welcome) << name;
  }
}

TEST_F(Vip, EachTierShowsItsBenefits) {
  Open("vip 3 3725\n");
  EXPECT_EQ(game.Text("lCurVip"), "MY TIER: VIP 3");
  const auto benefits = [this] {
    std::string all = game.Text("lVipTip") + ":";
    for (int row = 0; row < 7; ++row) {
      const Node& benefit = game.Find("UINewVipInfo/b" + std::to_string(row));
      all += " " + (FindElement(benefit, "Lock")->ActiveSelf() ? Shown::Words(benefit, "LockLv")
                                                               : Shown::Words(benefit, "Mult"));
    }
    for (const std::string gift : {"itemAward", "itemUpAward"})
      all += " " + game.Text("UINewVipInfo/" + gift + "/c0/Count");
    return all;
  };
  EXPECT_EQ(benefits(), "VIP 3 Benefits: 1.15x 1.3x 1.3x 1.3x 1.15x 1.15x +1 300M 450M");
  game.Tap("Tier4");
  game.Wait(0.2);
  EXPECT_EQ(benefits(), "VIP 4 Benefits: 1.2x 1.4x 1.4x 1.4x 1.2x 1.2x +1 360M 600M");
  game.Tap("Tier1");
  game.Wait(0.2);
  EXPECT_EQ(benefits(), "VIP 1 Benefits: 1.05x 1.1x 1.1x 1.1x 1.05x 1.05x UNLOCK AT VIP 2 180M 150M");
  Changes page(game, "UINewVipInfo");
  game.Tap("b1/Info");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "nUnLockTip2: there, Earn extra coins\n"
            "with store bonuses.\n");
  float above = game.Find("b0").WorldRect().Top() + 1'000;
  for (int row = 0; const char* const about :
                    {"same price", "store bonuses", "Level up", "bonus games", "challenges", "club points", "Royal"}) {
    game.Find("UINewVipInfo/b" + std::to_string(row++)).FindDeep("Info")->Get<Button>()->FireClick();
    game.Wait(1);
    EXPECT_THAT(game.Text("nUnLockTip2/lTip"), testing::HasSubstr(about));
    const float now = game.Find("nUnLockTip2").WorldRect().Center().y;
    EXPECT_LT(now, above) << "beside its row: " << about;
    above = now;
  }
  game.Tap("BtnDetail");
  game.Until("UINewVipIntroduce");
  game.Wait(1);
  const auto expectTable = [this](int from, int to) {
    int tier = from;
    for (const Node* const row : game.Find("UINewVipIntroduce/Table").Children()) {
      if (!row->ActiveSelf()) continue;
      EXPECT_EQ(Shown::Words(*row, "lVip"), std::to_string(tier));
      EXPECT_EQ(Shown::Marks(*row, {"Select"}), tier == 3 ? "Select " : "") << tier;
      std::string all;
      for (const Node* const cell : FindElement(*row, "nTip")->Children()) all += cell->Get<Text>()->GetText() + " ";
      const std::string little = TextOf(1 + tier / 20.0) + "x ", more = TextOf(1 + tier / 10.0) + "x ";
      EXPECT_EQ(all, little + more + more + more + little + little + (tier < 2 ? "- " : "+1 ")) << tier;
      ++tier;
    }
    EXPECT_EQ(tier, to + 1);
  };
  expectTable(0, 8);
  game.Tap("UINewVipIntroduce/Down");
  game.Wait(0.5);
  expectTable(9, 11);
  EXPECT_FALSE(game.Sees("UINewVipIntroduce/Down"));
  game.Tap("UINewVipIntroduce/Up");
  EXPECT_FALSE(game.Sees("UINewVipIntroduce/Up"));
}

TEST_F(Vip, AGiftIsShownEvenIfThePageClosesBeforeTheReply) {
  Open("vip 3 3725\n");
  game.Wait(1);
  for (const char* button : {"BtnAward", "BtnClose"}) game.Find(button).Get<Button>()->FireClick();
  game.Gone("UINewVipInfo");
  CollectAward();
  game.Wait(3);
  EXPECT_EQ(Coins(), 1'000'000 + 300'000);
  EXPECT_EQ(game.Text("GlodValue"), "1,300,000,000");
}

TEST_F(Vip, EachGiftIsCollectedOnce) {
  Open("vip 3 3725\n");
  for (const char* const button : {"BtnAward", "BtnUpAward"}) {
    game.Wait(1);
    game.Tap(button);
    CollectAward();
    EXPECT_EQ(game.Text(button), "COLLECTED");
  }
}

// Both replies come at the same time. The program is killed while the player looks at the first gift. Another feature's
// reward is unseen, too.
struct KilledVip : CrashFixture, Vip {};
TEST_F(KilledVip, TheGiftBehindAnotherOneIsShownAtTheNextLogin) {
  if (isFirst) {
    InjectNetworkFaults();
    Open("vip 3 3725\n");
    UnseenRewards::Keep("WISH GEM", PlatEvent::RewardInfo{.coin = 1000});
    plan = {.trouble = NetworkFault::Late, .frame = 1};
    game.Tap("BtnAward");
    game.Tap("BtnUpAward");
    game.Until("UIAward");
    game.Expect("UIAward/value", "300,000,000");
    Die();
  }
  ASSERT_TRUE(wasKilled);
  game.Tap("BtnLater");
  for (const char* const coins : {"1,000,000", "450,000,000"}) {
    game.Until("UIAward", 60);
    game.Expect("UIAward/value", coins);
    CollectAward();
  }
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
  EXPECT_EQ(game.Text("GlodValue"), "1,750,000,000");
}

TEST_F(Vip, AHigherTierIsShownAboveTheOpenPage) {
  Open("vip 8 250000\n");
  game.Wait(1);
  Changes page(game, "UINewVipInfo"), top(game, "UILobbyTop");
  TriggerEvents("vip 9 500000\n");
  game.Until([this] { return game.Text("lVipTip") == "VIP 9 Benefits"; });
  game.Until("UIVipLvUp");
  game.Wait(1.5);
  EXPECT_EQ(Signs(), (std::vector<std::string>{"9", "9", "9"}));
  game.Tap("UIVipLvUp/Button");
  game.Gone("UIVipLvUp");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "Tier8/BtnItem/Chosen: gone\n"
            "spVip: 8 -> 9\n"
            "lCurVip: MY TIER: VIP 8 -> MY TIER: VIP 9\n"
            "Exp: 250000/500000 -> 500000/1000000\n"
            "lRecharge: Recharge $2500 more to unlock VIP 9 -> Recharge $5000 more to unlock VIP 10\n"
            "Tier9/BtnItem/Chosen: there\n"
            "Tier9/RedTips: there\n"
            "lVipTip: VIP 8 Benefits -> VIP 9 Benefits\n"
            "b0/Mult: 1.4x -> 1.45x\n"
            "b1/Mult: 1.8x -> 1.9x\n"
            "b2/Mult: 1.8x -> 1.9x\n"
            "b3/Mult: 1.8x -> 1.9x\n"
            "b4/Mult: 1.4x -> 1.45x\n"
            "b5/Mult: 1.4x -> 1.45x\n"
            "itemAward/c0/Count: 900M -> 1.2B\n"
            "itemUpAward/c0/Count: 4B -> 6B\n");
  EXPECT_EQ(top.ReadNew(),
            "VipIcon: 8 -> 9\n"
            "VipValue: VIP 8 -> VIP 9\n");
  game.Tap("BtnDetail");
  game.Until("UINewVipIntroduce");
  EXPECT_EQ(game.Text("Table/lVip"), "9") << "the first tier of the second page";
}

TEST_F(Vip, ANewTierUnseenAtLogoutIsShownAtTheNextLogin) {
  LogIn("vip 3 3725\n");
  game.Wait(2);
  TriggerEvents("vip 4 8000\n");
  game.Until([this] { return game.Text("UILobbyTop/VipValue") == "VIP 4"; });
  LogOut();
  for (const bool isNews : {true, false}) {
    game.Tap("BtnLater");
    game.Until("btn_vip");
    game.Wait(7);  // a new tier is shown some seconds after the login
    ASSERT_EQ(game.Sees("UIVipLvUp"), isNews);
    if (isNews) game.Tap("UIVipLvUp/Button");
    game.Gone("UIVipLvUp");
    LogOut();
  }
}

TEST_F(Vip, NothingIsBeyondTheHighestTier) {
  Open("vip 11 9000000\n");
  EXPECT_EQ(game.Text("Exp"), "9000000");
  EXPECT_EQ(game.Text("lRecharge"), "You’ve Reached the Highest VIP Level!");
  game.Wait(0.5);
  EXPECT_TRUE(game.Find("ScrollViewLeft").WorldRect().Contains(game.Find("Tier11").WorldRect().Center()));
  game.Tap("BtnDetail");
  game.Until("UINewVipIntroduce");
  EXPECT_EQ(game.Text("Table/lVip"), "9") << "the player's tier is on the second page";
  game.Tap("UINewVipIntroduce/Back");
  game.Gone("UINewVipIntroduce");
  game.Tap("BtnRecharge");
  game.Until("UILobbyShop/VipExp");
  EXPECT_EQ(WordsIn(game, "UILobbyShop/Tier"), "9000000, Highest VIP Level!");
  EXPECT_EQ(Shown::Fill(game.Find("UILobbyShop"), "VipFill"), 100);
}

TEST_F(Vip, TheFirstSchemeHasItsOwnScreens) {
  LogIn("vip 3 3725 0\n");
  game.Tap("btn_vip");
  game.Until("UIVipInfo");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("Exp"), "3725/8000");
  EXPECT_EQ(game.Text("Benefit0/Mult"), "1.15x");
  game.Tap("Tier9");
  EXPECT_EQ(game.Text("Benefit0/Mult"), "1.45x");
  Changes page(game, "UIVipInfo");
  game.Tap("Tier2");
  EXPECT_EQ(page.ReadNew(),
            "Tier9/Chosen: gone\n"
            "Tier2/Chosen: there\n"
            "Benefit0/Mult: 1.45x -> 1.1x\n"
            "Benefit1/Mult: 1.9x -> 1.2x\n"
            "Benefit2/Mult: 1.45x -> 1.1x\n"
            "Benefit3/Mult: 1.9x -> 1.2x\n"
            "Benefit4/Mult: 1.45x -> 1.1x\n");
  game.Tap("Benefit3/Info");
  game.Until("UIVipIntroduce");
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("Page2"));
  game.Tap("UIVipIntroduce/Left");
  EXPECT_TRUE(game.Sees("Page1"));
  EXPECT_FALSE(game.Sees("UIVipIntroduce/Left")) << "page 0 is switched off in the configuration";
  for (int page = 1; page < 5; ++page) {
    EXPECT_TRUE(game.Sees("Page" + std::to_string(page)));
    EXPECT_EQ(game.Sees("UIVipIntroduce/Right"), page < 4);
    if (page < 4) game.Tap("UIVipIntroduce/Right");
  }
  game.Tap("UIVipIntroduce/CloseBtn");
  game.Gone("UIVipIntroduce");
  for (const auto& [button, explained] :
       {std::pair("Benefit1/Info", "Page1"), {"Benefit4/Info", "Page3"}, {"LvBtn", "Page4"}}) {
    game.Tap(button);
    game.Until("UIVipIntroduce");
    game.Wait(0.5);
    EXPECT_TRUE(game.Sees(explained)) << button;
    game.Tap("UIVipIntroduce/CloseBtn");
    game.Gone("UIVipIntroduce");
  }
  page.ReadNew();
  TriggerEvents("vip 4 8000 0\n");
  game.Wait(2);
  EXPECT_EQ(page.ReadNew(),
            "Tier2/Chosen: gone\n"
            "CurVip: 3 -> 4\n"
            "Mask: 47% -> 40%\n"
            "Exp: 3725/8000 -> 8000/20000\n"
            "Tier4/Chosen: there\n"
            "Benefit0/Mult: 1.1x -> 1.2x\n"
            "Benefit1/Mult: 1.2x -> 1.4x\n"
            "Benefit2/Mult: 1.1x -> 1.2x\n"
            "Benefit3/Mult: 1.2x -> 1.4x\n"
            "Benefit4/Mult: 1.1x -> 1.2x\n");
}

TEST_F(Vip, PlayersOfTheFirstSchemeAreToldOfTheNewerOne) {
  AllowOffers({35});
  Player::newcomer.clientSt = 0;
  LogIn("vip group 1\n");
  game.Tap("btn_vip");
  game.Until("UIVipInfo");
  TriggerEvents("age 8\n");
  LogOut();
  game.Tap("BtnLater");
  game.Until("btn_vip");
  game.Until("UINewVipTip");
  game.Wait(0.5);
  game.Tap("UINewVipTip/BtnGo");
  game.Until("UINewVipInfo");
}

}  // namespace

#include "api/active.h"
#include "api/auto_spin.h"
#include "api/bets.h"
#include "api/game_app.h"
#include "api/lobby_panels.h"
#include "api/machine.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/slot.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/input.h"
#include "engine/ui/graphic.h"
#include "framework/ui_kit.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "shown.h"
#include "slot/events/auto_play.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

struct Lounge : GameFixture {
  void CloseTheWelcome() {
    game.Until("UILoungeFull");
    game.Wait(0.5);
    game.Tap("UILoungeFull/BtnGo");
    game.Until("UILoungeMain");
    game.Tap("UILoungeMain/btn_close");
    game.Gone("UILoungeFull");
  }
  void Choose(const char* table) {
    game.Until("UILoungeSelect");
    game.Wait(0.5);
    game.Tap(table);
    game.Until([] { return MaxBet() > 0; });
    game.Until("ButtonSpin");
    game.Wait(1);
  }
  void LogInAs(const char* userID) {
    LogOut();
    SetGuest(userID);
    game.Tap("BtnLater");
    game.Until("GameEntry_1000");
    game.Wait(10);
  }
  static std::int64_t MaxBet() { return GameApp::Interface().GetSystem<IBetSystem>()->GetMaxBet(); }
  // Returns the pictures of the lobby's background and bars.
  static std::set<const SpriteArt*> Grounds() {
    std::set<const SpriteArt*> grounds;
    for (const Image* const image : UIKit::GetPanel("UILobby")->node->GetAllBelow<Image>())
      if (image->sprite && image->sprite->name.starts_with("lobby_")) grounds.insert(image->sprite->art.get());
    return grounds;
  }
  Lounge() { Player::newcomer.level = 46; }
};

TEST_F(Lounge, AMemberMayBetMoreAtItsTables) {
  Player::newcomer.coins = 40'000'000;
  LogIn("lounge 36\n");
  CloseTheWelcome();
  game.Tap("GameEntry_1000/BtnEntry");
  Choose("nCardLounge/BtnSelect");
  EXPECT_EQ(MaxBet(), 3'000'000);
  game.Tap("ButtonMaxBet");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("SuperBet/Effect_SuperBet"));
  SpinOnce(game);
  EXPECT_EQ(failures, std::vector<std::string>{}) << "the server accepts that bet";
}

TEST_F(Lounge, ANormalTableAnnouncesNoNewHighestBet) {
  LogIn("lounge 36\n");
  CloseTheWelcome();
  game.Tap("GameEntry_1000/BtnEntry");
  Choose("nCardLounge/BtnSelect");
  const std::int64_t most = MaxBet();
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Wait(3);
  game.Tap("GameEntry_1000/BtnEntry");
  Choose("nCardNormal/BtnSelect");
  EXPECT_LT(MaxBet(), most);
  EXPECT_FALSE(GameApp::Interface().GetModel<ISlotGameModel>()->IsMaxBetChange);
}

TEST_F(Lounge, TheWelcomeAtAMachineIsNotRepeatedInTheLobby) {
  EnterAMachine("");
  TriggerEvents("points 1020\n");
  game.Wait(2);
  game.Tap("ButtonSpin");
  CloseTheWelcome();
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Wait(6);
  EXPECT_FALSE(game.Sees("UILoungeFull"));
}

TEST_F(Lounge, AnUnreadWelcomeIsShownAtTheNextLogin) {
  LogIn("lounge 36\n");
  game.Until("UILoungeFull");
  LogOut();
  game.Tap("BtnLater");
  CloseTheWelcome();
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(6);
  EXPECT_FALSE(game.Sees("UILoungeFull"));
}

// A player logs out while a page about the lounge card is open. The next player must not see this page.
TEST_F(Lounge, NewsOfACardAreNotShownToAnotherPlayer) {
  LogIn("lounge ends 12\n");
  CloseTheWelcome();
  game.Until("UILoungeExpire");
  LogInAs("777");
  EXPECT_FALSE(game.Sees("UILoungeExpire"));
  TriggerEvents("points 1020\n");
  game.Wait(2);
  LogInAs("778");
  EXPECT_FALSE(game.Sees("UILoungeFull"));
}

TEST_F(Lounge, ACardUnlocksTheDreamTownEvenIfTheNoticeIsLost) {
  InjectNetworkFaults();
  Player::newcomer.level = 25;
  LogIn("");
  game.Until("BuildDream/BtnItem/Lock", 60);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  TriggerEvents("lounge 36\n");
  game.Gone("BuildDream/BtnItem/Lock");
}

// The lounge has places for two cards. The player has one card, and a full bar of points brings the second.
TEST_F(Lounge, AFullBarFillsTheSecondPlace) {
  InjectNetworkFaults();
  LogIn("lounge 36\npoints 1100\n");
  game.Until("UILoungeFull");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UILoungeFull/lLeftTime"), "3 Days");
  game.Tap("UILoungeFull/BtnGo");
  game.Until("UILoungeMain");
  EXPECT_EQ(game.Text("UILoungeMain/fillTx"), "100/1000");
  EXPECT_EQ(game.Text("UILoungeMain/cardtime"), "2 Days");
  EXPECT_EQ(game.Text("UILoungeMain/secondTx"), "1 Day");
  game.Tap("UILoungeMain/btn_close");
  game.Gone("UILoungeFull");
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Wait(1);
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  for (int press = 0; press < 2; ++press) {  // presses the button again before the first reply
    game.TapAt(Input::WorldToScreen(game.Find("collectAll").WorldRect().Center()));
    game.Wait(0.5);
  }
  CollectAward();
  game.Until("UIStampCollectAward");
}

TEST_F(Lounge, SavedPointsBringACardAtTheNextLogin) {
  LogIn("lounge 36\npoints 3100\n");
  CloseTheWelcome();
  LogOut();
  Time::SetWallMillis(Time::WallMillis() + 5 * kDayMillis);
  TriggerEvents("signed 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("UILoungeFull", 60);
  game.Wait(0.5);
  game.Tap("UILoungeFull/BtnGo");
  game.Until("UILoungeMain");
  EXPECT_EQ(game.Text("UILoungeMain/fillTx"), "100/1000");
  EXPECT_EQ(game.Text("UILoungeMain/cardtime"), "1 Day");
  EXPECT_TRUE(game.Sees("UILoungeMain/secondTx"));
}

// Members get their stamps by a separate mail.
TEST_F(Lounge, AMembersStampsAreShownWhenTheirMailIsCollected) {
  LogIn("lounge 36\n");
  CloseTheWelcome();
  game.Tap("BtnMail");
  game.Until("UIEmail");
  game.Wait(1);
  for (const Node* const row : Shown::Rows(game.Find("showEmail/Rows")))
    if (Shown::Words(*row, "textUp") == "Lounge") row->FindDeep("check")->Get<Button>()->FireClick();
  game.Until("UIEmailCollect");
  game.Wait(0.5);
  game.Tap("UIEmailCollect/collect");
  game.Until("UIStampCollectAward", 10);
}

TEST_F(Lounge, ALobbyBonusPaysTheSharesThatItShows) {
  const auto shown = [this](const char* text) {
    std::string amount = game.Text(text);
    std::erase(amount, ',');
    return std::stoll(amount) / 1000;
  };
  LogIn("lounge 36\nleague 3 9\nvip 3 3725\n");
  CloseTheWelcome();
  game.Tap("btn_bonus");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UILobbyBonus/nAdd"), "LOUNGE SPECIAL = 50% MORE COINS! ");
  EXPECT_EQ(game.Text("UILobbyBonus/lLeftTime"), "1 Day left");
  game.Tap("btn_gold");
  game.Until("UILobbyBonusReward/collect");
  game.Wait(0.5);
  const std::int64_t before = Coins(), total = shown("UILobbyBonusReward/textNum");
  EXPECT_EQ(shown("loungeReward"), shown("baseReward") / 2);
  EXPECT_EQ(game.Text("vipAdd") + game.Text("rankAdd") + game.Text("loungeAdd"), "+ 30%+ 16%+ 50%");
  EXPECT_EQ(shown("baseReward") + shown("vipReward") + shown("rankReward") + shown("loungeReward"), total);
  game.Tap("UILobbyBonusReward/collect");
  game.Gone("UILobbyBonusReward");
  EXPECT_EQ(Coins(), before + total);
  // The shown balance grows only when the coins have flown to it.
  game.Until([&] { return shown("GlodValue") == Coins(); }, 5);
}

TEST_F(Lounge, ItsPagesTellHowToGetInAndWhatItBrings) {
  const ExpectSounds all{"Loungebgm"};
  LogIn("points 250\n");
  game.Until("GameEntry_1000");
  TapLobbyButton("Lounge");
  game.Until("UILoungeMain");
  game.Wait(1);
  const auto cards = [this] {
    return Shown::Marks(game.Find("UILoungeMain/Cards"), {"card_0", "Effect_suo", "timeNode", "card_1"});
  };
  EXPECT_EQ(game.Text("UILoungeMain/fillTx"), "250/1000");
  EXPECT_EQ(cards(), "Effect_suo ");
  game.Tap("benefit_1");
  game.Wait(0.2);
  EXPECT_EQ(game.Text("TipTx"), "LOUNGE MEMBER BENEFITS.");
  game.Gone("TipTx");
  game.Tap("btn_getpoint");
  game.Until("UILoungeGetPoint");
  game.Wait(1);
  const std::pair<const char*, const char*> ways[] = {
      {"Every 50 counted spins", "≤20"},   {"Reach levels ending in 0", "≤50"}, {"Get your UNLIMITED WHEEL", "30"},
      {"Get your SUPER SLOT BONUS", "30"}, {"Get your HUGE BONUS", "15"},       {"Get your BIG BONUS", "10"},
      {"Get your STORE GIFT", "10"}};
  const auto rows = game.Find("UILoungeGetPoint/Ways").Children();
  ASSERT_EQ(rows.size(), std::size(ways));
  for (std::size_t i = 0; i < rows.size(); ++i) {
    EXPECT_EQ(Shown::Words(*rows[i], "info"), ways[i].first);
    EXPECT_EQ(Shown::Words(*rows[i], "pointTx"), ways[i].second);
    EXPECT_EQ(Shown::Marks(*rows[i],
                           {"icon/1", "icon/2", "icon/3", "icon/4", "icon/5", "icon/6", "icon/7", "proBG", "btn_info"}),
              "icon/" + std::to_string(i + 1) +
                  (i == 0   ? " proBG btn_info "
                   : i == 1 ? " btn_info "
                            : " "));
  }
  EXPECT_EQ(game.Text("UILoungeGetPoint/fillTx"), "0/50");
  for (const int way : {0, 1, 0}) {
    FindElement(*rows[std::size_t(way)], "btn_info")->Get<Button>()->FireClick();
    game.Wait(0.2);
    EXPECT_THAT(game.Text("pointInfoTip/Text"),
                testing::HasSubstr(way == 0 ? "at least 100,000,000 Coins" : "levels ending in 0"));
  }
  const auto tabs = [this] {
    return Shown::Marks(game.Find("UILoungeGetPoint"),
                        {"btn_play/show", "btn_play/hide", "btn_store/show", "btn_store/hide"});
  };
  EXPECT_EQ(tabs(), "btn_play/show btn_store/hide ");
  game.Tap("btn_store");
  EXPECT_EQ(tabs(), "btn_play/hide btn_store/show ");
  EXPECT_TRUE(game.Sees("toStore"));
  EXPECT_FALSE(game.Sees("UILoungeGetPoint/Ways"));
  game.Tap("UILoungeGetPoint/btn_close");
  game.Gone("UILoungeGetPoint");
  Changes page(game, "UILoungeMain");
  TriggerEvents("lounge 20\n");
  game.Wait(2);
  EXPECT_EQ(page.ReadNew(),
            "Effect_suo: gone\n"
            "comingNode: gone\n"
            "card_0: there\n"
            "timeNode: there, Ends in \n");
  EXPECT_EQ(cards(), "card_0 timeNode ");
  EXPECT_THAT(game.Text("UILoungeMain/cardtime"), testing::StartsWith("19:59:"));
  for (int benefit = 0;
       const char* const words : {"Coin Packages", "High Roller", "50% bigger Bonuses", "STAMP", "Level-up"}) {
    game.Tap("benefit_" + std::to_string(benefit++));
    game.Wait(0.2);
    EXPECT_THAT(game.Text("TipTx"), testing::HasSubstr(words));
    game.Gone("TipTx");
  }
}

TEST_F(Lounge, TheMachineChosenWithTheArrowIsEntered) {
  LogIn("lounge 36\n");
  CloseTheWelcome();
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("UILoungeSelect");
  game.Wait(0.5);
  const auto picture = [this] { return game.Find("UILoungeSelect/icon").Get<Image>()->sprite->art; };
  const auto first = picture();
  game.Tap("UILoungeSelect/BtnRight");
  game.Wait(1);
  EXPECT_NE(picture(), first);
  Choose("nCardNormal/BtnSelect");
  EXPECT_EQ(GameApp::Interface().GetSystem<IMachineSystem>()->GetCurLocalThemeId(), 10068)
      << "the lobby's first machine";
}

TEST_F(Lounge, TheNormalTableShowsTheHighestBetOfTheLevel) {
  LogIn("lounge 36\n");
  game.Until("GameEntry_1000");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILoungeSelect, UILoungeSelectData{.playID = 1000});
  game.Until("UILoungeSelect");
  EXPECT_EQ(game.Text("nCardNormal/lMaxBet"), "900,000,000");
  EXPECT_EQ(game.Text("nCardLounge/lMaxBet"), "3,000,000K");
}

TEST_F(Lounge, ACardThatExpiresDuringTheChoiceOpensTheNormalTable) {
  LogIn("lounge ends 15\n");
  CloseTheWelcome();
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("UILoungeSelect");
  game.Wait(16);
  Choose("nCardLounge/BtnSelect");
  EXPECT_LT(MaxBet(), 1'500'000);
  game.Until("UILoungeExpire");
  game.Wait(0.5);
  game.Tap("UILoungeExpire/BtnGo");
  game.Gone("UILoungeExpire");
  EXPECT_FALSE(GameApp::Interface().GetModel<ILoungeModel>()->IsShowLounge());
}

TEST_F(Lounge, ThePageShowsThatTheCardHasExpired) {
  LogIn("lounge ends 16\n");
  CloseTheWelcome();
  TapLobbyButton("Lounge");
  game.Until("UILoungeMain");
  game.Wait(1);
  Changes page(game, "UILoungeMain");
  game.Wait(20);
  EXPECT_EQ(page.ReadNew(),
            "card_0: gone\n"
            "timeNode: gone\n"
            "Effect_suo: there\n"
            "comingNode: there, MEMBERS\n");
}

TEST_F(Lounge, AnExpiredCardDisappearsEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  LogIn("lounge ends 16\n");
  CloseTheWelcome();
  TapLobbyButton("Lounge");
  game.Until("UILoungeMain/timeNode");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  game.Wait(18);
  EXPECT_FALSE(game.Sees("UILoungeMain/timeNode"));
}

TEST_F(Lounge, AnExpiredCardEndsTheMembershipAndPointsBringTheNextCard) {
  LogIn("lounge ends 12\n");
  CloseTheWelcome();
  const auto ofMembers = Grounds();
  game.Until("UILoungeExpire");
  game.Wait(0.5);
  game.Tap("UILoungeExpire/BtnGo");
  game.Gone("UILoungeExpire");
  for (const SpriteArt* const ground : Grounds())
    EXPECT_FALSE(ofMembers.contains(ground)) << "the members' background is still shown";
  for (const std::string button : {"BuildDream", "Lounge"})
    EXPECT_FALSE(game.Sees(button + "/BtnItem/Corner/RedTips"))
        << "the dream town's boxes can't be opened without a card";
  Changes lobby(game, "UILobby");
  TriggerEvents("points 1020\n");
  game.Wait(2);
  EXPECT_EQ(lobby.ReadNew(),
            "Lock: gone\n"
            "BuildDream/BtnItem/Corner/RedTips: there, 1\n"
            "fill: 0% -> 2%\n"
            "FillText: 0 -> 20\n"
            "Lounge/BtnItem/Corner/RedTips: there, 1\n");
  TapLobbyButton("Lounge");
  game.Until("UILoungeMain");
  EXPECT_EQ(game.Text("fillTx"), "20/1000");
  EXPECT_TRUE(game.Sees("cardtime"));
  EXPECT_EQ(Grounds(), ofMembers);
}

}  // namespace

// Tests the ways from the lobby into a machine and back, also with late replies of the server.

#include <nlohmann/json.hpp>

#include "api/active.h"
#include "api/game_app.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_events.h"
#include "api/lobby_model.h"
#include "api/lobby_modules.h"
#include "api/machine.h"
#include "api/plat_config.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/shop.h"
#include "api/table.h"
#include "api/util.h"
#include "app/lobby/ui_lobby_button.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/days/active_system.h"
#include "features/lobby/ui_lobby_notice.h"
#include "framework/ui_kit.h"
#include "game_fixture.h"
#include "gateway/features/calendar.h"
#include "gateway/players.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "sdk/modules/gfw_qh_key.h"
#include "sdk/net/net_work.h"
#include "shown.h"
#include "spin_once.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/gold_counter.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

struct Lobby : GameFixture {
  Lobby() {
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("GameEntry_1000");
  }
  template <class T>
  static Ref<T> System() {
    return GameApp::Interface().GetSystem<T>();
  }
  void SpinOnce() {
    // Makes the next win small: a celebration would cover the machine's buttons.
    ASSERT_TRUE(ReplaceFile(Folders::Persistent() + "/next_spins.txt", "win 2\n"));
    ::SpinOnce(game, 0);
    game.Until("ButtonSpin");
  }
  void BackToLobby() {
    game.Tap("BtnMenu");
    game.Tap("UITop_Menu/Exit");
    game.Until("GameEntry_1000");
    game.Gone("UILoadingTable");
  }
};

// The lobby checks its connection several times. After a logout, none of these checks may log the player in again.
TEST_F(Lobby, NoConnectionCheckUndoesALogout) {
  for (int frame = 0; frame < 12; ++frame) {
    game.Wait(2.8 + frame / 60.0);
    LogOut();
    game.Wait(2);
    ASSERT_TRUE(game.Sees("BtnLater"));
    game.Tap("BtnLater");
    game.Until("GameEntry_1000");
  }
}

// The tests begin late in December. Six weeks later, the lobby is decorated for a festival; twelve weeks later, it
// isn't.
struct DressedLobby : GameFixture {};
TEST_F(DressedLobby, ShowsTheSeason) {
  constexpr std::int64_t kWeeks = 6 * kWeekMillis;
  Calendar::hasHolidays = true;
  LogIn("");
  for (const std::string season : {"Chris", "ChunJie"}) {
    game.Until("UI" + season + "BgEffect/Wall", 60);
    game.Until("UI" + season + "LobbyBottom/Bar");
    Time::SetWallMillis(Time::WallMillis() + kWeeks);
    LogOut();
    game.Tap("BtnLater");
  }
  game.Until("UILobbyBgEffect/Wall", 60);
}

TEST_F(Lobby, TheWayIntoAMachineAndBackLeavesNothingBehind) {
  std::size_t nodes = 0, timers = 0, tweens = 0;
  for (int round = 0; round < 6; ++round) {
    game.Tap("GameEntry_1000");
    game.Until("ButtonSpin");
    SpinOnce();
    BackToLobby();
    game.Wait(3);
    EXPECT_EQ(System<ISceneSystem>()->GetCurSceneName(), "LobbyScene");
    // Seconds until no more messages arrive about the players at the last table.
    constexpr double kNeighbours = 120;
    if (round % 3 == 2) game.Wait(kNeighbours);
    if (round == 2) nodes = engine.NodeCount(), timers = TimerCount(), tweens = Tweens::Count();
  }
  EXPECT_LE(engine.NodeCount(), nodes + 30);  // the last spin's nodes are kept for reuse
  EXPECT_LE(TimerCount(), timers);
  EXPECT_LE(Tweens::Count(), tweens);
}

TEST_F(Lobby, ALateReplyDoesNotOpenTheMachine) {
  game.Wait(1);
  game.Tap("GameEntry_1000");
  GameSDK::Net().Pause();  // from now on, nothing arrives from the server
  game.Until("UILoadingTable");
  game.Wait(9);
  EXPECT_TRUE(game.Sees("UILoadingTable"));
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UILoadingTable"));
  GameSDK::Net().Resume();
  game.Wait(1);
  EXPECT_TRUE(GameSDK::Net().GetPauseState()) << "the lobby must hear the gateway";
  EXPECT_FALSE(GameApp::Interface().GetModel<ITableModel>()->IsInTable());

  game.Tap("GameEntry_1000");
  game.Until("ButtonSpin");
  SpinOnce();
  BackToLobby();
}

struct BusyLobby : GameFixture {
  // Shows `banners` in the lobby. `switches`: the server's configuration text, which also lists the machines.
  void Show(std::vector<std::vector<int>> banners, const char* switches) {
    struct Offers : ActiveSystem {
      std::vector<std::vector<int>> banners;
      void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool) override { cfg.noticeLst = banners; }
    };
    auto& offers = *new Offers;
    offers.banners = std::move(banners);
    GameApp::Interface().RegisterSystem<IActiveSystem>(&offers);
    BaseModule::Module<GFW_QHKey>().DataModel().CacheQHKey =
        std::make_shared<nlohmann::ordered_json>(nlohmann::ordered_json::parse(switches));
    GameApp::Interface().GetModel<ILobbyModel>()->VisibleOnScreenId({});
    GameApp::Interface().SendEvent(RspGetAdvertEvent{});
    game.Wait(3);
  }
};

TEST_F(BusyLobby, SaysWhatIsOfferedAndWhatIsClosed) {
  Player::newcomer.level = 60, Player::newcomer.points = Players::NeedExp(60) / 2;
  LogIn("vip 4 8000\nactivity 0\nactivity 2\nactivity 7\nactivity 17\ncoupon 10\n");
  game.Until("GameEntry_1000");
  game.Wait(3);
  Show({{3000, 3002}, {3007, 3017, 5007}}, R"({
    "HallButtonModuleCfg": {"bShowNotice": true},
    "ThemeEntryInfo": {"ThemeEntryCfg": [
      {"area": 5, "mainLabel": "1_35_1_0_60", "mainLst": ["1003_0_0"], "secLabel": "0_9",
       "secLst": ["1004_0_1", "1005_0_2", "1006_0_3", "1007_1_0"]},
      {"area": 4, "mainLabel": "1_35_1_1_61", "mainLst": ["1002_0_0"]},
      {"area": 1, "mainLabel": "1_35_1_1_1", "mainLst": ["1001_1_0"]}]}})");
  const std::pair<int, const char*> banners[] = {{3000, "Rewards for your stars"},
                                                 {3002, "More with each pack"},
                                                 {3007, "Rewards for your stars"},
                                                 {3017, "More from both piggies: <color=#9df05a>50%</color>"}};
  for (const auto& [id, words] : banners)
    EXPECT_EQ(Shown::Words(*UIKit::Root().node->FindDeep("UILobbySubNotice" + std::to_string(id)), "lWords"), words);
  const struct {
    int id;
    const char* closed;
    bool isNew, isSocial;
  } tiles[] = {{1001, "", true, true},
               {1002, "", false, false},
               {1003, "", false, false},
               {1004, "BACK SOON", false, false},
               {1005, "COMING SOON", false, false},
               {1006, "LOCKED", false, false},
               {1007, "", false, true}};
  for (const auto& tile : tiles) {
    SCOPED_TRACE(tile.id);
    const Node& entry = *UIKit::Root().node->FindDeep("GameEntry_" + std::to_string(tile.id));
    EXPECT_EQ(Shown::Words(entry, "spLabel1"), tile.closed);
    EXPECT_EQ(Shown::Words(entry, "spLabel3") == "NEW", tile.isNew);
    EXPECT_EQ(Shown::Words(entry, "spLabel5") == "SOCIAL", tile.isSocial);
    EXPECT_EQ(entry.FindDeep("BtnEntry")->Get<Button>()->Interactable(), *tile.closed == 0);
  }
  for (const int machine : GameApp::Interface().GetModel<ILobbyModel>()->VisibleOnScreenId())
    EXPECT_EQ(std::ranges::count(std::array{1001, 1002, 1003, 1007}, machine), 1) << "a closed one shows its jackpot";
  constexpr int kComing = 1005;
  GameApp::Interface().GetSystem<IUtilSystem>()->ShowThemeIcon(kComing, true, [](const AssetRef<Sprite>& sign) {
    EXPECT_EQ(UIKit::Root().node->FindDeep("UILobbySubNotice5007")->FindDeep("spIcon")->Get<Image>()->sprite, sign);
  });
  const std::pair<const char*, const char*> top[] = {{"lValue", "Guest"},     {"Lvl", "LV.60"},
                                                     {"VipValue", "VIP 4"},   {"GlodValue", "1,000,000,000"},
                                                     {"DiomondValue", "100"}, {"lMult", "2X"}};
  for (const auto& [part, text] : top) EXPECT_EQ(game.Text(std::string("UILobbyTop/") + part), text);
  EXPECT_FALSE(game.Sees("UILobbyBuy/nWheel")) << "there is a sale";
  EXPECT_TRUE(GoldCounter::InSight(*UIKit::Root().node)) << "coins would fly to a second counter";
  const Node& bar = game.Find("LvProgress");
  EXPECT_NEAR(bar.Size().x / bar.Parent()->Size().x, 0.5, 0.1);

  for (const auto& [id, part] : {std::pair{3000, "UIStarJounery"},
                                 {3002, "UIDoubleSell"},
                                 {3007, "UIStarStamp"},
                                 {3017, "UILobbyShop/BigPig"}}) {
    UIKit::Root()
        .node->FindDeep("UILobbySubNotice" + std::to_string(id))
        ->FindDeep("BtnEntry")
        ->Get<Button>()
        ->FireClick();
    game.Until(part);
    LayerManager::FindPanel(std::string(part).substr(0, std::string_view(part).find('/')))->CloseSelf();
    game.Gone(part);
    game.Wait(0.5);
  }

  // The first machine needs one more level, the second machine is open.
  game.Tap("GameEntry_1002/BtnEntry");
  game.Until("lNeedLv");
  EXPECT_EQ(game.Text("lNeedLv"), "61");
  game.Gone("lNeedLv");
  game.Tap("GameEntry_1003/BtnEntry");
  game.Until("ButtonSpin");
  game.Gone("UILoadingTable");
  game.Tap("CoinPlace");
  game.Until("UILobbyShop");
}

TEST_F(BusyLobby, EachBannerLeadsToItsPage) {
  Player::newcomer.level = 60;
  std::string events = "vip 4 8000\nage 10\ngift special\ngift regular\njourney\n";
  for (const int activity : {1, 2, 3, 4, 5, 8, 10, 16, 20}) events += "activity " + std::to_string(activity) + "\n";
  LogIn(events);
  game.Until("GameEntry_1000");
  game.Wait(3);
  constexpr struct {
    int banner;
    const char *page, *words;
  } kPages[] = {{3001, "UIInfiShop", "Offer by offer, many are free"},
                {3003, "UIJackpotBlast", "Win with your purchases"},
                {3004, "UIClevel_wheel", "A spin with each pack"},
                {3005, "UILotty", "Pick three numbers"},
                {3008, "UIThreeSell", "More with each pack"},
                {3010, "UIMultSell", "More for larger packs: <color=#9df05a>2.5X</color>"},
                {3016, "UIMissionLegendPop", "One mission, a great reward"},
                {3020, "UIRepeatWinRule", "Win with your purchases"},
                {5001, "UIFirstPayGift", "Three days of rewards"},
                {5002, "UINormalGift", "For our loyal players"},
                {5009, "UIQuestChapter", "The last city's prize"}};
  std::vector<int> banners;
  for (const auto& each : kPages) banners.push_back(each.banner);
  Show({banners}, R"({
    "HallButtonModuleCfg": {"bShowNotice": true},
    "ThemeEntryInfo": {"ThemeEntryCfg": [{"area": 1, "mainLst": ["1001_0_0"]}, {"area": 2, "mainLst": ["1004_0_0"]}]}})");
  const auto press = [](int banner) {
    const Node* const made = UIKit::Root().node->FindDeep("UILobbySubNotice" + std::to_string(banner));
    made->FindDeep("BtnEntry")->Get<Button>()->FireClick();
  };
  for (const auto& [banner, page, words] : kPages) {
    SCOPED_TRACE(page);
    EXPECT_EQ(Shown::Words(*UIKit::Root().node->FindDeep("UILobbySubNotice" + std::to_string(banner)), "lWords"),
              words);
    press(banner);
    ExpectOpened(page);
  }

  // With fewer packs in the store, the largest one is multiplied by less.
  GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->storeCoinGear = 2;
  GameApp::Interface().GetModel<IShopModel>()->CurStoreCoinGear(2);
  game.Wait(0.1);
  EXPECT_EQ(Shown::Words(*UIKit::Root().node->FindDeep("UILobbySubNotice3010"), "lWords"),
            "More for larger packs: <color=#9df05a>1.5X</color>");
}

// The pack on the banner depends on the account's age. The test's parameter is this age, in days.
struct FirstPackOnABanner : BusyLobby, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(, FirstPackOnABanner, testing::Values(7, 8, 30, 31));

TEST_P(FirstPackOnABanner, DependsOnTheAccountsAge) {
  struct Pack {
    const char *words, *coins, *price;
  };
  const Pack middle{"400B coins, 💎 250, 👑 500", "400,000,000,000", "$4.99"};
  const std::map<int, Pack> packs = {{7, {"105B coins, 💎 100, 👑 200", "105,000,000,000", "$1.99"}},
                                     {8, middle},
                                     {30, middle},
                                     {31, {"1.4T coins, 💎 500, 👑 1000", "1,440,000,000,000", "$9.99"}}};
  const auto& [words, coins, price] = packs.at(GetParam());
  Player::newcomer.level = 20, Player::newcomer.paid = 0;
  LogIn(FormatText("age {0}\ngift group 1\n", GetParam()));
  game.Until("GameEntry_1000");
  game.Wait(3);
  Show({{4001}}, R"({"HallButtonModuleCfg": {"bShowNotice": true},
    "ThemeEntryInfo": {"ThemeEntryCfg": [{"area": 1, "mainLst": ["1001_0_0"]}]}})");
  const Node& banner = *UIKit::Root().node->FindDeep("UILobbySubNotice4001");
  EXPECT_EQ(Shown::Words(banner, "lWords"), words);
  banner.FindDeep("BtnEntry")->Get<Button>()->FireClick();
  game.Until("CurPrice");
  EXPECT_EQ(game.Text("CurPrice"), price);
  EXPECT_EQ(game.Text("CoinTxt"), coins) << "as promised";
}

TEST_F(BusyLobby, BannersOfMachinesLeadIntoThem) {
  Player::newcomer.level = 60;
  LogIn();
  game.Until("UILobbySubNotice5008");
  game.Wait(3);
  const auto banner = [](int id) -> const Node& {
    return *UIKit::Root().node->FindDeep("UILobbySubNotice" + std::to_string(id));
  };
  const auto press = [&](int id, const char* button) { banner(id).FindDeep(button)->Get<Button>()->FireClick(); };
  const auto machine = [this] {
    game.Until("ButtonSpin", 60);
    return GameApp::Interface().GetModel<ITableModel>()->GetCurThemeId();
  };
  EXPECT_EQ(Shown::Words(*banner(5006).FindDeep("BtnEntry"), "Text"), "$9.99");
  press(5006, "BtnEntry");
  ExpectOpened("UINewSlotsPassBuy");
  press(5008, "btn_pop");
  ExpectOpened("UIThreeDExtraBetPop");
  press(5005, "btn");
  EXPECT_EQ(machine(), 1068);
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Wait(4);
  press(5008, "btn_spin");
  EXPECT_EQ(machine(), 1068);
}

TEST_F(Lobby, ALockedFeatureSaysWhichLevelOpensIt) {
  game.Wait(1);
  int locked = 0;
  for (const UILobbyButton* const button : UIKit::Root().node->GetAllBelow<UILobbyButton>()) {
    if (!Shown::Is(*button->node, "Lock")) continue;
    ++locked;
    EXPECT_LT(button->node->FindDeep("spIcon")->Get<Image>()->color.g, 0.6F) << button->node->name;
  }
  EXPECT_GT(locked, 1);
  game.Tap("Club/BtnItem");
  game.Until("lobbyTl");
  EXPECT_EQ(game.Text("lobbyTl"), "REACH LEVEL 18\nTO UNLOCK");
  EXPECT_FALSE(game.Sees("lobbyTr") || game.Sees("lobbyTb")) << "it points to one side";
  EXPECT_FALSE(game.Sees("UIClub"));
  game.Tap("MissionUnlockTip/mask");
  game.Gone("MissionUnlockTip");
  game.Tap("GameEntry_1000");
  game.Until("ButtonSpin");
  game.Wait(1);
  System<ILobbySystem>()->GoToGuide(Define::C_UILobby::LobbyBtnIDEnum::Club);
  game.Until("gameT");
  EXPECT_EQ(game.Text("gameT"), "REACH LEVEL 18 TO UNLOCK");
}

TEST_F(BusyLobby, ShowsThePlayersGoodsAndUnclaimedRewards) {
  Player::newcomer.level = 30;
  LogIn("vip 3 3725\nmail 500000\npoints 950\n");
  game.Until("GameEntry_1000");
  game.Wait(5);
  const auto words = [this](const char* part) {
    return std::regex_replace(WordsIn(game, part), std::regex(" , |,  $"), "");
  };
  EXPECT_EQ(words("UILobbyTop"), "LV.30, SHOP, 1, 100, VIP 3, 5")
      << "1: free coins; 5: two mails and three community pages";
  EXPECT_EQ(words("UILobbyBottom"), "Mission, Stamp, 1, Club, Lounge, 950, COLLECT");
  EXPECT_EQ(words("UILobbyGameContent/RightContent"),
            "Login Bonus, Quest, Qualifying, Merge Game, VIP, 4, Build Dream, Wish Gem");
}

TEST_F(BusyLobby, ShowsNewThingsAtOnce) {
  Player::newcomer.level = 13;
  LogIn();
  game.Until("GameEntry_1000");
  game.Wait(3);
  Changes lobby(game, "UILobby");
  const std::pair<const char*, const char*> events[] = {
      {"mail 500000\n", "BtnMail/RedTips/RedNum/Text: 4 -> 5\n"},
      {"vip 4 8000\n",  // five unclaimed gifts: one for each of the four tiers, and a weekly one
       "Vip/BtnItem/spIcon: 0 -> 4\n"
       "Vip/BtnItem/Corner/RedTips/RedNum/Text: 1 -> 5\n"
       "VipIcon: 0 -> 4\n"
       "VipValue: VIP 0 -> VIP 4\n"},
      {"coupon 10\n", "nCoupon: there\n"},
      {"points 200\n",  // 20 % of the 1,000 points for a lounge card
       "fill: 0% -> 20%\n"
       "FillText: 0 -> 200\n"},
      {"activity 15\n",  // the column has room for only eight buttons, so the new button replaces another one
       "WishGem: gone\n"
       "Pyramid: there,   Pyramid\n"}};
  for (const auto& [event, changes] : events) {
    TriggerEvents(event);
    game.Wait(3);
    EXPECT_EQ(lobby.ReadNew(), changes) << event;
  }
}

TEST_F(BusyLobby, OpensWhatHisNewLevelAllows) {
  Player::newcomer.level = 17;
  LogIn();
  game.Until("GameEntry_1000");
  game.Wait(3);
  Changes lobby(game, "UILobby");
  game.Tap("GameEntry_1000");
  game.Until("ButtonSpin");
  game.Wait(2);
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\nnothing\n");
  TriggerEvents("levels 1\n");
  game.Wait(3);
  ::SpinOnce(game, 6);
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000");
  game.Wait(4);
  EXPECT_EQ(lobby.ReadNew(),
            "Club/BtnItem/Lock: gone\n"
            "Club/BtnItem/Corner/RedTips: there\n"
            "Lvl: LV.17 -> LV.18\n"
            "GlodValue: 1,000,000,000 -> " +
                GroupedText(ServerValue() * 1000) + "\n");
}

TEST_F(Lobby, TheJackpotWandersFromMachineToMachine) {
  std::set<std::string> machines, amounts;
  for (int look = 0; look < 40; ++look, game.Wait(0.5)) {
    if (!game.Sees("UILobbyJackpot")) continue;
    const Node* machine = &game.Find("UILobbyJackpot");
    while (machine && !machine->name.starts_with("GameEntry_")) machine = machine->Parent();
    ASSERT_TRUE(machine);
    if (machines.insert(machine->name).second) amounts.insert(game.Text("UILobbyJackpot/jpText"));
  }
  EXPECT_GE(machines.size(), 3) << "a new machine every seven seconds";
  EXPECT_EQ(amounts.size(), machines.size()) << "each machine has its own jackpot";
}

TEST_F(Lobby, AMachineThatIsOnlyAnnouncedDoesNothing) {
  game.Wait(1);
  game.Tap("GameEntry_-1");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UILoadingTable"));
  EXPECT_FALSE(game.Sees("GameEntry_-1/nLabel1")) << "its picture says that it comes soon";
}

TEST_F(Lobby, ShowsTodaysBannersOverItsMachines) {
  struct Offers : ActiveSystem {
    std::vector<std::vector<int>> banners{{5002, 5001, 5002, 5001}, {5009}};
    void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool) override { cfg.noticeLst = banners; }
  };
  auto& offers = *new Offers;
  GameApp::Interface().RegisterSystem<IActiveSystem>(&offers);
  BaseModule::Module<GFW_QHKey>().DataModel().CacheQHKey = std::make_shared<nlohmann::ordered_json>(
      nlohmann::ordered_json::parse(R"({"HallButtonModuleCfg": {"bShowNotice": true}})"));
  GameApp::Interface().SendEvent(RspGetAdvertEvent{});
  const auto lit = [&] {  // returns the page dots of each strip of banners: "*" for a lit dot, "." for others
    std::string dots;
    for (const UILobbyNotice* strip : UIKit::Root().node->GetAllBelow<UILobbyNotice>()) {
      for (const Node* dot : strip->node->FindDeep("labelTrans")->Children())
        dots += dot->Child(0)->Active() ? '*' : '.';
      dots += ' ';
    }
    return dots;
  };
  const auto inView = [&] {  // name of the visible banner in the first strip
    const ScrollView& strip = *game.Find("UILobbyNotice/ScrollView").Get<ScrollView>();
    const auto pages = strip.content->Children();
    const auto found = std::ranges::find_if(
        pages, [&](const Node* page) { return strip.node->WorldRect().Contains(page->WorldRect().Center()); });
    return found == pages.end() ? "none" : (*found)->name;
  };
  game.Wait(1);
  EXPECT_EQ(lit(), "*.  ");
  EXPECT_EQ(inView(), "UILobbySubNotice5001");
  EXPECT_TRUE(game.Sees("UILobbyNotice/UILobbySubNotice5009"));
  game.Wait(10);
  EXPECT_EQ(lit(), ".*  ");
  EXPECT_EQ(inView(), "UILobbySubNotice5002");
  game.Drag("UILobbyNotice/ScrollView", {-150, 0});
  game.Wait(1);
  EXPECT_EQ(lit(), "*.  ");
  const Vec2 place = game.Find("GameEntry_1000").anchoredPosition;
  offers.banners = {{5001, 5002, 5001, 5002}, {5009}};
  GameApp::Interface().SendEvent(RspGetAdvertEvent{});
  game.Wait(2);
  EXPECT_EQ(inView(), "UILobbySubNotice5002");
  EXPECT_EQ(game.Find("GameEntry_1000").anchoredPosition, place) << "the lobby is rebuilt with the same layout";
  const float before = game.Find("GameEntry_1000").Position().y;
  game.Drag("UILobbyNotice/ScrollView", {0, 100});
  EXPECT_GT(game.Find("GameEntry_1000").Position().y, before) << "the list scrolls from here, too";
  game.Tap("GameEntry_1000");
  game.Until("ButtonSpin");
}

// The reply with the day's offers comes late.
TEST_F(GameFixture, TheLobbyKeepsItsPlaceWhenTheBannersCome) {
  struct Offers : ActiveSystem {
    std::vector<std::vector<int>> banners;
    void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool) override { cfg.noticeLst = banners; }
  };
  auto& offers = *new Offers;
  GameApp::Interface().RegisterSystem<IActiveSystem>(&offers);
  LogIn("refuse 20070\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  EXPECT_EQ(Refused(PlatEvent::GET_TODAY_ADVERTISEMENT), 1U);
  game.Drag("UILobbyGameContent", {0, 600});
  game.Wait(5);
  std::string seen;
  for (int machine = 1001; seen.empty() && machine < 1080; ++machine)
    if (const std::string tile = "GameEntry_" + std::to_string(machine); game.Sees(tile)) seen = tile;
  const float before = game.Find(seen).Position().y;
  offers.banners = {{5001}, {5009}};
  GameApp::Interface().SendEvent(RspGetAdvertEvent{});
  game.Wait(1);
  ASSERT_TRUE(game.Sees(seen));
  EXPECT_NEAR(game.Find(seen).Position().y, before, 1);
}

TEST_F(Lobby, FeaturesBeyondTheColumnAreInTheSideBar) {
  GFW_QHKey& switches = BaseModule::Module<GFW_QHKey>();
  switches.DataModel().CacheQHKey = std::make_shared<nlohmann::ordered_json>(
      nlohmann::ordered_json::parse(R"({"HallButtonModuleCfg": {"rightLst": [1, 2, 3, 4, 6, 9, 10, 23, 5, 17]}})"));
  game.Until("RightContent/Club");
  EXPECT_TRUE(game.Sees("RightContent/Sign"));
  EXPECT_FALSE(game.Sees("RightContent/Rank"));
  for (const std::string way : {"BtnClose", "BtnMask"}) {  // BtnMask: a press beside the bar
    game.Tap("RightContent/SliderBar");
    game.Until("UILobbySliderBar/Rank");
    game.Wait(1);
    const Rect ground = game.Find("UILobbySliderBar/Bg").WorldRect();
    for (const Node* const button : game.Find("UILobbySliderBar/RightContent").Children())
      EXPECT_TRUE(ground.Contains(button->WorldRect().Center())) << button->name;
    game.Tap("UILobbySliderBar/" + way);
    game.Gone("UILobbySliderBar");
  }
  game.Tap("RightContent/SliderBar");
  game.Until("UILobbySliderBar/Rank");
  game.Wait(1);
  Changes bar(game, "UILobbySliderBar");
  GameApp::Interface().SendEvent(ShowLimitGiftChangeEvent{});  // an offer has begun or ended
  game.Wait(1);
  EXPECT_EQ(bar.ReadNew(), "") << "each button is there once";
  UIKit::ClosePanel("UILobbySliderBar");
  GameApp::Interface().SendEvent(ShowLimitGiftChangeEvent{});  // an offer begins while the bar is closing
  game.Gone("UILobbySliderBar");
}

}  // namespace

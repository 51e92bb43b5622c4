#include "api/quest.h"
#include "api/auto_spin.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/machine.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/user.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "engine/time.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_stamps.h"
#include "gateway/player.h"
#include "guided.h"
#include "journey_fixture.h"
#include "network_faults.h"
#include "open_tools.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ranking_rows.h"
#include "sdk/net/net_work.h"
#include "spin_once.h"
#include "startup/sdk/game_sdk.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr std::int64_t kSpin = 30'000;  // cost of a spin at a new player's bet

TEST_F(IslandJourney, TheFirstStarsOfACityOpenItsChestAndTheNextCity) {
  LogIn("journey\ncities near 1\n");
  OpenIsland();
  EXPECT_TRUE(game.Sees("City1/Lock"));
  EnterCity("City0");
  game.Tap("ButtonSpin");
  game.Until("UIQuestBackDialog", 30);
  game.Wait(1);
  const std::int64_t before = Coins();
  game.Tap("BackBtn");
  game.Until("UIQuestIsland", 30);
  const std::string stars = game.Text("UIQuestIsland/PassTxt");
  for (const char* const sound : {"Quest_Newer_star", "Quest_star_fly", "Quest_star_hit"}) Hears(sound);
  CollectAward();
  EXPECT_NE(game.Text("UIQuestIsland/PassTxt"), stars) << "the new stars fly there";
  Hears("Quest_slot_unlock");
  game.Gone("City1/Lock");
  EXPECT_EQ(Coins(), before + 3 * kSpin);
  game.Wait(1);
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  game.Tap("UIQuestChapter/CloseBtn");
  game.Gone("UIQuestChapter");
  EXPECT_FALSE(GameApp::Interface().GetModel<IQuestModel>()->IsInQuest());
}

TEST_F(IslandJourney, AChestUnseenAtLogoutIsShownAtTheNextLogin) {
  WinTheFirstStars();
  const std::int64_t before = Coins();
  game.Tap("BackBtn");
  game.Until([&] { return Coins() > before; }, 60);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "CITY CHEST");
  game.Expect("UIAward/value", "90,000,000");
  CollectAward();
}

TEST_F(IslandJourney, AChestIsShownEvenIfItsPageClosesBeforeTheReply) {
  WinTheFirstStars();
  game.Tap("BackBtn");
  game.Until([] { return GameApp::Interface().GetNet<IPlatNet>()->IsAwaited(PlatEvent::COLLECT_NEW_ISLAND_REWARD); },
             60);
  CloseAllPages();  // as the season's end does
  game.Until("UIAward");
  game.Expect("UIAward/value", "90,000,000");
  CollectAward();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// Stars that the player wins on an island also count for another event, the Star Journey. Its panel opens once, after
// the island is closed.
TEST_F(IslandJourney, ItsStarsEarnAPrizeOfTheStarJourney) {
  LogIn("journey\ncities near 1\nactivity 0\n");
  OpenIsland();
  EnterCity("City0");
  TriggerEvents("stars 12\n");
  game.Wait(2);
  game.Tap("ButtonSpin");
  game.Until("UIQuestBackDialog", 60);
  game.Wait(1);
  game.Tap("BackBtn");
  game.Until("UIQuestIsland", 60);
  CollectAward();
  game.Wait(4);
  game.Tap("UIQuestIsland/CLevelBtn");
  ExpectOpened("UIStarJounery");
  game.Tap("UIQuestIsland/CloseBtn");
  game.Until("UIStarJounery");
  LayerManager::FindPanel("UIStarJounery")->CloseSelf();
  game.Gone("UIStarJounery");
  game.Wait(1);
  game.Tap("Island1/icon");
  game.Until("UIQuestIsland", 30);
  game.Wait(3);
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIStarJounery"));
}

// Usually a city's machine leads back to its island. After the season's end, there is no island to go back to.
TEST_F(IslandJourney, ACityLeadsBackToTheLobbyAfterTheSeasonsEnd) {
  constexpr std::int64_t kLeft = 60'000;
  LogIn("journey\n");
  const auto season = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->newIslandPassInfo->cfg;
  OpenIsland();
  Time::SetWallMillis(season->endTime * std::int64_t(1000) - kLeft);
  EnterCity("City0");
  EXPECT_TRUE(LayerManager::FindPanel("UIQuestTool"));
  game.Until([] { return !LayerManager::FindPanel("UIQuestTool"); }, 2 * kLeft / 1000);
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("GameEntry_1000", 60);
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIQuestChapter"));
  EXPECT_FALSE(game.Sees("UIQuestIsland"));
}

TEST_F(IslandJourney, SpinsInACitysMachineCountWhenEnteredFromTheLobby) {
  LogIn("journey\ncities near 1\n");
  OpenIsland();
  for (const std::string panel : {"UIQuestIsland", "UIQuestChapter"}) {
    game.Tap(panel + "/CloseBtn");
    game.Gone(panel);
    game.Wait(1);
  }
  game.Tap("GameEntry_1000/BtnEntry");  // the first city's machine
  game.Until("ButtonSpin", 60);
  game.Gone("UILoadingTable");
  for (int spin = 0; spin < 2; ++spin) {
    SpinOnce(game, 6);
  }
  OpenTools(game);
  game.Wait(1);
  const std::int64_t before = Coins();
  game.Tap("ToolQuest");
  CollectAward();
  EXPECT_EQ(Coins(), before + 3 * kSpin) << "the city's chest is paid once";
  game.Gone("City1/Lock");
}

// The connection breaks while the player enters a city's machine. The next machine must not count for the city's
// missions.
TEST_F(IslandJourney, ACityThatCannotBeEnteredIsLeft) {
  LogIn("journey\n");
  OpenIsland();
  game.Tap("City0/btn");
  const auto isInQuest = [] { return GameApp::Interface().GetModel<IQuestModel>()->IsInQuest(); };
  game.Until(isInQuest);
  GameSDK::Net().Pause();  // no message from the server arrives any more
  game.Until("UILoadingTable");
  game.Gone("UILoadingTable", 20);
  EXPECT_FALSE(isInQuest());
  GameSDK::Net().Resume();
}

// After a new login, a machine entered from the lobby doesn't count for the journey.
TEST_F(IslandJourney, ALogoutLeavesTheCity) {
  LogIn("journey\n");
  OpenIsland();
  EnterCity("City0");
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1002", 60);
  game.Wait(3);
  game.Tap("GameEntry_1002/BtnEntry");
  game.Until("ButtonSpin", 60);
  game.Gone("UILoadingTable");
  game.Wait(2);
  EXPECT_FALSE(LayerManager::FindPanel("UIQuestTool"));
}

// The server refuses the first requests. The player can request the map, a chest and a spin of the wheel again.
TEST_F(IslandJourney, ARefusedWayOrPrizeCanBeTriedAgain) {
  LogIn("journey\ncities 6\nisland wheel 1\n");
  TriggerEvents("refuse 20117\nrefuse 20119\nrefuse 20119\n");
  game.Wait(1.5);
  game.Tap("Quest/BtnItem");
  game.Wait(0.5);
  EXPECT_EQ(Refused(PlatEvent::GET_NEW_ISLAND_CITY_INFO), 1U);
  EXPECT_FALSE(game.Sees("UILoading"));
  OpenTheIslandBefore();
  game.Until("UIQuestWheel", 6);
  game.Wait(16);  // time until the wheel has requested its first spin, which is refused
  EXPECT_EQ(Refused(PlatEvent::COLLECT_NEW_ISLAND_REWARD), 2U);
  game.Tap("UIQuestWheel/btn_close");
  game.Gone("UIQuestWheel");
  game.Tap("btn_wheel");
  LetTheWheelTurn();
}

TEST_F(IslandJourney, ALostReplyBlocksNoButton) {
  LogIn("journey\n");
  GameSDK::Net().Pause();
  game.Tap("Quest/BtnItem");
  game.Wait(8);
  GameSDK::Net().Resume();
  game.Wait(4);
  if (!game.Sees("UIQuestIsland") && !game.Sees("UIQuestChapter")) game.Tap("Quest/BtnItem");
  game.Until("UIQuestIsland", 30);
}

// Some panels keep new coins out of the balance until they have shown these coins. The panel with a city's missions
// must not do so.
TEST_F(IslandJourney, CoinsThatNoPanelShowsAreAddedInACity) {
  LogIn("journey\n");
  OpenIsland();
  EnterCity("City0");
  game.Until("UIQuestTool");
  GameApp::Interface().GetModel<IUserModel>()->HideCoins(1);
  game.Until([] { return Shown() == Coins(); }, 10);
  GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  game.Until("City0/btn", 30);
  game.Wait(2);
  game.Tap("City0/btn");
  game.Until("UIQuestTool", 60);
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIQuestMissionDialog")) << "its missions are already known";
}

TEST_F(IslandJourney, AutomaticPlayContinuesAfterTheDialogOfACity) {
  LogIn("journey\ncities near 1\n");
  OpenIsland();
  EnterCity("City0");
  PlayByItself();
  game.Until("UIQuestBackDialog", 60);
  const std::int64_t before = Coins();
  game.Wait(10);
  EXPECT_EQ(Coins(), before) << "no bet may be paid behind the dialog";
  game.Tap("KeepBtn");
  game.Until([before] { return Coins() != before; }, 20);
}

// The three boxes of the new players' island open one after the other, each with its coins. Then the player can start
// the main journey from the lobby.
TEST_F(IslandJourney, TheThirdBoxOfANewPlayerUnlocksTheMainJourney) {
  const ::ExpectSounds sounds{"questnew_box_open", "Quest_Newer_box"};
  LogIn("cities 3\n");
  const std::int64_t before = Coins();
  game.Tap("Quest/BtnItem");
  for (int box = 0; box < 3; ++box) {
    game.Until("UINewQuestPlayerBox", 30);
    game.Wait(1);
    game.Tap("collect");
    game.Gone("UINewQuestPlayerBox");
  }
  game.Gone("UINewQuestRookie", 5);
  EXPECT_EQ(Coins(), before + 300'000 * (1 + 2 + 3));
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIQuestChapter"));
  OpenIsland();
  EXPECT_FALSE(GameApp::Interface().GetSystem<IQuestSystem>()->CheckIsNew());
  EXPECT_TRUE(LayerManager::FindPanel("UILobby")->node->FindDeep("UIQuestLobbyEntry")) << "its row in the lobby";
}

TEST_F(IslandJourney, SomeLevelsRemindPlayersWhoAreStillAtItsStart) {
  Player::newcomer.level = 30;
  AllowOffers({22});
  EnterAMachine("journey\nlevels 1\n");
  game.Tap("ButtonSpin");
  game.Until("UIQuestIsland", 40);
  EXPECT_FALSE(game.Sees("UIQuestIsland/Foot")) << "it only reminds the player of the island";
}

// The guide shows the last box, then the first city and its box. It needs no press, and blocks none.
TEST_F(IslandJourney, ANewPlayersFirstVisitIsExplained) {
  constexpr std::int64_t kSeen = 1 << 5;
  Player::newcomer.clientSt &= ~kSeen;
  LogIn("");
  game.Tap("Quest/BtnItem");
  game.Until("bx_2/Tip", 10);
  EXPECT_FALSE(game.Sees("City0/finger"));
  game.Until("City0/finger", 5);
  EXPECT_FALSE(game.Sees("bx_2/Tip"));
  game.Until("bx_0/Tip", 1);
  game.Tap("City0/btn");
  game.Until("UIQuestMissionDialog", 60);
}

// The new players' island ends while the player is in a finished city's machine. The city's box must still be paid.
TEST_F(IslandJourney, ABoxThatIsWonLateIsStillPaid) {
  LogIn("cities near 3\n");
  game.Tap("Quest/BtnItem");
  game.Until("UINewQuestRookie");
  game.Wait(2);
  EnterCity("City0");
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "win 30\n");
  game.Tap("ButtonSpin");
  game.Until("UIQuestBackDialog", 60);
  game.Wait(1);
  Time::SetWallMillis(Time::WallMillis() + kWeekMillis);
  EXPECT_FALSE(game.Sees("KeepBtn"));
  game.Tap("ContinueBtn");
  game.Until("UINewQuestPlayerBox", 60);
  game.Wait(1);
  const std::int64_t before = Coins();
  game.Tap("collect");
  game.Expect("tx_time", "00:00:00");
  game.Wait(4);
  EXPECT_EQ(Coins(), before + 300'000);
  game.Tap("UINewQuestRookie/btn_close");
  game.Gone("UINewQuestRookie");
  EXPECT_FALSE(GameApp::Interface().GetSystem<IQuestSystem>()->CheckIsNew());
}

// A finished island brings six spins of its wheel. A sector that has paid its prize shows the jackpot from then on.
TEST_F(IslandJourney, TheWheelOfAFinishedIslandPaysItsPrizesAndTheJackpot) {
  const ::ExpectSounds sounds{"quest_wheel_spin", "quest_wheel_round", "quest_wheel_stop"};
  LogIn("journey\ncities 6\nisland wheel 1\n");
  const std::int64_t before = Coins();
  OpenTheIslandBefore();
  game.Until("UIAward", 30);
  EXPECT_EQ(game.Text("UIQuestIsland/tv_gress"), "100%");
  EXPECT_EQ(game.Text("UIQuestIsland/nodegress"), "6/6");
  for (int chest = 0; chest < 5; ++chest) CollectAward();
  const std::int64_t chests = 3 * 3 * kSpin + 100'000 + 110'000;
  EXPECT_EQ(Coins(), before + chests);
  game.Until("UIQuestWheel", 30);
  game.Wait(0.5);
  Changes all(game, "UIQuestWheel");
  game.Until("UIAward", 30);
  EXPECT_EQ(Coins(), before + chests + 2 * kSpin);
  ExpectTheWheelToPointAt(2 * kSpin);
  game.Wait(1);
  game.Tap("BtnCollect");
  game.Gone("UIAward");
  game.Wait(0.5);
  EXPECT_EQ(all.ReadNew(),
            "award_1/Coins: gone\n"
            "lv_0/ready: gone\n"
            "award_1/Jackpot: there, JACKPOT\n"
            "done: there\n");
  LetTheWheelTurn();
  EXPECT_TRUE(game.Sees("Gou"));
  EXPECT_FALSE(game.Sees("UIQuestIsland/tv_gress"));
}

// A press on the locked wheel opens a tip. The tip's button leads into the city that is already unlocked.
TEST_F(IslandJourney, TheLockedWheelLeadsIntoTheOpenCity) {
  LogIn("journey\ncities 2\n");
  OpenIsland();
  CollectAward();
  CollectAward();
  game.Wait(2);
  game.Tap("btn_wheel");
  game.Until("LockPop", 10);
  game.Wait(0.5);
  game.Tap("btn_LOCK");
  game.Until("UIQuestMissionDialog", 60);
  EXPECT_FALSE(game.Sees("UIQuestWheel"));
}

TEST_F(IslandJourney, ChestsPayMoreInTheSecondRound) {
  LogIn("journey\njourney round 2\ncities 1\n");
  const std::int64_t before = Coins();
  OpenIsland();
  CollectAward();
  EXPECT_EQ(Coins(), before + 3 * kSpin * 11 / 10);
}

TEST_F(IslandJourney, AfterAllIslandsTheJourneyRestartsWithHigherPrizes) {
  LogIn("journey\ncities 6\ncities 6\ncities 6\ncities 6\n");
  OpenIsland();
  for (int chest = 0; chest < 5; ++chest) CollectAward();
  LetTheWheelTurn();
  EXPECT_FALSE(game.Sees("UIQuestIsland/PassTxt")) << "there is no next level";
  game.Tap("UIQuestIsland/Pass");
  game.Until("UIQuestPassInfo");
  game.Wait(1);
  const Node& level = game.Find("UIQuestPassInfo/level20");
  EXPECT_TRUE(level.GetAbove<ScrollView>()->node->WorldRect().Contains(level.WorldRect().Center()))
      << "the list opens at the current level";
  game.Tap("UIQuestPassInfo/CloseBtn");
  game.Gone("UIQuestPassInfo");
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  EXPECT_TRUE(game.Sees("UIQuestChapter/Revert/finger"));
  game.Tap("UIQuestChapter/Revert");
  game.Until("btn_revert");
  game.Wait(1);
  EXPECT_EQ(Shown::Marks(game.Find("UIQuestNewDialog"), {"newQuest", "revertQuest", "end"}), "revertQuest ");
  game.Tap("btn_revert");
  game.Gone("UIQuestNewDialog");
  game.Until("UIQuestIsland", 30);
  game.Wait(1);
  game.Tap("City0/Chest");
  EXPECT_EQ(game.Text("ExtarAward/Text"), "10%\n+MORE");
  EXPECT_TRUE(game.Sees("City1/Lock"));
}

TEST_F(IslandJourney, ALogoutAtTheWheelOpensNoDialog) {
  SpinForTheLastStar();
  game.Until("UIQuestWheel", 30);
  LogOut();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIQuestBackDialog"));
}

// The prize wheel opens while the player is still in the machine. Back on the map, a plane flies to the new island.
TEST_F(IslandJourney, AStarInTheLastCityOpensTheNextIsland) {
  SpinForTheLastStar();
  LetTheWheelTurn();
  game.Until("UIQuestBackDialog", 30);
  game.Wait(1);
  EXPECT_EQ(game.Text("UIQuestBackDialog/Title"), "NEXT ISLAND OPEN!");
  game.Tap("BackBtn");
  game.Until("UIQuestIsland", 60);
  EXPECT_EQ(game.Text("City5/Value"), "0/6") << "the star hasn't flown yet";
  game.Expect("City5/Value", "1/6");
  game.Wait(5);
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  EXPECT_TRUE(game.Sees("Island2/lockIcon"));
  game.Until("pbItemPlane");
  Changes all(game, "UIQuestChapter");
  for (const char* const sound : {"Quest_maps_airplan", "Quest_maps_light"}) Hears(sound);
  game.Gone("pbItemPlane");
  EXPECT_EQ(all.ReadNew(),
            "Island2/lockIcon: gone\n"
            "pbItemPlane: gone\n"
            "unlockeffect: there\n"
            "Island2/icon: there\n"
            "Island2/progress: there, 0/24\n");
  game.Tap("Island2/icon");
  game.Until("UIQuestIsland", 30);
}

struct NewIsland : IslandJourney {
  // Opens the next island with a star, but enters a city before the map can show the new island. Then leaves the city.
  void SeeACityFirst(const std::string& eventsInTheCity = {}) {
    SpinForTheLastStar();
    LetTheWheelTurn();
    game.Until("UIQuestBackDialog", 30);
    game.Wait(1);
    game.Tap("BackBtn");
    game.Until("UIQuestIsland", 60);
    game.Expect("City5/Value", "1/6");
    game.Wait(5);
    game.Tap("City5/btn");
    game.Until("ButtonSpin", 60);
    game.Gone("UILoadingTable");
    TriggerEvents(eventsInTheCity);
    GameApp::Interface().GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  }
  void CloseTheIsland() {
    game.Until("UIQuestIsland", 60);
    game.Wait(5);
    game.Tap("UIQuestIsland/CloseBtn");
    game.Gone("UIQuestIsland");
  }
};
TEST_F(NewIsland, IsShownLaterIfThePlayerEntersACityFirst) {
  SeeACityFirst();
  CloseTheIsland();
  game.Until("pbItemPlane", 10);
}
TEST_F(NewIsland, IsLockedAgainInTheNextSeason) {
  SeeACityFirst("journey ends 2\n");
  game.Until("UIQuestRank", 60);
  game.Wait(1);
  game.Tap("btn_js");
  CollectAward();
  CloseTheIsland();
  game.Wait(5);
  EXPECT_TRUE(game.Sees("Island2/lockIcon"));
}

// The player has 19 stars. The wheel's next spin needs 20.
TEST_F(IslandJourney, TheWheelShowsWhatItsNextSpinNeeds) {
  WinTheCityAndStay();
  game.Until("UIQuestTool/Wheel");
  EXPECT_FALSE(game.Sees("UIQuestTool/dot"));
  game.Wait(0.5);
  game.Tap("UIQuestTool/Wheel");
  game.Until("UIQuestWheel");
  game.Wait(3);
  EXPECT_FALSE(game.Sees("goSpinPop"));
  game.Expect("needCollectTv", "COLLECT 1");
  game.Until("goSpinPop", 5);
  EXPECT_FALSE(game.Sees("LockPop"));
  game.Wait(0.5);
  game.Tap("closeGoSpin");
  game.Gone("goSpinPop");
  game.Tap("btn_showSpinTip");
  game.Until("goSpinPop", 0.5);
  game.Wait(0.5);
  game.Tap("btn_spin");
  game.Gone("UIQuestWheel");
  EXPECT_TRUE(game.Sees("ButtonSpin")) << "the player is already in the machine";
}

// Players in the new-player guide get an invitation to the journey at login. A press on it opens the island.
struct Invited : IslandJourney,
                 testing::WithParamInterface<std::tuple<const char*, const char*, const char*, const char*>> {};
TEST_P(Invited, OpensTheIsland) {
  AllowOffers({20, 24});
  const auto& [events, invitation, go, page] = GetParam();
  Player::newcomer.level = 20, Player::newcomer.pbStatus = 1;
  GameFixture::LogIn(events);
  game.Until("Quest", 60);
  game.Wait(2);
  game.Until(invitation);
  game.Wait(1);
  if (game.Sees("UINewQuestRookiePop")) EXPECT_EQ(game.Text("UINewQuestRookiePop/coin"), "900,000,000");
  game.Tap(std::string(invitation) + "/" + go);
  game.Until(page, 30);
  EXPECT_FALSE(game.Sees(invitation));
}
INSTANTIATE_TEST_SUITE_P(Each, Invited,
                         testing::Values(std::tuple("", "UINewQuestRookiePop", "go", "UINewQuestRookie"),
                                         std::tuple("journey\n", "UIQuestNewDialog", "btn_newQuest",
                                                    "UIQuestChapter")));

// The player collects the free gifts first. The gold pass then adds its gifts for the same levels.
TEST_F(IslandJourney, ABoughtPassAddsTheGiftsOfLevelsAlreadyReached) {
  LogIn("journey\ncities 3\n");
  OpenIsland();
  for (int chest = 0; chest < 3; ++chest) CollectAward();
  game.Tap("UIQuestIsland/Pass");
  game.Until("UIQuestPassInfo");
  game.Wait(1);
  const std::int64_t before = Coins();
  game.Tap("CollectBtn");
  CollectGifts();
  EXPECT_EQ(Coins(), before + 3 * 90'000);
  EXPECT_FALSE(game.Sees("CollectBtn"));
  game.Tap("BuyBtn");
  game.Until("BuyBtn_gold");
  game.Wait(1);
  game.Tap("BuyBtn_gold");
  CollectAward();
  game.Until("UITreasureFirstGet");
  LayerManager::CloseAllPanel({"UITreasureFirstGet"});
  game.Until("UIQuestPassBuyCollect");
  game.Wait(1);
  game.Tap("check");
  game.Gone("UIQuestPassBuyCollect");
  CloseVipNews();
  game.Tap("level2/track1");
  CollectGifts();
  constexpr std::int64_t kTimes = 5;  // gifts of the pass are multiplied by 5 at the player's level
  EXPECT_EQ(Coins(), before + 3 * 90'000 + kTimes * 100'000 * 2);
}

// A wild stamp fills the last page. The rows and the page pay, and the next round starts with an empty album.
TEST_F(IslandJourney, TheLastStampOfAPagePaysAndBeginsTheNextRound) {
  LogIn("journey\ntravel page 0 1\ncases 4 1\n");
  OpenIsland();
  const std::int64_t before = Coins();
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIQuestCollectMain");
  game.Wait(1);
  game.Tap("Slot4");
  game.Until("Choice110");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIQuestWildSelect/lLevel"), "9/10");
  EXPECT_EQ(game.Text("UIQuestWildSelect/lCoinNum"), "600,000,000");
  game.Tap("Choice110");
  game.Tap("UIQuestWildSelect/BtnSure");
  game.Until("UIQuestWildExchangeDialog");
  game.Wait(1);
  game.Tap("UIQuestWildExchangeDialog/BtnSure");
  game.Until("UIQuestWildAwardDialog");
  game.Wait(1);
  game.Tap("UIQuestWildAwardDialog/BtnSure");
  Hears("quest_seal_stamp");
  EXPECT_LT(Shown(), Coins()) << "the rows' coins fly one after the other, then the page's";
  Hears("quest_stamp_complete");
  game.Until("UIQuestNextRound");
  EXPECT_EQ(Coins(), before + (3 * 100'000 + 500'000) * 120 / 100);
  EXPECT_EQ(Shown(), Coins());
  game.Wait(1);
  game.Tap("UIQuestNextRound/BtnSure");
  game.Gone("UIQuestNextRound");
  EXPECT_EQ(game.Text("lProgress"), "10/10") << "the album stays until the new gain has been counted";
  game.Until("UIGuideQuestCollectNext");
  game.Wait(1);
  game.Tap("BtnGuide");
  game.Gone("UIGuideQuestCollectNext");
  EXPECT_EQ(game.Text("lProgress"), "0/43");
  EXPECT_EQ(game.Text("lRound"), "ROUND.2");
  EXPECT_EQ(game.Text("lGain"), "40%");
  const std::string first = game.Text("UIQuestCollectMain/lPage");
  EXPECT_FALSE(game.Sees("UIQuestCollectMain/BtnLeft")) << "this is the first page";
  for (int page = 0; page < 3; ++page) game.Tap("UIQuestCollectMain/BtnRight");
  EXPECT_EQ(game.Text("UIQuestCollectMain/lPage"), "4 / 4");
  EXPECT_FALSE(game.Sees("UIQuestCollectMain/BtnRight"));
  for (int page = 0; page < 3; ++page) game.Tap("UIQuestCollectMain/BtnLeft");
  EXPECT_EQ(game.Text("UIQuestCollectMain/lPage"), first);

  TriggerEvents("travel page 1 1\ncases 4 1\n");
  game.Wait(1.5);
  game.Tap("Slot4");
  game.Until("Choice211");
  game.Wait(1);
  game.Tap("Choice211");
  game.Tap("UIQuestWildSelect/BtnSure");
  game.Until("UIQuestWildExchangeDialog");
  game.Wait(1);
  game.Tap("UIQuestWildExchangeDialog/BtnSure");
  game.Until("UIQuestWildAwardDialog");
  game.Wait(1);
  game.Tap("UIQuestWildAwardDialog/BtnSure");
  game.Gone("UIQuestCollectMain/mask", 20);
  EXPECT_NE(game.Text("UIQuestCollectMain/lPage"), first) << "the album turns to the stamp's page";
  EXPECT_FALSE(game.Sees("UIQuestNextRound")) << "one page of four is full";
  EXPECT_TRUE(game.Sees("UIQuestCollectMain/nTotalFinish"));
  const auto expectPage = [this](int stamps, const char* coins, const char* group, bool isFull) {
    SCOPED_TRACE(game.Text("UIQuestCollectMain/lPage"));
    const Node& album = game.Find("UIQuestCollectMain");
    EXPECT_EQ(game.Text("lTotalPoint"), coins);
    EXPECT_EQ(game.Text("lProgress"), "11/43") << "of all pages";
    EXPECT_EQ(Shown::Is(album, "nTotalFinish"), isFull);
    for (int row = 0; row < 3; ++row) {
      const Node& reward = *album.FindDeep("Group" + std::to_string(row));
      EXPECT_EQ(Shown::Marks(reward, {"open", "closed"}), isFull ? "open " : "closed ");
      EXPECT_EQ(Shown::Words(reward, "Coins"), group);
    }
    for (int place = 0; place < 12; ++place) {
      const Node& stamp = *album.FindDeep("Stamp" + std::to_string(place));
      EXPECT_EQ(stamp.Active(), place < stamps) << place;
      if (place < stamps)
        EXPECT_EQ(Shown::Marks(stamp, {"spIcon", "missing"}), isFull ? "spIcon " : "missing ") << place;
    }
  };
  // The album's second page pays 1,000 million coins. The second round adds 40%.
  expectPage(11, "1,400,000K", "280M", true);
  game.Tap("UIQuestCollectMain/BtnRight");
  expectPage(12, "2,100,000K", "420M", false);
  game.Tap("UIQuestCollectMain/BtnRight");
  expectPage(10, "2,800,000K", "560M", false);
}

TEST_F(IslandJourney, ASeasonsEndPaysThePlaceOnceAndStartsANewJourney) {
  LogIn("journey\ncities 6\njourney ends 2\n");
  game.Until("UIQuestRank", 30);
  game.Wait(1);
  const Node& result = game.Find("UIQuestRank");
  EXPECT_EQ(
      Shown::Marks(result, {"endTip", "TimeTv", "Tabs", "btn_js", "btn_close", "btn_info", "notRank", "myRankItem"}),
      "endTip btn_js myRankItem ");
  EXPECT_EQ(game.Text("endTip"), "You finished last season at No. 2!");
  EXPECT_EQ(game.Text("UIQuestRank/jp"), "60,000,000,000");
  EXPECT_EQ(Shown::Marks(game.Find("myRankItem"), {"medal1", "medal2", "medal3", "rank"}), "medal2 ");
  const auto players = Shown::Rows(game.Find("rankNode/Rows"));
  ASSERT_EQ(players.size(), 15U);
  const auto& ended = Journey().EndMsg->lastRankInfo;  // the ended season's list; RankLst already has the new season
  for (std::size_t i = 0; i < players.size(); ++i) ExpectPlayer(*players[i], *ended.at(i), int(i) + 1, i == 1);
  game.Tap("btn_js");
  CollectAward();
  game.Gone("UIQuestRank");
  EXPECT_EQ(Coins(), 1'000'000 + 3'600'000);
  OpenIsland();
  EXPECT_FALSE(game.Sees("UIQuestRank"));
  EXPECT_TRUE(game.Sees("City1/Lock"));
  EXPECT_EQ(game.Text("PassTxt"), "0/4");
}

TEST_F(IslandJourney, ASeasonsEndUnseenAtLogoutIsShownAtTheNextLogin) {
  LogIn("journey\njourney ends 2\n");
  game.Until("UIQuestRank", 30);
  LogOut();
  Journey().EndMsg = nullptr;  // removes the result, as a restart of the game would
  game.Tap("BtnLater");
  game.Until("UIQuestRank", 60);
  game.Expect("endTip", "You finished last season at No. 2!");
}

// At the season's end, the map closes. When the player opens the map again, it shows the season's prize.
TEST_F(IslandJourney, ASeasonCanEndWhileTheMapIsOpen) {
  LogIn("journey\ncities 1\n");
  OpenIsland();
  const auto season = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->newIslandPassInfo->cfg;
  Time::SetWallMillis(season->endTime * std::int64_t(1000) - 20'000);
  game.Until("UIAward");
  CollectAward();
  game.Wait(3);
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  game.Tap("UIQuestChapter/CloseBtn");
  game.Gone("UIQuestChapter");
  game.Tap("Quest/BtnItem");
  game.Until("btn_end", 40);
  game.Wait(1);
  EXPECT_EQ(Shown::Marks(game.Find("UIQuestNewDialog"), {"newQuest", "revertQuest", "end"}), "end ");
  game.Tap("btn_end");
  game.Gone("UIQuestChapter");
  game.Wait(3);
  game.Tap("Quest/BtnItem");
  game.Until("UIQuestRank", 30);
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIQuestNewDialog"));
  game.Tap("btn_js");
  CollectAward();
  game.Until("UIQuestIsland", 30);
}

// The player presses the map's close button while an island opens over it.
TEST_F(IslandJourney, AnOpeningIslandKeepsItsChests) {
  LogIn("journey\ncities 6\n");
  OpenIsland();
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  game.Wait(1);
  const Vec2 close = Input::WorldToScreen(game.Find("UIQuestChapter/CloseBtn").WorldRect().Center());
  game.Tap("Island1/icon");
  game.Until([&] { return LayerManager::FindPanel("UIQuestIsland") != nullptr; });
  game.TapAt(close);
  CollectAward();  // of the first chest, which the island opens by itself
}

TEST_F(IslandJourney, ASeasonCanEndWhileAnIslandLoads) {
  InjectNetworkFaults();
  LogIn("journey\n");
  game.Tap("Quest/BtnItem");
  game.Until("UIQuestChapter", 30);
  plan = {.trouble = NetworkFault::Late, .frame = 1};
  game.Until("UILoading");
  GameApp::Interface().SendEvent<CloseQuestChapterEvent>();
  game.Gone("UILoading");
  game.Wait(8);
  EXPECT_FALSE(game.Sees("UIQuestIsland"));
}

// The server has paid the prize already, so the player still sees it.
TEST_F(IslandJourney, ASeasonCanEndWhileTheWheelTurns) {
  LogIn("journey\ncities 6\nisland wheel 1\n");
  OpenTheIslandBefore();
  for (int chest = 0; chest < 5; ++chest) CollectAward();
  game.Until("UIQuestWheel", 30);
  game.Until([] { return IsHeard("quest_wheel_spin"); }, 20);
  GameApp::Interface().SendEvent<CloseQuestChapterEvent>();
  game.Gone("UIQuestIsland");
  CollectAward();
  game.Gone("UIQuestWheel");
  EXPECT_EQ(Shown(), Coins());
  EXPECT_FALSE(game.Sees("UIQuestChapter"));
}

// Each guide is shown once, and leads to the next one.
TEST_F(IslandJourney, GuidesLeadFromTheFirstGiftToTheAlbum) {
  Player::newcomer.pbStatus = 1;
  LogIn("journey\ncities 2\n");
  OpenIsland();
  CollectAward();
  CollectAward();
  game.Wait(2);
  game.Tap("UIQuestIsland/Pass");
  game.Until("UIGuideQuestPass1");
  game.Wait(1);
  game.Tap("level1/track0");
  CollectGifts();
  game.Until("UIGuideQuestPass2");
  game.Wait(1);
  game.Tap("BuyBtn");
  game.Until("UIGuideQuestPass3");
  game.Wait(1);
  game.Tap("BtnGuide");
  game.Gone("UIGuideQuestPass3");
  game.Tap("UIQuestPassBuy/cha");
  game.Gone("UIQuestPassBuy");
  game.Tap("UIQuestPassInfo/CloseBtn");
  game.Until("UIGuideQuestCollect1");
  game.Wait(1);
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIGuideQuestCollect2");
  for (const char* const told : {"Slots: Win travel cases", "Group0: A full row", "Total: And the whole page"}) {
    game.Wait(1);
    EXPECT_THAT(ToldBy(game.Find("UIGuideQuestCollect2")), testing::StartsWith(told));
    game.Tap("BtnGuide");
  }
  game.Gone("UIGuideQuestCollect2");
  game.Tap("UIQuestCollectMain/BtnClose");
  game.Gone("UIQuestCollectMain");
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIQuestCollectMain");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("BtnGuide"));
}

TEST_F(IslandJourney, TheCoinsOfAFullPageAreShownEvenIfTheAlbumIsClosed) {
  LogIn("journey\ntravel page 0 1\ncases 4 1\n");
  const std::int64_t before = Coins();
  ReqUseIslandWildStamp(110, 1);
  game.Until("UIAward");
  EXPECT_EQ(game.Text("UIAward/value"), Coins::TransGoldValue(Coins() - before, 12));
  CollectAward();
}

TEST_F(IslandJourney, TheCoinsOfAStampUnseenAtLogoutAreShownAtTheNextLogin) {
  LogIn("journey\ntravel page 0 1\ncases 4 1\n");
  OpenIsland();
  game.Tap("UIQuestIsland/Collect");
  game.Until("UIQuestCollectMain");
  const std::int64_t before = Coins();
  ReqUseIslandWildStamp(110, 1);
  game.Until("UIQuestWildAwardDialog");
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  EXPECT_EQ(game.Text("UIAward/value"), Coins::TransGoldValue(Coins() - before, 12));
  CollectAward();
}

TEST_F(IslandJourney, CasesCanBeOpenedAwayFromTheAlbum) {
  LogIn("journey\ncases 2 3\n");
  const auto open = [this] {
    LayerManager::OpenPanel(LayerID::UIQuestCollectOpen, UIQuestCollectOpenData{.slot = 2});
    game.Until("UIQuestCollectOpen");
    game.Wait(0.5);
  };
  open();
  game.Tap("UIQuestCollectOpen/BtnOne");
  game.Gone("UIQuestCollectOpen");
  game.Wait(1);
  EXPECT_EQ(QuestStamps::Held(2), 2);
  open();
  game.Tap("UIQuestCollectOpen/BtnAll");
  game.Gone("UIQuestCollectOpen");
  game.Wait(1);
  EXPECT_EQ(QuestStamps::Held(2), 0);
}

TEST_F(IslandJourney, ItsRulesAndTheMapsGuideCanBeClosed) {
  LogIn("journey\n");
  LayerManager::OpenPanel(LayerID::UIQuestInfoDialog_Rookie);
  game.Until("UIQuestInfoDialog_Rookie");
  game.Wait(0.5);
  game.Tap("UIQuestInfoDialog_Rookie/Btn");
  game.Gone("UIQuestInfoDialog_Rookie");
  OpenIsland();
  game.Tap("UIQuestIsland/CloseBtn");
  game.Gone("UIQuestIsland");
  LayerManager::OpenPanel(LayerID::UIQuestGuide);
  game.Until("UIQuestGuide/tipsGroup");
  game.Wait(1);
  game.Tap("Island1/icon");
  game.Until("UIQuestIsland", 30);
  EXPECT_FALSE(game.Sees("UIQuestGuide"));
}

TEST_F(IslandJourney, HasAButtonWithItsProgressInAnyMachine) {
  LogIn("journey\ncities 3\n");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("ButtonSpin", 60);
  game.Wait(3);
  OpenTools(game);
  game.Wait(1);
  const int percent = std::stoi(game.Text("ToolQuest/ProTxt"));
  EXPECT_GT(percent, 0);
  EXPECT_LT(percent, 100);
  EXPECT_FALSE(game.Sees("ToolQuestRookie"));
  game.Tap("ToolQuest");
  game.Until("UIQuestIsland", 60);
}

}  // namespace

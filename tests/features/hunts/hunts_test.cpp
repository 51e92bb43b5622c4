#include "api/bets.h"
#include "api/constants.h"
#include "api/game_app.h"
#include "api/panels/features.h"
#include "api/storage.h"
#include "api/theme_tools.h"
#include "api/user.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/hunts/messages.h"
#include "features/hunts/panel_ids.h"
#include "features/hunts/win_shows.h"
#include "features/hunts/world_cards.h"
#include "features/hunts/world_hunt_system.h"
#include "gateway/features/calendar.h"
#include "gateway/player.h"
#include "hunts_fixture.h"
#include "network_faults.h"
#include "protocol/PlatData/hunts.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

TEST_F(Hunts, ANewPlayersFirstMachineHasNoTools) {
  Enter(1);
  for (const char* const tool : {"UIThemeTool/Arrow", "UIThemeWishTool", "UIThemeRank", "UIThemeGroupRank"})
    EXPECT_FALSE(game.Sees(tool)) << tool;
}

TEST_F(Hunts, TakingPartCostsMoreAndEarnsPoints) {
  Enter(10);
  Spin();
  const std::int64_t before = Coins();
  EXPECT_EQ(Stake(), Bet());
  TakePart("ToolWorldHunt");
  TakePart("ToolThreeDExtraBet");
  EXPECT_EQ(Stake(), Bet() + Bet() * 5 / 100 + Bet() * 25 / 100);
  Spin();
  EXPECT_EQ(Coins(), before - Stake());
  const int points = *GameApp::Interface().GetModel<IWorldHuntModel>()->TreaHuntInfo()->treaPoint;
  EXPECT_GT(points, 0);
  EXPECT_TRUE(GameApp::Interface().GetSystem<IStorageSystem>()->GetDataByIdOr<std::optional<WorldHuntLocalData>>(
      "WorldHuntTimes"))
      << "saved for the next start";
  OpenTools(game);
  // The points need some time to fly to the button.
  game.Expect("ToolWorldHunt/Points", std::to_string(points));
}

TEST_F(Hunts, AnOfferShowsTheCostOfASpinIncludingTheOtherHunt) {
  Enter(10);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThreeDExtraBetThemeTip);
  game.Until("UIThreeDExtraBetThemeTip");
  EXPECT_EQ(game.Text("UIThreeDExtraBetThemeTip/lTotal"), "75,000K");
  ReqChangeHuntSwitch(1, int(Define::C_Common::EnumCollectSys::WorldHunt));
  game.Until("UIThreeDExtraBetThemeTip/lOther");
  EXPECT_EQ(game.Text("UIThreeDExtraBetThemeTip/lBase"), "60,000K");
  EXPECT_EQ(game.Text("UIThreeDExtraBetThemeTip/lOther"), "+3,000K");
  EXPECT_EQ(game.Text("UIThreeDExtraBetThemeTip/lExtra"), "+15,000K");
  EXPECT_EQ(game.Text("UIThreeDExtraBetThemeTip/lPercent"), "25%");
  EXPECT_EQ(game.Text("UIThreeDExtraBetThemeTip/lTotal"), "78,000K");
  game.Tap("BtnOk");
  game.Wait(1);
  EXPECT_EQ(game.Text("TextTotalBet"), "78,000,000");
}

TEST_F(Hunts, ClosingTheirPagesAsksWhetherToTakePart) {
  Enter(10);
  using namespace Define::C_Layer;
  for (const auto& [panel, name, cross, question] :
       {std::tuple(int(LayerID::UIWorldHuntMain), std::string("UIWorldHuntMain"), "BtnClose", "UIWorldHuntThemeTip"),
        std::tuple(int(LayerID::UIThreeDExtraBetSlot), std::string("UIThreeDExtraBetSlot"), "btn_close",
                   "UIThreeDExtraBetThemeTip")}) {
    LayerManager::OpenPanel(panel);
    game.Until(name);
    game.Wait(1);
    game.Tap(name + "/" + cross);
    game.Gone(name);
    game.Wait(1);
    const bool isWorld = panel == int(LayerID::UIWorldHuntMain);
    EXPECT_EQ(WordsIn(game, question),
              isWorld ? "WORLD HUNT, Each spin earns points for cards. Full books pay., BET, 60,000,000, 5%, "
                        "+3,000,000, EACH SPIN, 63,000,000, NOT NOW, TAKE PART"
                      : "GOLDEN SLOT, Each spin earns points for a slot that always pays., BET, 60,000K, 25%, "
                        "+15,000K, EACH SPIN, 75,000K, NOT NOW, TAKE PART");
    game.Tap(std::string(question) + "/BtnCancel");
    game.Gone(question);
  }
}

TEST_F(Hunts, TheGoldenSlotPaysAndTheNextSpinCanBegin) {
  Enter(10, "hunt points 100\nboss 4\n");
  TakePart("ToolThreeDExtraBet");
  game.Tap("ButtonReduceBet");  // lowers the bet to half of the usual one
  game.Tap("ButtonSpin");
  game.Until("UIThreeDExtraBetSlot");
  EXPECT_EQ(game.Text("line_4/mult"), "150M");  // the shown prize; its payment is checked below
  game.Wait(1);
  EXPECT_FALSE(game.Sees("lineWin"));
  Changes slot(game, "UIThreeDExtraBetSlot");
  game.Wait(2);
  EXPECT_EQ(slot.ReadNew(), "progressBg: there, 100/100 points\n") << "the bar charges";
  game.Until("Effect_CF_tingpai");
  EXPECT_EQ(slot.ReadNew(), "progressBg: gone\nEffect_CF_tingpai: there\nbtn_spin: usable -> off\n");
  game.Gone("Effect_CF_tingpai");
  EXPECT_EQ(slot.ReadNew(), "Effect_CF_tingpai: gone\nlineWin: there\n");
  EXPECT_FALSE(game.Find("UIThreeDExtraBetSlot/Slot").Get<SlotGame>()->InSpin) << "the last reel still turns";
  game.Until("UIThreeDExtraBetNormalPop");
  const std::int64_t before = Coins(), line = 5 * Bet();
  game.Wait(3);
  EXPECT_EQ(WordsIn(game, "UIThreeDExtraBetNormalPop"), "YOU WIN, 150,000,000, COLLECT");
  game.Tap("collect");
  game.Gone("UIThreeDExtraBetSlot");
  game.Wait(1);
  EXPECT_EQ(Coins(), before + line);
  sounds.Expect({"extra3D_enter", "extra3D_spin", "reel_stop", "extra3D_round", "Regular_slot_speed", "extra3D_stop",
                 "extra3D_result", "Regular_slot_reward", "extra3D_light", "extra3D_end"});
  Spin();
  EXPECT_EQ(Coins(), before + line - Stake());
}

TEST_F(Hunts, TheGrandPrizeIsAnnouncedAfterItIsCollected) {
  Enter(10, "hunt points 100\nboss 8\n");
  TakePart("ToolThreeDExtraBet");
  game.Tap("ButtonSpin");
  std::string counted;    // the win, which counts up on the screen
  std::string announced;  // names of the bosses that were shown; a boss announces one of the three best prizes
  std::set<const Node*> flying;
  std::int64_t thrown = 0;  // sum of the small amounts that float up while the win counts up
  game.Until(
      [&] {
        if (game.Sees("lTotalScore")) counted = game.Text("lTotalScore");
        for (const char* const boss : {"boss1", "boss2", "boss3"})
          if (game.Sees(std::string("UIThreeDExtraBetBossComing/") + boss) && !announced.ends_with(boss))
            announced += boss;
        const std::set<const Node*> before = std::exchange(flying, {});
        if (const Node* const area = Node::FindActive("spawnArea"))
          for (const Node* const part : area->Children())
            if (part->ActiveSelf() && flying.insert(part).second && !before.contains(part)) {
              std::string text = part->GetBelow<Text>()->GetText();
              std::erase_if(text, [](char c) { return c < '0' || c > '9'; });
              thrown += std::stoll(text);
            }
        return game.Sees("UIThreeDExtraBetBossPop");
      },
      60);
  EXPECT_EQ(counted, "900,000,000");
  EXPECT_EQ(announced, "boss2") << "the middle one of the three";
  EXPECT_EQ(Shown::Picture(game.Find("UIThreeDExtraBetBossPop"), "Picture"), "🐸");
  EXPECT_GE(thrown, 900'000'000);
  EXPECT_FALSE(game.Sees("UIBroadWorldHunt"));
  game.Wait(4);
  EXPECT_EQ(WordsIn(game, "UIThreeDExtraBetBossPop"), "GRAND PRIZE, 900,000,000, COLLECT");
  game.Tap("collect");
  game.Gone("UIThreeDExtraBetSlot");
  game.Until("UIBroadWorldHunt", 40);
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIBroadWorldHunt"), "Guest, won in the golden slot, 900,000,000");
  sounds.Expect({"extra3D_reward_maker", "extra3D_transition"});
}

TEST_F(Hunts, TheNextWeekIsOfferedWithoutLeavingTheMachine) {
  AllowOffers({27});
  Time::SetWallMillis(Calendar::EndOfSeason(Time::WallMillis(), 28) - 5 * kMinuteMillis);
  Enter(10);
  Spin();
  EXPECT_FALSE(game.Sees("UIWorldHuntThemeTip"));
  TakePart("ToolWorldHunt");
  game.Until("ToolWorldHunt/timeNode", 12);  // the hunt's button shows the time and the points alternately
  EXPECT_FALSE(game.Sees("ToolWorldHunt/Points"));
  game.Until(
      [this] {
        Unfold("ToolWorldHunt");
        return game.Sees("ToolWorldHunt/Points");
      },
      6);
  game.Tap("ButtonReduceBet");
  game.Until("ToolBetChangeTip/TimeTxt");
  EXPECT_THAT(game.Text("ToolBetChangeTip/TimeTxt"), testing::StartsWith("END TIME: 00:0"))
      << "it is the event's last day";
  Unfold("ToolWorldHunt");
  game.Tap("ToolWorldHunt/BtnOff");
  game.Gone("ToolWorldHunt/BtnOff");
  game.Wait(10 * 60);
  game.Tap("ButtonSpin");
  game.Until("UIWorldHuntThemeTip");
}

TEST_F(Hunts, ANewSeasonOfTheGoldenSlotIsOfferedOnce) {
  using namespace Calendar;
  AllowOffers({28});
  Player::newcomer.level = 10;
  Time::SetWallMillis(BeginOfWeek(WeekAt(Time::WallMillis(), kMonday) + 1, kMonday) - kMinuteMillis);
  LogIn();
  game.Wait(120);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThreeDExtraBetPop);
  game.Tap("UIThreeDExtraBetPop/anniu");
  game.Until("UIThreeDExtraBetThemeTip", 60);
  game.Tap("BtnCancel");
  game.Gone("UIThreeDExtraBetThemeTip");
  Spin();
  EXPECT_FALSE(game.Sees("UIThreeDExtraBetThemeTip"));
}

TEST_F(Hunts, ALostReplyOfTheGoldenSlotLosesNothing) {
  Enter(10, "hunt points 100\nboss 4\nboss lost\n");
  TakePart("ToolThreeDExtraBet");
  game.Tap("ButtonSpin");
  game.Until("UIThreeDExtraBetSlot");
  game.Until("UIThreeDExtraBetSlot/btn_close", 30);
  game.Wait(0.5);
  game.Tap("UIThreeDExtraBetSlot/btn_close");
  game.Gone("UIThreeDExtraBetSlot");
  const std::int64_t before = Coins();
  Spin();
  EXPECT_EQ(Coins(), before - Stake());
  game.Until("UIThreeDExtraBetNormalPop", 20);  // the prize is shown again, as the server has kept the result
  game.Wait(3);
  game.Tap("collect");
  game.Gone("UIThreeDExtraBetSlot");
  game.Wait(1);
  EXPECT_EQ(Coins(), before - Stake() + 5 * Bet());
}

TEST_F(Hunts, AnUnclaimedPrizeIsShownInTheNextMachine) {
  Enter(10, "hunt points 100\nboss 4\n");
  TakePart("ToolThreeDExtraBet");
  game.Tap("ButtonSpin");
  game.Until("UIThreeDExtraBetNormalPop", 60);
  const std::int64_t before = Coins();
  LogOut();
  game.Tap("BtnLater");
  game.Until("GameEntry_1000");
  game.Wait(2);
  EXPECT_EQ(Coins(), before);
  game.Tap("GameEntry_1000/BtnEntry");
  game.Until("UIThreeDExtraBetNormalPop", 60);
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIThreeDExtraBetSlot")) << "only the prize is shown again";
  game.Tap("collect");
  game.Gone("UIThreeDExtraBetNormalPop");
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 5 * Bet());
}

TEST_F(Hunts, ATipOfAToolStaysForFourSecondsWhateverTheReelsDo) {
  Enter(10);
  const Ref<Node> tip = Node::Create("A", GameApp::Interface().GetSystem<IThemeToolSystem>()->NodeTip());
  tip->Add<ThemeToolTips>()->Show();
  game.Tap("ButtonSpin");
  game.Wait(3.5);
  EXPECT_TRUE(tip && tip->ActiveSelf());
  game.Wait(1.5);
  EXPECT_FALSE(tip);
}

TEST_F(Hunts, PointsBecomeCards) {
  Enter(10, "hunt points 930\n");
  TakePart("ToolWorldHunt");
  Spin();
  EXPECT_EQ(WordsIn(game, "WorldHuntTips"), "You have enough points for new cards!, OPEN");
  game.Tap("WorldHuntTips/BtnEnter");
  game.Until("UIWorldHuntOpen");
  game.Wait(0.5);
  EXPECT_EQ(
      WordsIn(game, "UIWorldHuntOpen"),
      "NEW CARDS, CHINA, 0/8, doubles, 0/5, EGYPT, 0/8, doubles, 0/5, GREECE, 0/8, doubles, 0/5, MAYA, 0/8, doubles, "
      "0/5, YOUR POINTS, 930, TURN, for, 930, points");
  Changes page(game, "UIWorldHuntOpen");
  game.Tap("BtnExchange");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(), "lTotalPoint: 930 -> 0\nBtnExchange: usable -> off\n");
  game.Wait(5);
  game.Tap("UIWorldHuntOpen/BtnClose");
  EXPECT_TRUE(game.Sees("UIWorldHuntOpen")) << "the compass still shows what it has found";
  game.Wait(5);
  game.Tap("UIWorldHuntOpen/BtnClose");
  game.Gone("UIWorldHuntOpen");
  std::size_t cards = 0;
  int doubles = 0;
  for (const auto& book : GameApp::Interface().GetModel<IWorldHuntModel>()->TreaHuntInfo()->codexInfo)
    cards += book->cardIDs.size(), doubles += book->process;
  EXPECT_EQ(cards + std::size_t(doubles), 7);
  sounds.Expect({"worldhunt_compass", "worldhunt_reward_appears", "worldhunt_reward_fly", "worldhunt_reward_hit",
                 "worldhunt_compass_pop"});
  EXPECT_EQ(game.Text("UIWorldHuntMain/lTotalPoint"), "0");
}

TEST_F(Hunts, AFullBookIsShownEvenIfTheReplyIsLost) {
  InjectNetworkFaults();
  Enter(10, "full book 0\nhunt points 930\n");
  TakePart("ToolWorldHunt");
  Spin();
  game.Tap("WorldHuntTips/BtnEnter");
  game.Until("UIWorldHuntOpen");
  game.Wait(0.5);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("BtnExchange");
  game.Until("UIWorldHuntOpen/nFull");
  game.Until("UIWorldHuntMain/nFullMask");
}

TEST_F(Hunts, AFullBookLeadsToFreeGamesAndBack) {
  Enter(10, "full book 0\nhunt points 930\n");
  TakePart("ToolWorldHunt");
  Spin();
  const std::int64_t bet = Bet();
  game.Tap("WorldHuntTips/BtnEnter");
  game.Until("UIWorldHuntOpen");
  game.Wait(0.5);
  Changes cards(game, "UIWorldHuntOpen"), books(game, "UIWorldHuntMain");
  game.Tap("BtnExchange");
  game.Until("UIWorldHuntOpen/nFull", 20);
  game.Wait(0.6);  // until the bars are filled
  EXPECT_THAT(cards.ReadNew(), testing::StartsWith("nFull: there\n"
                                                   "k1/num/sliderNum: 88% -> 100%\n"
                                                   "k1/num/lNum: 7/8 -> 8/8\n"));
  game.Gone("UIWorldHuntOpen", 20);
  EXPECT_THAT(books.ReadNew(), testing::AllOf(testing::StartsWith("BtnClose: gone\nPage0/lNum: 7/8 -> 8/8\n"),
                                              testing::EndsWith("lTotalPoint: 930 -> 0\n"
                                                                "BtnPoint: usable -> off\n")))
      << "although the server's book is already empty again";
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("nFullMask"));
  EXPECT_FALSE(game.Sees("BtnStart")) << "the full book is shown first";
  game.Until("UIWorldHuntMainGuide", 20);
  game.Wait(1.5);
  EXPECT_TRUE(game.Find("BtnStart").WorldRect().Contains(game.Find("UIWorldHuntMainGuide/nFinger").Position()));
  EXPECT_THAT(books.ReadNew(), testing::EndsWith("nFullMask: there, YOUR BOOK IS FULL! FREE GAMES\n"));
  EXPECT_NE(game.Text("Page0/lNum"), "8/8") << "the page now shows the new book";
  sounds.Expect({"worldhunt_light_flow", "worldhunt_vortex", "worldhunt_feature_hit"});
  game.Tap("BtnStart");
  game.Gone("UIWorldHuntMainGuide");
  game.Until("UIFreeStartPop_10070", 60);
  game.Wait(1);
  game.Tap("ButtonCollect");
  game.Until("UIFreeDialog_10070", 400);
  game.Wait(3);
  game.Tap("ButtonCollect");
  game.Gone("Cover", 60);
  game.Until("UITheme_10000", 60);
  game.Gone("UILoadingTable");
  game.Wait(1);
  EXPECT_EQ(Bet(), bet);
  const std::int64_t before = Coins();
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n");
  Spin();
  EXPECT_EQ(Coins(), before - Stake());
}

TEST_F(Hunts, CardsOpenByThemselvesOnceThereAreEnough) {
  AllowOffers({33});
  Enter(10);
  TakePart("ToolWorldHunt");
  Spin();
  for (int cards = 1; cards <= 3; ++cards) {
    EXPECT_FALSE(game.Sees("UIWorldHuntMain")) << cards;
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\n");
    TriggerEvents("hunt points 3150\n");
    game.Wait(1);
    Spin();
  }
  game.Until("UIWorldHuntMain", 20);
}

TEST_F(Hunts, AnOpenBookClosesWithItsSeason) {
  Enter(10);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWorldHuntMain);
  game.Until("UIWorldHuntMain/lLeftTime");
  EXPECT_EQ(WordsIn(game, "UIWorldHuntMain"),
            "WORLD HUNT, CHINA, 0/8, EGYPT, 0/8, GREECE, 0/8, MAYA, 0/8, CHINA, A full "
            "book wins free games:, 8, Spin to earn points for cards, Duplicate cards add more:, 0/5, FREE SPIN+2, "
            "YOUR POINTS, 0, GET CARDS");
  Time::SetWallMillis(Calendar::EndOfSeason(Time::WallMillis(), 28) - 3'000);
  game.Gone("UIWorldHuntMain", 10);
}

TEST(WorldCards, RareCardsComeFirstAndExtraCardsLast) {
  PlatEvent::Rsp_OpenHuntTreasure answer;
  // The server lists each extra card twice: in `extraCards`, and also among the new cards or the duplicates.
  answer.cards = {1, 2, 7}, answer.repeatCards = {13, 3, 2}, answer.extraCards = {7, 2};
  using WorldCards::Won;
  const auto stars = [](int card) { return card == 13 || card == 2 ? 3 : 1; };
  EXPECT_EQ(WorldCards::Ordered(answer, stars), (std::vector<Won>{{2, 3, Won::New},
                                                                  {13, 3, Won::Double},
                                                                  {1, 1, Won::New},
                                                                  {3, 1, Won::Double},
                                                                  {7, 1, Won::Extra},
                                                                  {2, 3, Won::Extra}}));
}

TEST(ScoreParts, GrowAndNeverPayMoreThanThereIs) {
  EXPECT_EQ(ScoreParts(1000, 4), (std::vector<std::int64_t>{250, 312, 375, 63}));
  EXPECT_EQ(ScoreParts(1000, 10).back(), 0);
  EXPECT_EQ(ScoreParts(3, 5), (std::vector<std::int64_t>{0, 0, 0, 0, 3}));
}

}  // namespace

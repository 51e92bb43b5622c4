#include "api/challenge.h"
#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/shop.h"
#include "api/user.h"
#include "challenge_fixture.h"
#include "changes.h"
#include "engine/draw/art.h"
#include "engine/folders.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/messages.h"
#include "features/mail/mail_model.h"
#include "gateway/features/challenge/merge_game.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/Mail.msg.h"
#include "protocol/Mission.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/merge_board.h"
#include "rules/pipe_board.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/guide_mask.h"
#include "words_in.h"

namespace {

TEST(MergeBoard, TellsWhichItemsMerge) {
  const MergeBoard::Items items(
      {{101, 1, 1}, {104, 1, 4}, {105, 1, 5}, {106, 1, 6}, {901, 8, 1}, {801, 9, 1, true}, {802, 9, 2, true}});
  const struct {
    int moved, onto;
    bool can;
    // The item 106 has the highest level of its family, so two of them can't merge.
  } cases[] = {{101, 101, true},  {101, 104, false}, {106, 106, false}, {801, 104, true},  {104, 801, true},
               {801, 105, false}, {802, 105, true},  {802, 106, false}, {801, 801, false}, {801, 802, false},
               {901, 901, false}, {801, 901, false}, {101, 777, false}};
  for (const auto& c : cases) EXPECT_EQ(items.CanMerge(c.moved, c.onto), c.can) << c.moved << " " << c.onto;
  EXPECT_EQ(items.Merged(802, 105), 106);
  EXPECT_EQ(items.Merged(104, 801), 105);
}

TEST(MergeBoard, EachCellOpensWithOneLevel) {
  std::vector<int> opened(MergeBoard::kCells);
  for (int area = 0; area < MergeBoard::kLevels; ++area)
    for (const int cell : MergeBoard::CellsOf(area)) ++opened[std::size_t(cell)];
  EXPECT_EQ(opened, std::vector<int>(MergeBoard::kCells, 1));
  EXPECT_TRUE(MergeBoard::IsOpen(15, 1));
  EXPECT_FALSE(MergeBoard::IsOpen(12, 1));
}

// Two bubbles on the board have expired. A request for one of them must not end the other one.
TEST(MergeBoard, EachBubbleEndsAlone) {
  constexpr std::int64_t kNow = 1'000, kSecondEnd = 1'091;
  MergeTable table(1);
  MergeTable::Game game = table.New(1);
  table.BeginLevel(game, 1, 1, 1);
  const int first = table.Blow(game, 104, kNow)->pos;
  const int second = table.Blow(game, 104, kNow + 1)->pos;
  table.EndBubble(game, kSecondEnd - 1, kSecondEnd);
  EXPECT_FALSE(table.BubbleAt(game, first));
  EXPECT_EQ(game.wheel->pos[std::size_t(first)], 601);
  EXPECT_TRUE(table.BubbleAt(game, second));
}

TEST_F(Challenge, TokensBringThingsThatMerge) {
  LogIn("challenge game 0\nboosts 3\n");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  game.Tap("mult1");
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIMergeMain");
  game.Wait(1);
  EXPECT_EQ(Tokens(), 20);
  game.Expect("P2", "3 TIMES");
  game.Expect("P3", "3 TIMES");
  // At most four kinds of items appear at this level. So at least two of five new items are equal.
  for (int i = 0; i < 5; ++i) {
    game.Tap("AbilityIcon");
    game.Wait(1.2);
  }
  EXPECT_EQ(Tokens(), 10);
  ASSERT_EQ(Taken().size(), 5U);
  ExpectBoardAsTold(game);
  const auto [from, to] = Pair();
  ASSERT_GE(from, 0);
  const int id = Wheel().pos[std::size_t(from)];
  Drag(from, to);
  const std::size_t left = 4 + Wheel().allBubble.size();  // 4 items, and a bubble that the merge may have brought
  EXPECT_EQ(Taken().size(), left);
  EXPECT_EQ(Wheel().pos[std::size_t(to)], id + 1);
  ExpectBoardAsTold(game);
  // After re-entry, the board comes from the server, which must have the merged item, too.
  game.Tap("UIMergeMain/CloseBtn");
  game.Gone("UIMergeMain");
  OpenBoard();
  EXPECT_EQ(Wheel().pos[std::size_t(to)], id + 1);
  EXPECT_EQ(Taken().size(), left);
}

// Two items that can merge pulse. After a merge, the next hint comes 2 seconds later; after any other move, at once.
TEST_F(Challenge, AHintFollowsEachChangeOfTheBoard) {
  LogIn("merge level 1\ntokens 20\nboosts 1\n");
  OpenBoard();
  game.Tap("WildIcon");
  for (int i = 0; i < 5; ++i) {
    game.Wait(1.2);
    game.Tap("AbilityIcon");
  }
  const auto hinted = [this] {
    return std::ranges::count_if(
        Taken(), [this](int cell) { return game.Find("Item" + std::to_string(cell)).Find("Content")->scale.x > 1; });
  };
  game.Wait(2.2);
  EXPECT_EQ(hinted(), 2);
  const auto [from, to] = Pair();
  ASSERT_GE(from, 0);
  Drag(from, to);
  EXPECT_EQ(hinted(), 0);
  game.Wait(1.5);
  EXPECT_EQ(hinted(), 2);
  const std::vector<int> open = MergeBoard::CellsOf(0);
  Drag(to, *std::ranges::find_if(open, [](int cell) { return Wheel().pos[std::size_t(cell)] == 0; }));
  EXPECT_EQ(hinted(), 2);
}

// Usually, players choose a multiplier before a game. A new player's first game begins without this choice.
TEST_F(Challenge, ANewPlayersFirstGameBeginsAtOnce) {
  Player::newcomer.pbStatus = 1, Player::newcomer.level = 20;
  LogIn("challenge game 0\n");
  OpenBoard();
  game.Tap("AbilityIcon");
  game.Wait(1.2);
  EXPECT_EQ(Tokens(), 19);
}

TEST_F(Challenge, TheLastOrderEndsTheLevelAndAllIsPaidOnce) {
  const ExpectSounds all{"MergeBgm",      "box_freeze",    "box_move",          "challenge_box", "challenge_collect",
                         "challenge_fly", "challenge_hit", "challenge_levelup", "level_tips",    "levelup_complete"};
  LogIn("merge level 2\nchallenge chest 2\n");
  OpenBoard();
  const auto game_ = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::ChallengeGameInfo>()->mergeGame;
  const std::int64_t order = game_->target.back()->reward, level = game_->levelReward[1]->rewardInfo->coin;
  const std::int64_t before = Coins();
  game.Tap("Order0/collectBtn");
  game.Until("UIMergeLevel", 20);
  Changes levels(game, "UIMergeLevel");
  game.Until("UIAward", 20);
  EXPECT_EQ(levels.ReadNew(), "Level2/Done: there\n");
  game.Wait(9);  // seconds; the page must stay open until the player closes it
  EXPECT_TRUE(Node::FindActive("UIMergeLevel"));
  game.Tap("BtnCollect");
  game.Gone("UIAward");
  game.Wait(1);
  EXPECT_EQ(levels.ReadNew(),
            "Level2/Now: gone\n"
            "Level3/Now: there\n");
  game.Gone("UIMergeLevel", 20);
  game.Wait(3);
  EXPECT_EQ(Coins(), before + order + level);
  game.Expect("LvTxt", "LEVEL 3/6");
  EXPECT_TRUE(game.Sees("Order2"));
  ExpectBoardAsTold(game);
  game.Tap("UIMergeMain/CloseBtn");
  game.Gone("UIMergeMain");
}

TEST_F(Challenge, TheLastLevelLeadsToTheFinalPrizeAndANewGame) {
  const ExpectSounds all{"challenge_complete"};
  LogIn("merge level 7\n");
  const std::int64_t coins = Coins(), diamonds = Diamonds();
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIMergeMain/FinalCol");
  game.Wait(1);
  game.Tap("UIMergeMain/CloseBtn");  // ignored, like all presses while the prize is counted
  game.Tap("UIMergeMain/AbilityIcon");
  game.Until("UIMergeLoopCollect");
  const Node& board = game.Find("UIMergeMain/Items");
  EXPECT_EQ(Shown::Rows(board).size(), 0U) << "all items have flown into the prize";
  EXPECT_EQ(game.Text("UIMergeMain/FinalCol/CoinFinCol"), Coins::TransGoldValue(1'500'000, 12));
  EXPECT_EQ(game.Text("UIMergeMain/FinalCol/DiaFinCol"), "20");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIMergeLoopCollect/CoinTxt"), Coins::TransGoldValue(1'500'000, 13));
  EXPECT_EQ(game.Text("UIMergeLoopCollect/DiTxt"), "20");
  game.Tap("UIMergeLoopCollect/Btn");
  game.Until("UIChallengeMutl", 20);
  EXPECT_EQ(Coins(), coins + 1'500'000);
  EXPECT_EQ(Diamonds(), diamonds + 20);
  EXPECT_FALSE(game.Sees("UIMergeMain"));
}

TEST_F(Challenge, AFinalPrizeUnseenAtLogoutIsShownOnceAtTheNextLogin) {
  LogIn("merge level 7\n");
  const std::int64_t coins = Coins();
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIMergeLoopCollect");
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "CHALLENGE");
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), coins);
  CollectAward();
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), coins + 1'500'000);
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl", 4);
}

TEST_F(Challenge, AFinalPrizeCollectedRightBeforeLogoutIsNotShownAgain) {
  LogIn("merge level 7\n");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIMergeLoopCollect");
  game.Wait(1);
  game.Tap("UIMergeLoopCollect/Btn");
  LogOut();
  game.Tap("BtnLater");
  game.Until("Challenge_Merge", 60);
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(Challenge, AFinalPrizeIsStillShownIfTheGameEndsMeanwhile) {
  LogIn("merge level 7\nchallenge ends 30\n");
  const std::int64_t coins = Coins();
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIMergeLoopCollect");
  game.Until("UIBLevelEndTipsDialog", 60);
  game.Wait(1);
  game.Tap("UIBLevelEndTipsDialog/CloseBtn");
  game.Until("UIAward");
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), coins);
  CollectAward();
  EXPECT_EQ(GameApp::Interface().GetModel<IUserModel>()->VisibleGold(), coins + 1'500'000);
}

TEST_F(Challenge, AnOrdersCoinsUnseenAtLogoutAreShownAtTheNextLogin) {
  LogIn("merge level 2\n");
  OpenBoard();
  const std::int64_t before = Coins();
  game.Tap("Order0/collectBtn");
  game.Until([&] { return Coins() > before; });
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  EXPECT_EQ(WordsIn(game, "UIAward"), "ORDER FILLED, COLLECT, " + Coins::TransGoldValue(Coins() - before, 12));
}

TEST_F(Challenge, AChestOfTheLastOrderIsOfferedBeforeTheBoardCloses) {
  LogIn("merge level 6\nchallenge chest 2\n");
  OpenBoard();
  GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::ChallengeGameInfo>()->box = {1, 1, 1, 1};
  game.Tap("collectBtn");
  CollectAward();  // collects the prize of the level
  game.Until("UIChallengeTreasureCol_Merge");
  game.Wait(1);
  game.Tap("UIChallengeTreasureCol_Merge/CloseBtn");
  game.Until("UIMergeLoopCollect");
}

TEST_F(Challenge, AnItemIsSoldAndRestoredAndSplit) {
  LogIn("merge level 1\n");
  OpenBoard();
  // The board has two items, of the levels 2 and 3. The player sells the one of level 2.
  const int cell = std::ranges::min(Taken(), {}, [](int each) { return Wheel().pos[std::size_t(each)] % 100; });
  const int id = Wheel().pos[std::size_t(cell)];
  const std::string item = "Item" + std::to_string(cell);
  ExpectBoardAsTold(game);
  game.Tap(item);
  game.Tap("Tips/Sell");
  game.Wait(0.5);
  ExpectBoardAsTold(game);
  EXPECT_TRUE(game.Sees("Tips/Undo"));
  EXPECT_FALSE(game.Sees("Order0/collectBtn")) << "one of the order's two items is missing";
  EXPECT_EQ(Wheel().pos[std::size_t(cell)] / 100, 6);
  game.Tap("Tips/Undo");
  game.Wait(0.5);
  EXPECT_EQ(Wheel().pos[std::size_t(cell)], id);
  ExpectBoardAsTold(game);
  const std::int64_t before = Coins();
  game.Tap("Tips/Sell");
  game.Wait(0.5);
  // The item has become coins. The next tap on them collects them, even if another item was selected meanwhile.
  game.Tap("Item" + std::to_string(Taken().front() == cell ? Taken().back() : Taken().front()));
  game.Tap(item);
  game.Wait(3);
  EXPECT_EQ(Coins(), before + 2'000);
  EXPECT_EQ(Taken().size(), 1U);
  ExpectBoardAsTold(game);
  game.Tap("Item" + std::to_string(Taken().front()));
  game.Tap("Tips/Split");
  game.Until("UISplitItemDialog");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UISplitItemDialog"), "SPLIT, 100, Lv.3, →, Lv.2, Lv.2, 5");
  game.Tap("UISplitItemDialog/Button");
  game.Wait(1);
  EXPECT_EQ(Taken().size(), 2U);
  EXPECT_EQ(Diamonds(), 95);
  ExpectBoardAsTold(game);
}

TEST_F(Challenge, ABoardThatNoMoveCanReachIsRejected) {
  LogIn("merge level 1\n");
  OpenBoard();
  const std::vector<std::int32_t> before = Wheel().pos;
  Wheel().pos[17] = 108;
  ReqMergeMoveTool1(GameApp::Interface().GetModel<BLevelModel>()->WheelData());
  game.Wait(1);
  EXPECT_EQ(Wheel().pos, before);
  ExpectBoardAsTold(game);
  game.Tap("UIMergeMain/CloseBtn");
  game.Gone("UIMergeMain");
}

TEST_F(Challenge, SpinsBringTokensAndTheEndOfThePeriodClosesTheGame) {
  constexpr int kSpins = 16;
  std::string nothing;
  for (int spin = 0; spin < kSpins; ++spin) nothing += "nothing\n";
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", nothing);
  LogIn("merge level 1\nchallenge ends 120\n");
  game.Tap("GameEntry_1000/BtnEntry");
  game.Gone("UILoadingTable");
  game.Until("ButtonSpin");
  game.Wait(1);
  for (int spin = 0; spin < kSpins; ++spin) {
    SpinOnce(game);
  }
  EXPECT_EQ(Tokens(), 12);
  GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame();
  game.Until("UIMergeMain");
  game.Until("UIBLevelEndTipsDialog", 120);
  EXPECT_FALSE(game.Sees("UIMergeMain"));
  game.Wait(1);
  game.Tap("UIBLevelEndTipsDialog/CloseBtn");
  game.Gone("UIBLevelEndTipsDialog");
  GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame();
  game.Until("UIChallengeMutl");
}

// The merge game's period ends during the disconnect. After the reconnect, the next period has another game.
TEST_F(Challenge, APeriodThatEndedDuringADisconnectClosesTheGame) {
  LogIn("merge level 1\n");
  OpenBoard();
  TriggerEvents("challenge ends 700000\n");
  game.Wait(2);
  EXPECT_TRUE(game.Sees("UIMergeMain"));
  GameApp::Interface().GetNet<IPlatNet>()->ReqGetPlatInfo();
  game.Until("UIBLevelEndTipsDialog");
  EXPECT_FALSE(game.Sees("UIMergeMain"));
}

// The server's reply to a step is lost. After some seconds, the game shows the result, and the player can continue.
TEST_F(Challenge, AStepWithALostReplyIsShownLater) {
  InjectNetworkFaults();
  LogIn("merge level 1\ntokens 5\n");
  OpenBoard();
  const std::size_t before = Taken().size();
  for (std::size_t step = 1; step <= 4; ++step) {
    if (step < 4) plan = {.trouble = NetworkFault::Lost, .frame = int(step)};
    game.Tap("AbilityIcon");
    game.Until([&] { return Taken().size() == before + step; }, 15);
    game.Wait(2);
    ExpectBoardAsTold(game);
  }
  EXPECT_EQ(Tokens(), 1);
}
TEST_F(Challenge, MergesDuringADisconnectStay) {
  constexpr std::size_t kItems = 7;  // of four kinds, so there are always two pairs
  InjectNetworkFaults();
  LogIn("merge level 1\ntokens 20\n");
  OpenBoard();
  while (Taken().size() < kItems) {
    game.Tap("AbilityIcon");
    game.Wait(1.2);
  }
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  ReqChallengeProgress();
  game.Wait(0.5);
  for (int merge = 0; merge < 2; ++merge) Drag(Pair().first, Pair().second);
  const std::vector<int> merged = Wheel().pos, cells = Taken();
  EXPECT_EQ(cells.size(), kItems - 2);
  const auto expectAll = [&](const char* where) {
    for (const int cell : cells) EXPECT_EQ(Wheel().pos[std::size_t(cell)], merged[std::size_t(cell)]) << where;
  };
  game.Wait(60);
  expectAll("on the screen");
  game.Tap("UIMergeMain/CloseBtn");
  game.Gone("UIMergeMain");
  OpenBoard();
  expectAll("at the server");
}
TEST_F(Challenge, AChestWonDuringADisconnectIsShown) {
  InjectNetworkFaults();
  LogIn("merge level 1\nchallenge chest 2\n");
  OpenBoard();
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Tap("collectBtn");
  CollectAward();  // collects the prize of the level
  game.Wait(4);
  game.Expect("UIMergeMain/Count", "1/4");
}
TEST_F(Challenge, ARefusedRequestCanBeRepeatedAtOnce) {
  LogIn("merge level 2\ntokens 5\nrefuse 20038\n");
  OpenBoard();
  const std::size_t before = Taken().size();
  const auto isFree = [this] { return game.Find("AbilityIcon").Get<Button>()->Interactable(); };
  game.Tap("AbilityIcon");
  game.Wait(0.5);
  EXPECT_EQ(Refused(PlatEvent::PUT_MOVE_DEGRADE_TOOL), 1U);
  ASSERT_TRUE(isFree());
  game.Tap("AbilityIcon");
  game.Wait(2);
  EXPECT_EQ(Taken().size(), before + 1);
  TriggerEvents("refuse 20039\n");
  game.Wait(1.5);
  game.Tap("Order0/collectBtn");
  game.Wait(0.5);
  EXPECT_EQ(Refused(PlatEvent::MERGE_COLLECT), 1U);
  ASSERT_TRUE(isFree());
  game.Tap("Order0/collectBtn");
  game.Until("UIMergeLevel", 10);
  TriggerEvents("refuse 20039\n");
  game.Until("UIAward", 10);
  EXPECT_EQ(Refused(PlatEvent::MERGE_COLLECT), 1U) << "the level's prize, which the player gets next time";
}
TEST_F(Challenge, APrizeIsShownEvenIfADisconnectLosesTheReply) {
  InjectNetworkFaults();
  LogIn("merge level 2\n");
  OpenBoard();
  const auto game_ = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::ChallengeGameInfo>()->mergeGame;
  const std::int64_t level = game_->levelReward[1]->rewardInfo->coin;
  game.Tap("Order0/collectBtn");
  game.Until("UIMergeLevel", 10);
  plan = {.trouble = NetworkFault::Cut, .frame = 1};
  game.Until("UIAward");
  EXPECT_EQ(game.Text("UIAward/value"), Coins::TransGoldValue(level, 12));
  CollectAward();
  game.Gone("UIMergeLevel");
  game.Expect("LvTxt", "LEVEL 3/6");
}
TEST_F(Pipes, ARefusedTurnCanBeRepeatedAtOnce) {
  Open("pipe level 1\ntokens 5\nrefuse 20160\n");
  const int tokens = Tokens();
  for (const int left : {tokens, tokens - 1}) {
    ASSERT_TRUE(game.Find("btn_spin").Get<Button>()->Interactable());
    game.Tap("btn_spin");
    game.Wait(2);
    EXPECT_EQ(Tokens(), left);
  }
  EXPECT_EQ(Refused(PlatEvent::PIPE_GAME_START_TURN), 1U);
}
TEST_F(Pipes, ATurnWithALostReplyIsShownLater) {
  InjectNetworkFaults();
  LogIn("challenge game 1\n");
  if (game.Sees("UIWaterPipePop")) game.Tap("UIWaterPipePop/btn_close");
  game.Gone("UIWaterPipePop");
  game.Tap("Challenge_Merge/BtnItem");
  game.Tap("mult0");
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIWaterPipeMain");
  game.Wait(1);
  const int tokens = Tokens();
  // Each of the first three turns loses one reply: the first, the second, or the third. The last turn loses none.
  for (const int turn : {1, 2, 3, 4}) {
    TriggerEvents("pipe turn 2\n");
    game.Wait(1);
    if (turn < 4) plan = {.trouble = NetworkFault::Lost, .frame = turn};
    game.Tap("btn_spin");
    game.Until([&] { return Laid(2) == turn; }, 15);
    game.Wait(4);
    ExpectPipesAsTold(game);
  }
  EXPECT_EQ(Tokens(), tokens - 4);
}

// --- The challenge pass ---

// The free gifts of the first two levels, which are worth three spins each.
constexpr std::int64_t kFreeGifts = 2 * 90'000;

TEST_F(Challenge, PassLevelsArePaidOnceAndGoldenOnesAfterThePurchase) {
  LogIn("vip 3 3725\nchallenge pass 30\nmerge level 1\n");
  OpenBoard();
  const std::int64_t before = Coins();
  const auto collect = [this](const std::string& panel) {
    game.Until(panel);
    game.Wait(0.5);
    game.Tap(panel + "/CollectBtn");
    CollectAward();
    game.Wait(1);
  };
  collect("UICollectPass_Merge");  // this panel opens by itself
  EXPECT_EQ(Coins(), before + kFreeGifts);
  BuyPass("BuyBtn");
  const std::int64_t bought = Coins();
  EXPECT_GE(bought, before + 5'000'000);
  collect("UICollectPassPlus_Merge");  // this panel opens by itself, too
  EXPECT_EQ(Coins(), bought + 3 * 150'000);
}

TEST_F(Challenge, AGoldenGiftIsCollectedAlone) {
  LogIn("vip 3 3725\nchallenge pass 30\nmerge level 1\n");
  OpenBoard();
  game.Until("UICollectPass_Merge");
  game.Wait(0.5);
  game.Tap("UICollectPass_Merge/BtnClose");
  BuyPass("UIChallengePassInfo_Merge/BuyBtn");
  game.Until("UICollectPassPlus_Merge");
  game.Wait(0.5);
  game.Tap("UICollectPassPlus_Merge/BtnClose");
  game.Gone("UICollectPassPlus_Merge");
  const std::int64_t before = Coins();
  game.Tap("pbLevel/Golden");
  game.Until("UICollectPassPlus_Merge");
  game.Wait(0.5);
  game.Tap("UICollectPassPlus_Merge/CollectBtn");
  CollectAward();
  EXPECT_EQ(Coins(), before + 150'000);
}

// The connection breaks during the payment, so the next request of the page gets no reply.
TEST_F(Challenge, ThePassIsSoldOnceEvenIfTheConnectionDies) {
  InjectNetworkFaults();
  LogIn("vip 3 3725\nmerge level 1\n");
  OpenBoard();
  game.Tap("PassInfo");
  game.Until("UIChallengePassInfo_Merge");
  GameApp::Interface().RegisterEvent<RspNotifyPayResultEvent>(
      *UIKit::Root().node, [](const RspNotifyPayResultEvent&) { plan = {.trouble = NetworkFault::Dead, .frame = 1}; });
  BuyPass("BuyBtn");
  EXPECT_FALSE(game.Sees("BuyBtn"));
}

// While the payment is pending, the player opens the free gifts, which also offer the pass.
TEST_F(Challenge, ThePassIsSoldOnceEvenIfThePaymentIsLate) {
  LogIn("vip 3 3725\nchallenge pass 30\nmerge level 1\n");
  OpenBoard();
  game.Until("UICollectPass_Merge");
  game.Wait(0.5);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 3\n");
  game.Tap("UICollectPass_Merge/BuyBtn");
  game.Gone("UICollectPass_Merge");
  game.Tap("pbLevel/Free");
  game.Until("UICollectPass_Merge");
  CollectAward();
  game.Until("UIPassBuyPlusCollect");
  EXPECT_FALSE(game.Sees("UICollectPass_Merge/BuyBtn"));
  game.Wait(1);
  game.Tap("UIPassBuyPlusCollect/check");
  game.Until("UICollectPassPlus_Merge");
}

TEST_F(Challenge, AnAwardStaysOpenWhenThePeriodEnds) {
  LogIn("vip 3 3725\nmerge level 1\nchallenge ends 25\n");
  OpenBoard();
  game.Tap("PassInfo");
  game.Until("UIChallengePassInfo_Merge");
  game.Wait(1);
  game.Tap("BuyBtn");
  game.Until("UIAward");
  game.Until("UIBLevelEndTipsDialog", 40);
  game.Wait(1);
  LayerManager::FindPanel("UIBLevelEndTipsDialog")->CloseSelf();
  CollectAward();
}

TEST_F(Challenge, UnclaimedPassRewardsComeByMailAtTheEnd) {
  LogIn("challenge ends 20\nchallenge pass 30\n");
  game.Wait(25);
  // The first mail welcomes new players. The second one has the rewards that the player hasn't collected.
  const auto& mails = GameApp::Interface().GetModel<MailModel>()->Mails;
  ASSERT_EQ(mails.Size(), 2);
  const auto* const mail = mails.Find(2);
  ASSERT_TRUE(mail && !(*mail)->packages.empty());
  EXPECT_EQ((*mail)->packages.front()->num, kFreeGifts);
}

TEST_F(Challenge, AGoodPlaceInTheRankingIsPaidOnceWhenThePeriodIsOver) {
  LogIn("challenge ends 20\nchallenge pass 1000\n");
  const std::int64_t before = Coins(), diamonds = Diamonds();
  game.Until("UIAward", 40);  // the ranking's award opens by itself
  game.Expect("UIAward/Title", "CHALLENGE: PLACE 1");
  for (int time = 0; time < 2; ++time) {
    GameApp::Interface().GetNet<IPlatNet>()->ReqCollectRankReward(Define::C_Common::RankType::BLevelRank);
    game.Wait(2);
    EXPECT_EQ(Coins(), before + 600'000);
    EXPECT_EQ(Diamonds(), diamonds + 60);
  }
  EXPECT_EQ(GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserRankDataInfo>()->challengeRankDan, 2);
}

// --- The pipe game ---

TEST_F(Challenge, ManyTokensBringAnInvitationInAMachine) {
  Player::newcomer.level = 30;
  EnterAMachine("tokens 150\n");
  game.Tap("ButtonSpin");
  game.Until("UIBLevelSpinPop", 20);
  const Node& tool = *Node::FindActive("UIThemeTool")->FindDeep("ToolChallenge");
  EXPECT_EQ(tool.FindDeep("lCurPoint")->Get<Text>()->GetText(), "<color=#FFEA00>150/</color>150");
  EXPECT_TRUE(tool.FindDeep("btn_play")->ActiveSelf());
  EXPECT_FLOAT_EQ(tool.FindDeep("Progress")->Get<Image>()->fillAmount, 1 / 16.F);
}

TEST_F(Challenge, NoStoppedClockIsShownBetweenTwoPeriods) {
  Player::newcomer.level = 30;
  EnterAMachine("tokens 5\n");
  const Node& clock = *Node::FindActive("UIThemeTool")->FindDeep("ToolChallenge")->FindDeep("lLeft");
  EXPECT_TRUE(clock.ActiveSelf());
  GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->challengePassInfo->cfg->endTime = 1;
  GameApp::Interface().SendEvent(ChallengePassReset{});
  EXPECT_FALSE(clock.ActiveSelf());
  game.Until([&] { return clock.ActiveSelf(); }, 15);  // until the gateway has sent the next period
}

TEST_F(Pipes, AWholePipeEndsTheLevelAndIsPaidOnce) {
  Open("pipe level 3\ntokens 5\npipe turn 2\n");
  const std::int64_t before = Coins();
  const auto goals = [this] {
    std::vector<const void*> pictures;
    for (const char* const goal : {"Goal1", "Goal2", "Goal3"})
      pictures.push_back(game.Find(goal).Get<Image>()->sprite->art.get());
    return pictures;
  };
  const auto thirsty = goals();
  game.Tap("btn_spin");
  game.Until("UIWaterGetLvAward");
  for (const std::size_t pipe : {0U, 1U, 2U}) EXPECT_EQ(goals()[pipe] != thirsty[pipe], pipe == 1) << pipe;
  EXPECT_EQ(game.Text("UIWaterGetLvAward/lLevel"), "LEVEL 3 IS DONE!");
  EXPECT_EQ(game.Text("UIWaterGetLvAward/awardCoin"), Coins::TransGoldValue(30'000, 13));
  CollectLevel();
  game.Until("UIWaterLvChoose");
  Changes levels(game, "UIWaterLvChoose");
  game.Wait(9);  // seconds; the page must stay open until the player closes it
  EXPECT_EQ(levels.ReadNew(),
            "Level3/Now: gone\n"
            "Level3/Done: there\n"
            "Level4: plate -> plate usable\n"
            "Level4/Now: there\n");
  game.Tap("UIWaterLvChoose/Level4");
  game.Gone("UIWaterLvChoose");
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 30'000);
  EXPECT_EQ(Tokens(), 4);
  EXPECT_EQ(GameApp::Interface().GetModel<IMissionModel>()->WeekMission()->missionList.back()->progress[0], "1");
  EXPECT_EQ(Game().curLv, 4);
  EXPECT_EQ(Laid(2), 0);
  ExpectPipesAsTold(game);
  game.Tap("UIWaterPipeMain/btn_close");
  game.Gone("UIWaterPipeMain");
}

TEST_F(Pipes, AutomaticTurnsGoOnAfterOneWithoutAPrize) {
  Open("pipe level 1\ntokens 5\npipe turn 0\n");
  const int tokens = Tokens();
  game.Hold("btn_spin", 2.5);
  game.Until([&] { return Tokens() == tokens - 2; }, 10);
}

TEST_F(Pipes, APrizeUnseenAtLogoutIsShownAtTheNextLogin) {
  Open("pipe level 3\ntokens 5\npipe turn 2\n");
  game.Tap("btn_spin");
  game.Until("UIWaterGetLvAward");
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "CHALLENGE");
  game.Expect("UIAward/value", "30,000,000");
  CollectAward();
}

struct EndingPipes : Pipes {
  // Collects coins, and ends the period while they are flying.
  void CollectAtTheEnd(const std::string& page, const std::string& button) {
    game.Until(page);
    TriggerEvents("challenge ends 700000\n");
    game.Wait(3);
    game.Tap(page + "/" + button);
    GameApp::Interface().GetNet<IPlatNet>()->ReqGetPlatInfo();
    game.Until("UIBLevelEndTipsDialog");
    game.Wait(1);
    game.Tap("UIBLevelEndTipsDialog/CloseBtn");
    game.Wait(2);
    EXPECT_FALSE(game.Sees("UIAward")) << "shown again";
  }
};
TEST_F(EndingPipes, ShowALevelsPrizeOnce) {
  Open("pipe level 3\ntokens 5\npipe turn 2\n");
  game.Tap("btn_spin");
  CollectAtTheEnd("UIWaterGetLvAward", "btn_collect");
}
TEST_F(EndingPipes, ShowAKeysCoinsOnce) {
  Open("pipe key 1\ntokens 5\npipe turn 3\n");
  game.Tap("btn_spin");
  CollectAtTheEnd("UIChallengeTreasureColKey_Merge", "Btn");
}
TEST_F(EndingPipes, ShowAChestsCoinsOnce) {
  Open("pipe key 1\ntokens 5\npipe turn 7\n");
  game.Tap("btn_spin");
  game.Wait(9);
  TriggerEvents("pipe turn 3\n");
  game.Wait(1);
  game.Tap("btn_spin");
  game.Tap("UIChallengeTreasureColKey_Merge/Btn");
  CollectAtTheEnd("UIChallengeTreasureAw_Merge", "anniu");
}

TEST_F(Pipes, TheWinOfATurnUnseenAtLogoutIsShownAtTheNextLogin) {
  Open("pipe level 3\ntokens 5\npipe turn 5\n");
  game.Tap("btn_spin");
  game.Wait(0.5);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "CHALLENGE");
  game.Expect("UIAward/value", "60,000,000");
  CollectAward();
}

TEST_F(Pipes, LeavingDuringATurnShowsItsWinAtOnce) {
  Open("pipe level 3\ntokens 5\npipe turn 5\n");
  const std::int64_t before = Coins();
  game.Tap("btn_spin");
  game.Wait(0.5);
  game.Tap("UIWaterPipeMain/btn_close");
  game.Until("UIAward");
  game.Expect("UIAward/value", "60,000,000");
  CollectAward();
  EXPECT_EQ(Coins(), before + 60'000);
}

TEST_F(Pipes, TheLastPipeLeadsToTheFinalPrizeAndANewGame) {
  Open("pipe level 8\ntokens 5\npipe turn 1\n");
  const std::int64_t before = Coins();
  game.Tap("btn_spin");
  CollectLevel();
  CollectAward();
  game.Until("UIChallengeMutl");
  EXPECT_EQ(Coins(), before + 30'000 + 1'500'000);
  EXPECT_FALSE(game.Sees("UIWaterPipeMain"));
}

// The player collects the award of a chest. Then the challenge pass opens, because the pass has an unclaimed reward.
TEST_F(Pipes, ThePassFollowsAChestsAward) {
  LogIn("pipe key 1\nchallenge pass 400\ntokens 2\npipe turn 7\n");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UICollectPass_Merge");
  game.Tap("UICollectPass_Merge/BtnClose");
  game.Tap("UIChallengePassInfo_Merge/CloseBtn");
  game.Gone("UIChallengePassInfo_Merge");
  game.Tap("btn_spin");
  game.Wait(9);
  TriggerEvents("pipe turn 3\n");
  game.Wait(1);
  game.Hold("btn_spin", 2.5);
  game.Tap("UIChallengeTreasureColKey_Merge/Btn");
  game.Tap("UIChallengeTreasureAw_Merge/anniu");
  game.Until("UICollectPass_Merge");
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIChallengeShop"));
  game.Tap("UICollectPass_Merge/BtnClose");
  game.Tap("UIChallengePassInfo_Merge/CloseBtn");
  game.Until("UIChallengeShop");
}

// The player has won a piece of a pipe, and chooses which pipe gets it. This is still possible after re-entry.
TEST_F(Pipes, AJointCanGoToAnotherPipe) {
  Open("pipe level 5\ntokens 5\nboosts 2\npipe turn 1\n");
  game.Tap("btn_spin");
  game.Until("ChangeColor");
  game.Tap("UIWaterPipeMain/btn_close");
  game.Gone("UIWaterPipeMain");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("ChangeColor");
  game.Wait(0.5);
  EXPECT_EQ(Game().levelInfo[4]->onePipeInfo[0]->moveStep, 9);
  game.Tap("pipe_2");
  game.Until("UIWaterCheckChange");
  game.Tap("btn_cancle");
  game.Gone("UIWaterCheckChange");
  game.Tap("pipe_3");
  game.Until("UIWaterCheckChange");
  game.Tap("btn_sure");
  CollectLevel();
  EXPECT_EQ(GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(20004), 1);
  game.Until("UIWaterLvChoose");
  EXPECT_EQ(Game().levelInfo[4]->onePipeInfo[0]->moveStep, 9);
  EXPECT_EQ(Game().levelInfo[4]->onePipeInfo[2]->moveStep, 16);
}

TEST_F(Pipes, TheChoiceOfAMultiplierShowsWhatAStepCosts) {
  LogIn("challenge game 1\n");
  if (game.Sees("UIWaterPipePop")) game.Tap("UIWaterPipePop/btn_close");
  game.Gone("UIWaterPipePop");
  EXPECT_EQ(game.Text("Challenge_Merge/lTip"), "Pipe Connect");
  EXPECT_THAT(game.Text("Challenge_Merge/TimeTxt"), testing::HasSubstr(" Day"));
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  game.Tap("mult2");
  EXPECT_THAT(game.Text("UIChallengeMutl/info1"), testing::HasSubstr("3X"));
}

// The merge game and the pipe game share some panels. In the pipe game, these panels show other pictures.
TEST_F(Pipes, SharedPanelsLookLikeThePipes) {
  const auto shows = [this](const char* element, const char* picture) {
    EXPECT_EQ(game.Find(element).Get<Image>()->sprite->art, StandInSprite(picture)->art) << element;
  };
  Open("pipe level 1\nboosts 2\n");
  shows("UIChallengeProp/Prop3/spProp", "🎨");
  game.Tap("UIChallengeProp/Prop1");
  game.Until("UIChallengeShop");
  shows("UIChallengeShop/Frame", "pipes_panel");
  shows("UIChallengeShop/Node1/spProp", "🌟");
  game.Expect("UIChallengeShop/Node1/Title", "WILD REELS");
  EXPECT_EQ(game.Find("UIChallengeShop/Node1/TipsText").Get<Text>()->color, Rgb(0xbfe8ff));
}

TEST_F(Pipes, ANewPlayerIsGuidedOnce) {
  const ExpectSounds all{"common_guide_pop",       "waterPipe_clearance", "waterPipe_full",   "waterPipe_open",
                         "waterPipe_pipe_connect", "waterPipe_prop_wild", "waterPipe_result", "waterPipe_unlock"};
  Player::newcomer.clientSt &= ~kGuided;
  Open("pipe level 5\ntokens 5\nboosts 2\npipe turn 1\n");
  game.Until("UIWaterSpinGuide");
  // Checks that the guide highlights `part`, and that its text doesn't cover it.
  const auto isLit = [this](const std::string& guide, const char* part) {
    const auto* const light = game.Find(guide).GetBelow<EventPenetrate>();
    ASSERT_TRUE(light && light->target);
    EXPECT_EQ(light->target->name, part);
    const Rect words = game.Find(guide + "/tipsGroup").WorldRect(), lit = light->target->WorldRect();
    EXPECT_TRUE(words.y >= lit.y + lit.height || words.y + words.height <= lit.y) << part;
  };
  const auto tells = [this](const char* guide, const char* words) {
    EXPECT_THAT(game.Text(std::string(guide) + "/Words"), testing::StartsWith(words));
  };
  for (const auto& [part, words] : {std::pair("Lane1", "Three taps"), {"ReelBed", "Three matching"}}) {
    isLit("UIWaterSpinGuide", part);
    tells("UIWaterSpinGuide", words);
    game.Tap("UIWaterSpinGuide/Button");
  }
  game.Wait(0.5);
  isLit("UIWaterSpinGuide", "btn_spin");
  tells("UIWaterSpinGuide", "Tokens");
  game.Tap("btn_spin");
  game.Gone("UIWaterSpinGuide");
  EXPECT_TRUE(game.Sees("multInfo"));
  game.Until("UIWaterChangeGuide");
  for (const char* const words : {"You have a boost", "It was won", "Choosing another"}) {
    isLit("UIWaterChangeGuide", "ChangeColor");
    tells("UIWaterChangeGuide", words);
    game.Tap("UIWaterChangeGuide/Button");
  }
  game.Gone("UIWaterChangeGuide");
  game.Tap("pipe_1");
  game.Until("UIWaterCheckChange");
  game.Tap("UIWaterCheckChange/btn_sure");
  CollectLevel();
  game.Until("UIWaterLvChoose");
  game.Wait(4);
  game.Tap("UIWaterLvChoose/btn_close");
  game.Gone("UIWaterLvChoose");
  game.Wait(1);
  game.Tap("UIWaterPipeMain/btn_close");
  game.Gone("UIWaterPipeMain");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIWaterPipeMain");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIWaterSpinGuide"));
}

TEST_F(Pipes, TheGuideWaitsUntilThePassIsClosed) {
  Player::newcomer.clientSt &= ~kGuided;
  Open("challenge pass 30\npipe level 5\ntokens 5\n");
  game.Until("UICollectPass_Merge");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIWaterSpinGuide"));
  game.Tap("UICollectPass_Merge/BtnClose");
  game.Gone("UICollectPass_Merge");
  game.Tap("UIChallengePassInfo_Merge/CloseBtn");
  game.Until("UIWaterSpinGuide");
}

// One joint of the third pipe has a key for a chest. Without a chest, the player gets coins instead.
TEST_F(Pipes, AKeyWithoutAChestIsWorthCoins) {
  Open("pipe key 1\ntokens 5\npipe turn 3\n");
  const std::int64_t before = Coins();
  const Node& key = game.Find("Field/Key");
  const Vec3 joint = game.Find("Lane3/Way").Child(1 + PipeBoard::KeyJoint(1, 3))->Position();
  EXPECT_NEAR(key.Position().x, joint.x, 1);
  EXPECT_NEAR(key.Position().y, joint.y, 1);
  game.Tap("btn_spin");
  game.Until("UIChallengeTreasureColKey_Merge");
  game.Wait(3);
  EXPECT_EQ(WordsIn(game, "UIChallengeTreasureColKey_Merge"),
            "A KEY, Unopenable chests will turn into coins., OK, 30M");
  EXPECT_EQ(Coins(), before + 30'000);
  game.Tap("UIChallengeTreasureColKey_Merge/Btn");
  game.Gone("UIChallengeTreasureColKey_Merge");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("Field/Key"));
}

struct JointPipes : Pipes {
  std::int64_t before = 0;
  void ChooseTheKey() {
    Open("pipe key 1\ntokens 5\nboosts 1\npipe turn 2\n");
    before = Coins();
    game.Tap("btn_spin");
    game.Until("ChangeColor");
    game.Wait(0.5);
    game.Tap("pipe_3");
    game.Until("UIWaterCheckChange");
  }
};

TEST_F(JointPipes, AJointMovedToTheKeyWinsIt) {
  ChooseTheKey();
  game.Tap("UIWaterCheckChange/btn_sure");
  game.Until("UIChallengeTreasureColKey_Merge", 60);
  EXPECT_EQ(ServerValue(), before + 30'000);
}

TEST_F(JointPipes, PlayContinuesWhenTheReplyToTheChoiceIsLost) {
  InjectNetworkFaults();
  ChooseTheKey();
  plan = {.trouble = NetworkFault::Cut, .frame = 3};
  game.Tap("UIWaterCheckChange/btn_sure");
  game.Until([this] { return game.Find("btn_spin").Get<Button>()->Interactable(); }, 60);
  EXPECT_EQ(ServerValue(), before + 30'000) << "the joint has reached the key";
  const int tokens = Tokens();
  game.Tap("btn_spin");
  game.Until([tokens] { return Tokens() < tokens; });
}

// The fifth chest costs diamonds. The player must pay the price that the screen shows.
TEST_F(Pipes, AFifthChestCostsWhatItsOfferSays) {
  Player::newcomer.diamonds = 1'000;
  Open("pipe level 1\ntokens 100\n");
  for (int chest = 0; chest < 5; ++chest) {
    TriggerEvents("pipe turn 7\n");
    game.Wait(1);
    if (chest == 4)
      for (int times = 1; times < 3; ++times) {
        game.Tap("btn_mult");
        game.Wait(0.5);
      }
    game.Tap("btn_spin");
    game.Wait(9);
  }
  ASSERT_EQ(Game().gameMulti, 3);
  const std::int64_t diamonds = Diamonds();
  game.Until("UIChallengeTreasureCol_Merge");
  game.Wait(0.5);
  const int price = std::atoi(game.Text("UIChallengeTreasureCol_Merge/Btn/Text").c_str());
  game.Tap("UIChallengeTreasureCol_Merge/Btn");
  game.Until("UIChallengeTreasureAw_Merge");
  EXPECT_GT(price, 0);
  EXPECT_EQ(Diamonds(), diamonds - price);
}

TEST_F(Pipes, AutomaticPlayWaitsForTheDecisionOnAFifthChest) {
  const ExpectSounds all{"waterPipe_holdauto"};
  LogIn("challenge game 1\ntokens 100\n");
  if (game.Sees("UIWaterPipePop")) game.Tap("UIWaterPipePop/btn_close");
  game.Gone("UIWaterPipePop");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  game.Tap("mult1");
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIWaterPipeMain");
  const auto expectChest = [] { TriggerEvents("pipe turn 7\n"); };
  for (int chest = 0; chest < 4; ++chest) {
    expectChest();
    game.Wait(1);
    game.Tap("btn_spin");
    game.Wait(9);
  }
  expectChest();
  game.Wait(1);
  Changes button(game, "UIWaterPipeMain/btn_spin");
  game.Hold("btn_spin", 2.5);
  EXPECT_EQ(button.ReadNew(),
            "hold: gone\n"
            "tv_spin: SPIN -> STOP\n");
  game.Until("UIChallengeTreasureCol_Merge");
  const int tokens = Tokens();
  game.Wait(9);
  EXPECT_EQ(Tokens(), tokens);
  game.Tap("UIChallengeTreasureCol_Merge/CloseBtn");
  game.Until([&] { return Tokens() < tokens; });
  game.Tap("btn_spin");
  game.Wait(0.1);
  EXPECT_EQ(button.ReadNew(),
            "btn_spin: usable -> off\n"  // the player can't press it until this turn has ended
            "tv_spin: STOP -> SPIN\n"
            "hold: there, HOLD\nFOR AUTO\n");
}

TEST_F(Pipes, AChestIsKeptAndOpensForDiamonds) {
  const ExpectSounds all{"reward_box"};
  Open("pipe level 1\ntokens 5\npipe turn 7\n");
  game.Tap("btn_spin");
  game.Wait(8);
  ASSERT_EQ(Game().pipeBoxData.size(), 1U);
  const std::int64_t before = Coins();
  game.Gone("Chest0");  // the drawer with the chests closes by itself after 5 seconds
  game.Tap("Handle");
  game.Until("Chest0");
  game.Tap("Handle");
  game.Gone("Chest0", 2);
  game.Tap("Handle");
  game.Wait(0.5);
  const int price = std::stoi(game.Text("Chest0/Held/cost"));
  game.Tap("Chest0");
  game.Until("UIChallengeTreasureCol_Merge");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UIChallengeTreasureCol_Merge/Btn"), std::to_string(price));
  game.Tap("UIChallengeTreasureCol_Merge/Btn");
  game.Until("UIChallengeTreasureAw_Merge");
  game.Wait(1);
  game.Tap("anniu");
  game.Gone("UIChallengeTreasureAw_Merge");
  EXPECT_GT(Coins(), before);
  EXPECT_EQ(Diamonds(), 100 - price);
  EXPECT_TRUE(Game().pipeBoxData.empty());
}

}  // namespace

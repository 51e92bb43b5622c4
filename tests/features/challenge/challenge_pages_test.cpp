// Tests that the challenge's pages show the server's data, and that the player gets what they show.

#include "api/plat.h"
#include "api/plat_config.h"
#include "base/texts.h"
#include "challenge_fixture.h"
#include "engine/folders.h"
#include "engine/input.h"
#include "features/challenge/blevel_model.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "shown.h"
#include "ui/coins/coins.h"
#include "words_in.h"

using namespace PlatEvent;

namespace {

const Node& Page(const std::string& name) { return *Node::FindActive(name); }
std::string Number(std::int64_t number) { return std::to_string(number); }

template <class Game>
struct ShowingPages : Game {
  static const ChallengeGameInfo& Told() {
    return *GameApp::Interface().GetModel<IPlatModel>()->Section<ChallengeGameInfo>();
  }
  // Checks the list of levels: each level's prize, the finished levels, and the current one.
  void LevelsLookLike(const char* page, int now, const std::vector<std::int64_t>& coins, int stampsFrom) {
    for (int level = 1; level <= std::ssize(coins); ++level) {
      const std::string row = "Level" + Number(level);
      const bool hasStamps = level >= stampsFrom && level <= 8;
      EXPECT_EQ(Shown::Words(Page(page), row + "/Coin"),
                Coins::TransGoldValue(coins[std::size_t(level) - 1], 13) + (hasStamps ? "+" : ""))
          << level;
      EXPECT_EQ(Shown::Is(Page(page), row + "/Done"), level < now) << level;
      EXPECT_EQ(Shown::Is(Page(page), row + "/Now"), level == now) << level;
      EXPECT_EQ(Shown::Is(Page(page), row + "/Stamps"), hasStamps) << level;
    }
  }
};
using MergePages = ShowingPages<Challenge>;
using PipePages = ShowingPages<Pipes>;

TEST_F(MergePages, ShowTheLevelAsTheServerHasIt) {
  LogIn("merge level 3\nboosts 5\ntokens 40\n");
  OpenBoard();
  const MergeGame& told = *Told().mergeGame;
  const Node& board = Page("UIMergeMain");
  const std::pair<const char*, std::string> texts[] = {
      {"LvTxt", "LEVEL 3/6"}, {"CostTxt", "1"},
      {"MultTxt", "x1"},      {"CbTxt", "40"},
      {"WildTxt", "LEFT: 5"}, {"P1", "5 SPINS"},
      {"P2", "5 TIMES"},      {"P3", "5 TIMES"},
      {"DiamondTxt", "+20"},  {"Count", "0/4"},
      {"lTier", "1"},         {"CoinFinal", Coins::TransGoldValue(told.levelReward.back()->rewardInfo->coin, 13)}};
  for (const auto& [name, text] : texts) EXPECT_EQ(Shown::Words(board, name), text) << name;
  // Compares the items on the board, and checks which cells are still locked.
  for (int cell = 0; cell < MergeBoard::kCells; ++cell) {
    const Node* const item = board.FindDeep("Item" + Number(cell));
    const int id = told.wheel->pos[std::size_t(cell)];
    ASSERT_EQ(item != nullptr, id != 0) << cell;
    EXPECT_EQ(board.FindDeep("Grid")->Child(cell + 1)->Find("cover")->ActiveSelf(), !MergeBoard::IsOpen(cell, 3));
    if (item) EXPECT_EQ(item->Find("tlock")->ActiveSelf(), std::ranges::count(told.wheel->lockPos, cell) > 0);
  }
  EXPECT_FALSE(game.Sees("Order1"));
  EXPECT_TRUE(game.Sees("Order0/collectBtn"));
  ExpectBoardAsTold(game);
  // Checks the details of an item, and the page with all levels of its family.
  const int cell = Taken().front(), id = Wheel().pos[std::size_t(cell)];
  game.Tap("Item" + Number(cell));
  ExpectBoardAsTold(game);
  const auto price = std::ranges::find(told.itemPrice, id, [](const auto& each) { return *each->itemID; });
  EXPECT_TRUE(game.Text("Tips/Title").ends_with("(Lv." + Number(id % 100) + ")")) << game.Text("Tips/Title");
  if (game.Sees("Tips/Sell")) EXPECT_EQ(game.Text("Tips/Sell"), Coins::TransSymbolValue((*price)->cash, 3));
  game.Tap("Tips/InfoBtn");
  game.Until("UIItemInfoDialog");
  for (int level = 1; level <= 8; ++level)
    EXPECT_EQ(Shown::Is(Page("UIItemInfoDialog"), "Item" + Number(level) + "/Mark"), level == id % 100) << level;
  std::string family = BLevelModel::Instance().GetMergeItemData(id)->contentType;
  std::ranges::transform(family, family.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
  EXPECT_EQ(game.Text("UIItemInfoDialog/Title"), family);
  game.Tap("UIItemInfoDialog/CloseBtn");
  game.Gone("UIItemInfoDialog");
  game.Tap("levelBtn");
  game.Until("UIMergeLevel");
  std::vector<std::int64_t> coins;
  for (std::size_t level = 0; level < 6; ++level) coins.push_back(told.levelReward[level]->rewardInfo->coin);
  LevelsLookLike("UIMergeLevel", 3, coins, 4);
}

TEST_F(PipePages, ShowTheLevelAsTheServerHasIt) {
  const ExpectSounds all{"waterPipe_coin"};
  LogIn("challenge game 1\ntokens 500\nboosts 3\n");
  if (game.Sees("UIWaterPipePop")) game.Tap("UIWaterPipePop/btn_close");
  game.Gone("UIWaterPipePop");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  for (const int place : {0, 1, 2, 3, 4})
    EXPECT_EQ(Shown::Is(Page("UIChallengeMutl"), "mult" + Number(place) + "/Re"), place == 2)
        << "x3 is recommended for 500 tokens";
  EXPECT_FALSE(game.Sees("UIChallengeMutl/Btn")) << "nothing is chosen yet";
  game.Tap("mult2");
  EXPECT_TRUE(Shown::Words(Page("UIChallengeMutl"), "final").ends_with(" X 3"));
  for (const int other : {0, 1, 3, 4})
    EXPECT_GT(game.Find("mult2").WorldRect().width, game.Find("mult" + Number(other)).WorldRect().width) << other;
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIWaterPipeMain");
  game.Wait(1);
  const Node& screen = Page("UIWaterPipeMain");
  std::vector<std::int64_t> coins;
  for (const auto& level : Game().lvReward) coins.push_back(*level->coinReward);
  const auto look = [&](int times, int tokens) {
    const std::pair<const char*, std::string> texts[] = {{"LvTxt", "LEVEL 1/8"},
                                                         {"MultTxt", "x3"},
                                                         {"mult", "x" + Number(times)},
                                                         {"CostTxt", Number(3 * times)},
                                                         {"coinTxt", Number(tokens)},
                                                         {"P1", "3 SPINS"},
                                                         {"CoinFinal", Coins::TransGoldValue(coins.back(), 13)}};
    for (const auto& [name, text] : texts) EXPECT_EQ(Shown::Words(screen, name), text) << name;
  };
  look(1, 520);
  EXPECT_EQ(Shown::Words(screen, "P2"), "3 TIMES");
  EXPECT_EQ(Shown::Words(screen, "P3"), "3 TIMES");
  game.Tap("btn_mult");
  game.Wait(0.5);
  look(2, 520);
  ExpectPipesAsTold(game);
  game.Tap("UIWaterPipeMain/Icon");
  game.Until("UIWaterLvChoose");
  LevelsLookLike("UIWaterLvChoose", 1, coins, 5);
  game.Tap("UIWaterLvChoose/btn_close");
  game.Gone("UIWaterLvChoose");
  // Checks the help page, and the page that explains the multiplier.
  for (const auto& [button, rule] : {std::pair("btn_info", 1), {"Mode", 3}}) {
    game.Tap("UIWaterPipeMain/" + std::string(button));
    game.Until("UIWaterPipeInfo");
    game.Wait(0.5);
    for (const int other : {1, 2, 3}) EXPECT_EQ(game.Sees("Rule" + Number(other)), other == rule) << button;
    EXPECT_EQ(Shown::Words(Page("UIWaterPipeInfo"), "mult_0"), rule == 3 ? "3x" : "");
    game.Tap("UIWaterPipeInfo/Back");
    game.Gone("UIWaterPipeInfo");
  }
  // Checks the joints of the pipes. Two joints in one column must be bends; a single one must be straight.
  for (const int pipe : {1, 2, 3}) {
    std::map<float, int> columns;
    std::vector<const Node*> joints;
    for (const Node* const joint : screen.FindDeep("Lane" + Number(pipe))->Find("Way")->Children())
      if (joint->Find("elbow") && joint->ActiveSelf()) joints.push_back(joint), ++columns[joint->LocalPosition().x];
    for (const Node* const joint : joints) {
      const auto has = [joint](const char* part) { return joint->Find(part)->ActiveSelf(); };
      const bool isTurn = columns[joint->LocalPosition().x] == 2;
      EXPECT_EQ(has("up") != has("down"), isTurn);
      EXPECT_EQ(has("left") != has("right"), isTurn);
    }
  }
  // Checks the news line for each kind of turn, and what the turn changes.
  const std::pair<int, const char*> turns[] = {{1, "2 BLUE PIECES!"}, {2, "2 GREEN PIECES!"}, {3, "2 RED PIECES!"},
                                               {4, " COINS"},         {5, " COINS"},          {7, "A CHEST!"}};
  int tokens = 520;
  for (const auto& [turn, news] : turns) {
    TriggerEvents("pipe turn " + Number(turn) + "\n");
    game.Wait(1);
    const std::int64_t before = Coins();
    game.Tap("btn_spin");
    game.Wait(0.3);
    EXPECT_EQ(Shown::Words(screen, "lNews"), "");
    if (turn <= 3) {
      game.Until("ChangeColor");
      game.Wait(0.5);
      for (const int pipe : {1, 2, 3}) EXPECT_EQ(Shown::Is(screen, "pipe_" + Number(pipe) + "/Won"), pipe == turn);
      game.Tap("pipe_" + Number(turn % 3 + 1));
      game.Until("UIWaterCheckChange");
      EXPECT_EQ(game.Text("count"), "Boosts: 3");
      game.Tap("btn_cancle");
      game.Gone("UIWaterCheckChange");
      game.Tap("pipe_" + Number(turn));
      game.Until("UIWaterCheckChange");
      EXPECT_FALSE(game.Sees("UIWaterCheckChange/Preview")) << "the piece keeps its colour";
      game.Tap("UIWaterCheckChange/btn_sure");
    }
    game.Wait(9);
    EXPECT_TRUE(game.Text("lNews").ends_with(news)) << game.Text("lNews");
    if (turn == 4 || turn == 5) {
      EXPECT_GT(Coins(), before);
      EXPECT_EQ(game.Text("lNews"), Coins::TransGoldValue(Coins() - before, 12) + " COINS");
    }
    // Three equal symbols win. In the first turn, a boost replaces both outer symbols by wilds (8).
    std::string reels;
    for (const int reel : {0, 1, 2})
      for (const Node* const symbol : game.Find("Reel" + Number(reel)).Children())
        if (std::abs(symbol->WorldRect().Center().y - game.Find("Slot").Position().y) < 10)
          reels += symbol->name.back();
    EXPECT_EQ(reels, turn == 1 ? "818" : std::string(3, char('0' + turn)));
    look(2, tokens -= 6);
    ExpectPipesAsTold(game);
    for (int pipe = 1; pipe <= 3; ++pipe)
      EXPECT_EQ(Shown::Words(screen, "Lane" + Number(pipe) + "/Laid"),
                (pipe <= turn ? "2/" : "0/") + Number(std::array{6, 8, 10}[std::size_t(pipe) - 1]));
  }
  ASSERT_EQ(Game().pipeBoxData.size(), 1U);
  EXPECT_EQ(Game().pipeBoxData.front()->boxMul, 2);
}

TEST_F(MergePages, HelpSaysWhatAStepCostsAndItsPagesTurn) {
  LogIn("challenge game 0\n");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  game.Tap("mult3");
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIMergeMain");
  game.Wait(1);
  game.Tap("Mode");
  game.Until("UIMergeHelper");
  const std::pair<const char*, const char*> words[] = {
      {"info1", "5X"}, {"info2", "multiplied by"}, {"info3", "Boosters"}, {"final", "X 5"}};
  for (const auto& [name, text] : words) EXPECT_THAT(game.Text(name), testing::HasSubstr(text));
  EXPECT_FALSE(game.Sees("UIMergeHelper/Right"));
  game.Tap("UIMergeHelper/Left");
  game.Wait(0.2);
  EXPECT_TRUE(game.Sees("UIMergeHelper/Page0"));
  EXPECT_FALSE(game.Sees("UIMergeHelper/Left"));
  game.Tap("UIMergeHelper/Right");
  game.Wait(0.2);
  EXPECT_TRUE(game.Sees("UIMergeHelper/Page1"));
  EXPECT_FALSE(game.Sees("UIMergeHelper/Page0"));
  game.Tap("UIMergeHelper/CloseBtn");
  game.Gone("UIMergeHelper");
  game.Tap("Prop1");
  game.Until("UIChallengeShop");
  EXPECT_EQ(game.Text("UIChallengeShop/Node0/TipsText"),
            "Boost your Tavern coins by receiving 5 Tavern coins for meter completion.");
}

TEST_F(MergePages, AFullBoardUsesNeitherTokensNorJokers) {
  LogIn("challenge game 0\ntokens 20\nboosts 2\n");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  game.Tap("mult0");
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIMergeMain");
  game.Wait(1);
  const auto jokers = [] { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(20004); };
  game.Tap("WildIcon");
  game.Wait(1.2);
  EXPECT_EQ(jokers(), 1);
  ExpectBoardAsTold(game);
  ASSERT_EQ(Taken().size(), 1U);
  const int joker = Taken().front();
  EXPECT_EQ(Wheel().pos[std::size_t(joker)] / 100, 8);
  game.Tap("Item" + Number(joker));
  ExpectBoardAsTold(game);
  for (const char* const step : {"Split", "Sell", "Collect", "Undo"})
    EXPECT_FALSE(game.Sees("Tips/" + std::string(step)));
  for (int i = 0; i < 8; ++i) {
    game.Tap("AbilityIcon");
    game.Wait(1.2);
  }
  EXPECT_EQ(Taken().size(), 9U);
  ExpectBoardAsTold(game);
  EXPECT_EQ(Tokens(), 32);
  for (const char* const step : {"AbilityIcon", "WildIcon"}) {
    game.Tap(step);
    game.Until("FullTips");
    game.Gone("FullTips");
    game.Wait(1);
  }
  EXPECT_EQ(Tokens(), 32);
  EXPECT_EQ(jokers(), 1);
  // A joker raises the level of any item by one. An item that is dropped onto a different item flies back.
  const auto before = Wheel().pos;
  std::vector<int> things = Taken();
  std::erase(things, joker);
  const int onto = things.front();
  const auto isUnlike = [&](int thing) { return before[std::size_t(thing)] != before[std::size_t(onto)]; };
  // Skipped if the board has only equal items. This can happen, because items are random.
  if (const auto other = std::ranges::find_if(things, isUnlike); other != things.end()) {
    Drag(onto, *other);
    EXPECT_EQ(Wheel().pos, before);
    ExpectBoardAsTold(game);
  }
  Drag(joker, onto);
  EXPECT_EQ(Wheel().pos[std::size_t(onto)], before[std::size_t(onto)] + 1);
  EXPECT_NE(Wheel().pos[std::size_t(joker)], before[std::size_t(joker)]);
  ExpectBoardAsTold(game);
}

// A locked item is highlighted while the player holds a matching item over it.
TEST_F(MergePages, AChainedItemIsFreedByMerging) {
  LogIn("merge level 2\nboosts 5\n");
  OpenBoard();
  ASSERT_FALSE(Wheel().lockPos.empty());
  const int locked = Wheel().lockPos.front(), id = Wheel().pos[std::size_t(locked)];
  const auto before = Taken();
  game.Tap("WildIcon");
  game.Wait(1.5);
  const auto now = Taken();
  const int joker = *std::ranges::find_if(now, [&](int cell) { return std::ranges::count(before, cell) == 0; });
  const auto lit = [&] {
    std::vector<int> cells;
    for (const int cell : Taken())
      if (game.Sees("Item" + Number(cell) + "/rongheEffect")) cells.push_back(cell);
    return cells;
  };
  const auto placeOf = [this](int cell) {
    return Input::WorldToScreen(game.Find("Item" + Number(cell)).WorldRect().Center());
  };
  const Vec2 from = placeOf(joker), to = placeOf(locked);
  Input::FeedDown(from);
  for (int step = 1; step <= 10; ++step) {
    game.Wait(0.05);
    Input::FeedMove(from + (to - from) * (float(step) / 10));
  }
  game.Wait(0.2);
  EXPECT_EQ(lit(), std::vector{locked});
  Input::FeedUp(to);
  game.Wait(1);
  EXPECT_EQ(lit(), std::vector<int>{});
  EXPECT_EQ(Wheel().pos[std::size_t(locked)], id + 1);
  EXPECT_EQ(std::ranges::count(Wheel().lockPos, locked), 0);
  ExpectBoardAsTold(game);
}

// --- Purchases ---

TEST_F(MergePages, APackHoldsWhatItsRowSays) {
  LogIn("vip 3 3725\nmerge level 1\n");
  OpenBoard();
  game.Tap("AbilityIcon");  // the player has no tokens, so this opens the shop
  game.Until("UIChallengeShop");
  game.Wait(0.5);
  const std::pair<const char*, const char*> kinds[] = {
      {"MORE TAVERN COINS", "Boost your Tavern coins by receiving 1 Tavern coins for meter completion."},
      {"MORE GIFTS", "Additional reward-items are produced when you merge items above level 3."},
      {"JOKERS", "Chance to produce 2 kinds of wild items, which can be merged with any item."}};
  for (const int size : {2, 0, 1}) {
    game.Tap("Label" + Number(size + 1));
    for (const int tab : {0, 1, 2})
      EXPECT_EQ(game.Find("Label" + Number(tab + 1)).Find("show")->ActiveSelf(), tab == size) << tab;
    for (const int boost : {0, 1, 2}) {
      std::vector<msg::Sub<ChallengeBuffInfo>> offers;
      for (const auto& offer : Told().buffInfo)
        if (offer->buffID == 20002 + boost) offers.push_back(offer);
      const ChallengeBuffInfo& offer = *offers.at(std::size_t(size));
      const auto& [name, words] = kinds[boost];
      EXPECT_THAT(WordsIn(game, "UIChallengeShop/Node" + Number(boost)),
                  testing::StartsWith(FormatText("{0}, {1}, {2}, {3}, {4}, ${5}", *offer.buffNum, name, words,
                                                 Coins::TransSymbolValue(offer.coin, 3), *offer.propNum,
                                                 TextOf(*offer.price))));
    }
  }
  const std::string row = "UIChallengeShop/Node1/";
  const auto read = [&](const char* name) { return std::stoi(game.Text(row + name)); };
  const int boosts = read("PropTxt"), tokens = read("PropNTxt");
  const std::string coins = game.Text(row + "PropCoinTxt");
  for (const auto& offer : Told().buffInfo)
    if (offer->buffID == 20003 && offer->buffNum == boosts) EXPECT_EQ(coins, Coins::TransSymbolValue(offer->coin, 3));
  EXPECT_EQ(game.Text(row + "Buy"), "$4.99");
  const std::int64_t before = Coins();
  game.Tap(row + "Buy");
  CollectAward();
  game.Wait(2);
  EXPECT_EQ(GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(20003), boosts);
  EXPECT_EQ(GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(20002), 0);
  EXPECT_EQ(Tokens(), tokens);
  EXPECT_GT(Coins(), before);
  EXPECT_EQ(Shown::Words(Page("UIMergeMain"), "P2"), Number(boosts) + " TIMES");
  EXPECT_EQ(Shown::Words(Page("UIMergeMain"), "CbTxt"), Number(tokens));
}

TEST_F(MergePages, TokensCostTheDiamondsThatTheirOfferNames) {
  LogIn("merge level 1\n");
  OpenBoard();
  for (int offer = 1; offer <= 2; ++offer) {
    TriggerEvents("tokens " + Number(-Tokens()) + "\n");
    game.Wait(2);
    game.Tap("AbilityIcon");
    game.Until("UIChallengeShop");
    game.Tap("UIChallengeShop/CloseBtn");
    game.Until("UIChallengeGemDialog");
    game.Wait(0.5);
    const std::string row = "UIChallengeGemDialog/I" + Number(offer);
    const int tokens = std::stoi(game.Text(row + "/LvOri").substr(1)), price = std::stoi(game.Text(row + "/BuyBtn"));
    const std::int64_t before = Diamonds();
    EXPECT_EQ(game.Text("UIChallengeGemDialog/DiamondTxt"), Number(before));
    game.Tap(row + "/BuyBtn");
    game.Gone("UIChallengeGemDialog");
    game.Wait(1);
    EXPECT_EQ(Tokens(), tokens);
    EXPECT_EQ(Diamonds(), before - price);
    EXPECT_EQ(Shown::Words(Page("UIMergeMain"), "CbTxt"), Number(tokens));
  }
}

// --- The ranking and the pass ---

TEST_F(MergePages, TheRankingShowsPlacesPrizesAndTierChanges) {
  LogIn("merge level 1\n");
  OpenBoard();
  const auto open = [this] {
    game.Tap("BLevelRank");
    game.Until("UIBLevelRank");
    game.Wait(1);
  };
  open();
  EXPECT_TRUE(game.Text("notText").starts_with("Use at least 1 Tavern Coin"));
  EXPECT_FALSE(game.Sees("myRankItem"));
  EXPECT_FALSE(game.Sees("UIBLevelRank/Rows"));
  const auto close = [this] {
    game.Tap("UIBLevelRank/btn_close");
    game.Gone("UIBLevelRank");
  };
  close();
  TriggerEvents("challenge pass 14\n");
  game.Wait(2);
  open();
  EXPECT_THAT(WordsIn(game, "UIBLevelRank/Rows"), testing::Not(testing::HasSubstr("DOWN"))) << "it is the lowest tier";
  close();
  GameApp::Interface().GetModel<IPlatModel>()->Section<UserRankDataInfo>()->challengeRankDan = 2;
  open();
  const Node& page = Page("UIBLevelRank");
  EXPECT_EQ(Shown::Words(page, "lTier"), "TIER 2");
  EXPECT_FALSE(Shown::Is(page, "notJoin"));
  int place = 0, own = 0, last = 1'000'000;
  std::vector<int> lines;
  for (const Node* const row : page.FindDeep("Rows")->Children()) {
    if (!row->ActiveSelf()) continue;
    if (row->Find("up")) {
      lines.push_back(place);
      EXPECT_EQ(row->Find("up")->ActiveSelf(), place == 5);
      EXPECT_EQ(row->Find("down")->ActiveSelf(), place != 5);
      EXPECT_THAT(Shown::Words(*row, place == 5 ? "up" : "down"),
                  testing::HasSubstr(place == 5 ? "TO TIER 3" : "TO TIER 1"));
    }
    if (!row->Find("points")) continue;
    ++place;
    const int points = std::stoi(Shown::Words(*row, "points"));
    EXPECT_LE(points, std::exchange(last, points));
    EXPECT_EQ(Shown::Words(*row, "rank"), place > 3 ? Number(place) : "") << "the first three have medals";
    for (int medal = 1; medal <= 3; ++medal) EXPECT_EQ(Shown::Is(*row, "medal" + Number(medal)), medal == place);
    EXPECT_EQ(Shown::Is(*row, "btn_box"), place <= 3) << "the first three win more than coins";
    EXPECT_EQ(Shown::Is(*row, "gift"), place > 3 && place <= 10);
    if (Shown::Is(*row, "di")) own = place;
  }
  EXPECT_EQ(lines, (std::vector<int>{5, 15}));
  EXPECT_GT(own, 0);
  EXPECT_EQ(Shown::Words(page, "myRankItem/rank"), Number(own));
  EXPECT_EQ(Shown::Words(page, "myRankItem/points"), "14");
  game.Tap("UIBLevelRank/btn_box");  // the chest with the prizes for the first place
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("pop/Goods2"));
  EXPECT_EQ(game.Text("pop/Goods0/Info"), Coins::TransSymbolValue(900'000, 3));
  game.Tap("btn_closePop");
  game.Wait(0.5);
  EXPECT_FALSE(game.Sees("pop/Goods2"));
}

TEST_F(MergePages, TheRankingSaysPleaseWaitAndAsksAgainAfterADisconnect) {
  InjectNetworkFaults();
  LogIn("merge level 1\n");
  OpenBoard();
  for (const NetworkFault trouble : {NetworkFault::Late, NetworkFault::Cut}) {
    SCOPED_TRACE(kTroubles[int(trouble)]);
    plan = Plan{trouble, 1};
    game.Tap("BLevelRank");
    if (trouble == NetworkFault::Late) game.Until("UIBLevelRank/PleaseWait");
    game.Until("UIBLevelRank/notText");
    EXPECT_FALSE(game.Sees("PleaseWait"));
    game.Wait(1);
    game.Tap("UIBLevelRank/btn_close");
    game.Gone("UIBLevelRank");
  }
}

TEST_F(MergePages, ThePassShowsWhatIsReachedReadyAndDone) {
  LogIn("vip 3 3725\nchallenge pass 50\nmerge level 1\ntokens 7\n");
  EXPECT_EQ(game.Text("Challenge_Merge/RedNum"), "7") << "the player's tokens";
  OpenBoard();
  game.Until("UICollectPass_Merge");
  game.Wait(0.5);
  const auto& levels = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->challengePassInfo->levelCfgs;
  const auto look = [&](bool isCollected, bool isGolden) {
    const Node& page = Page("UIChallengePassInfo_Merge");
    EXPECT_EQ(Shown::Words(page, "lLevel"), "3");
    EXPECT_EQ(Shown::Words(page, "StarValue"), "50/60");
    EXPECT_FLOAT_EQ(page.FindDeep("Bar")->FindDeep("Fill")->Get<Image>()->fillAmount, 50 / 60.F);
    int level = 0;
    for (const Node* const row : page.FindDeep("Rows")->Children()) {
      if (!row->ActiveSelf()) continue;
      ++level;
      SCOPED_TRACE(level);
      const auto cfg = *std::ranges::find(levels, level, [](const auto& each) { return *each->lv; });
      const bool isReached = level <= 3;
      EXPECT_EQ(Shown::Words(*row, "Number/Text"), Number(level));
      EXPECT_EQ(Shown::Is(*row, "Number/Reached"), isReached);
      for (const std::string side : {"Free", "Golden"}) {
        const bool isOpen = side == "Free" || isGolden;
        const GoodsCfg& goods = side == "Free" ? *cfg->normalCfg.front() : *cfg->plusCfg.front();
        EXPECT_EQ(Shown::Is(*row, side + "/Ready"), isReached && isOpen && !isCollected);
        EXPECT_EQ(Shown::Is(*row, side + "/Done"), isReached && isOpen && isCollected);
        EXPECT_EQ(Shown::Is(*row, side + "/Lock"), !isOpen);
        if (goods.type == 1)
          EXPECT_EQ(Shown::Words(*row, side + "/award/cell0/Info"), Coins::TransSymbolValue(goods.num, 3));
      }
    }
    EXPECT_EQ(level, 20);
    EXPECT_EQ(Shown::Is(page, "BuyBtn"), !isGolden);
  };
  look(false, false);
  std::int64_t free = 0, golden = 0;
  for (const auto& level : levels)
    if (level->lv >= 1 && level->lv <= 3) {
      free += *level->normalCfg.front()->num;
      if (level->plusCfg.front()->type == 1) golden += *level->plusCfg.front()->num;
    }
  EXPECT_EQ(WordsIn(game, "UICollectPass_Merge/Mine"), Coins::TransSymbolValue(free, 3));
  EXPECT_THAT(WordsIn(game, "UICollectPass_Merge/Golden"), testing::HasSubstr(Coins::TransSymbolValue(golden, 3)));
  EXPECT_EQ(game.Text("UICollectPass_Merge/BuyBtn"), "$9.99 GOLDEN PASS");
  BuyPass("UICollectPass_Merge/BuyBtn");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UICollectPass_Merge"));
  game.Until("UICollectPassPlus_Merge");
  look(false, true);
  game.Tap("UICollectPassPlus_Merge/CollectBtn");
  CollectAward();
  game.Wait(1);
  look(true, true);
  game.Tap("UIChallengePassInfo_Merge/CloseBtn");
  game.Tap("UIMergeMain/CloseBtn");
  game.Gone("UIMergeMain");
}

TEST_F(MergePages, ALevelOfThePassMayBringSeveralThings) {
  LogIn("challenge pass 20\nmerge level 1\n");
  auto& goods = GameApp::Interface().GetModel<IPlatConfig>()->PlatCfg()->challengePassInfo->levelCfgs[1]->normalCfg;
  for (const int diamonds : {7, 8}) goods.push_back(GoodsCfg{.type = 2, .num = diamonds});
  const std::string all = Coins::TransSymbolValue(goods.front()->num, 3) + ", 7, 8";
  OpenBoard();
  game.Until("UICollectPass_Merge");
  game.Wait(0.5);
  EXPECT_EQ(WordsIn(game, "UICollectPass_Merge/Mine"), Coins::TransSymbolValue(goods.front()->num, 3) + ", 15");
  game.Tap("UICollectPass_Merge/BtnClose");
  game.Gone("UICollectPass_Merge");
  EXPECT_EQ(WordsIn(game, "pbLevel/Free"), all);
}

// --- Chests, keys and bubbles ---

TEST_F(PipePages, AKeyOpensItsChestForFree) {
  const ExpectSounds all{"WaterPipe_Bgm", "box_unlock",        "challenge_keys",    "common_gift_key",
                         "waterPipe_box", "waterPipe_box_hit", "waterPipe_connect", "waterPipe_fly",
                         "waterPipe_get", "waterPipe_key",     "waterPipe_stop"};
  Open("pipe key 1\ntokens 5\npipe turn 7\n");
  game.Tap("btn_spin");
  game.Wait(9);
  ASSERT_EQ(Game().pipeBoxData.size(), 1U);
  const std::int64_t before = Coins(), diamonds = Diamonds();
  TriggerEvents("pipe turn 3\n");
  game.Wait(1);
  game.Tap("btn_spin");
  game.Until("UIChallengeTreasureColKey_Merge");
  game.Wait(1);
  game.Tap("UIChallengeTreasureColKey_Merge/Btn");
  game.Until("UIChallengeTreasureAw_Merge");
  game.Wait(3);
  EXPECT_EQ(game.Text("UIChallengeTreasureAw_Merge/Amount"), Coins::TransGoldValue(ServerValue() - before, 12));
  game.Tap("anniu");
  game.Gone("UIChallengeTreasureAw_Merge");
  game.Wait(2);
  EXPECT_GT(Coins(), before);
  EXPECT_EQ(Diamonds(), diamonds);
  EXPECT_TRUE(Game().pipeBoxData.empty());
  ExpectPipesAsTold(game);
}

// A bubble has an item that the player can buy for diamonds. If the player doesn't, coins take its place after some
// time.
TEST_F(MergePages, ABubbleOpensForDiamondsOrBurstsIntoCoins) {
  const ExpectSounds all{"challenge_click", "challenge_merge", "coin_click", "food_fly", "food_freeze", "food_unlock"};
  LogIn("challenge game 0\ntokens 60\n");
  game.Tap("Challenge_Merge/BtnItem");
  game.Until("UIChallengeMutl");
  game.Wait(0.5);
  game.Tap("mult0");
  game.Tap("UIChallengeMutl/Btn");
  game.Until("UIMergeMain");
  game.Wait(1);
  const auto mergeTwo = [this] {
    for (int tries = 0; tries < 20; ++tries) {
      const auto cells = Taken();
      for (const int from : cells)
        for (const int to : cells) {
          const auto isBubble = [&](const auto& bubble) { return bubble->pos == from || bubble->pos == to; };
          if (from >= to || Wheel().pos[std::size_t(from)] != Wheel().pos[std::size_t(to)] ||
              Wheel().pos[std::size_t(from)] / 100 > 5 || std::ranges::any_of(Wheel().allBubble, isBubble))
            continue;
          return Drag(from, to);
        }
      game.Tap("AbilityIcon");
      game.Wait(1.2);
    }
    FAIL() << "nothing merges";
  };
  for (const bool isWanted : {true, false}) {
    TriggerEvents("bubble\n");
    game.Wait(2);
    mergeTwo();
    ASSERT_EQ(Wheel().allBubble.size(), 1U);
    const int cell = Wheel().allBubble.front()->pos, id = Wheel().pos[std::size_t(cell)];
    const std::string item = "Item" + Number(cell);
    game.Tap(item);
    ExpectBoardAsTold(game);
    EXPECT_TRUE(game.Text("Tips/Content").starts_with("The bubble bursts in ")) << game.Text("Tips/Content");
    const std::int64_t diamonds = Diamonds();
    const int price = std::stoi(game.Text("Tips/Break"));
    if (isWanted)
      game.Tap("Tips/Break");
    else
      game.Wait(95);
    game.Wait(1);
    EXPECT_TRUE(Wheel().allBubble.empty());
    EXPECT_EQ(Diamonds(), diamonds - (isWanted ? price : 0));
    EXPECT_EQ(Wheel().pos[std::size_t(cell)], isWanted ? id : 601);
    ExpectBoardAsTold(game);
  }
  const auto seen = Wheel().pos;
  game.Tap("UIMergeMain/CloseBtn");
  game.Gone("UIMergeMain");
  OpenBoard();
  EXPECT_EQ(Wheel().pos, seen) << "the server has the same board";
}

}  // namespace

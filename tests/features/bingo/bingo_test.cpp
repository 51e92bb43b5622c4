#include "rules/bingo.h"
#include "api/activities.h"
#include "api/plat.h"
#include "base/texts.h"
#include "changes.h"
#include "features/bingo/razovo_system.h"
#include "features/challenge/messages.h"
#include "features/shop/store_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

constexpr std::int64_t kPool = 100 * 100'000, kOneLine = kPool / 20;

struct BingoCard : Buyer {
  BingoCard() {
    constexpr std::int64_t kGuides = 7 << 8;  // marks the card's guides as seen
    Player::newcomer.clientSt |= kGuides;
  }
  // Returns the events for the card's next `count` spins. `reels`: for each column, 1 for a number on the card, else 2
  static std::string Spins(int count, const std::string& reels) {
    std::string spins;
    while (count-- > 0) spins += "bingo spin " + reels + "\n";
    return spins;
  }
  void ReopenCard() {
    LogOut();
    game.Tap("BtnLater");
    game.Until("BtnMail");
    game.Wait(1);
    OpenFromTheInbox();
  }
  void OpenFromTheInbox() {
    game.Tap("BtnMail");
    game.Until("UIEmail");
    game.Tap("normalEmail/BtnPlay");
    game.Until("UIRazovo");
    game.Gone("UIEmail");
    game.Wait(5);
  }
  void BuySpins(const std::string& offer) {
    game.Until("UIRazovoPop");
    game.Wait(2);
    game.Tap(offer + "/btn_buy");
    Collect();
    game.Gone("UIRazovoPop");
    game.Wait(1);
  }
  std::int64_t TakeThePrize() {  // collects the prize, and returns the balance that the screen shows afterwards
    game.Until("UIRazovoPop", 60);
    game.Wait(2);
    const std::string most = game.Text("UIRazovoPop/coinTxt");
    game.Tap("UIRazovoPop/btn_close");
    game.Wait(1);
    EXPECT_EQ(WordsIn(game, "UIRazovoPop/getAward"),
              "You can still win up to, " + most + ", TAKE MY PRIZE, SPIN ON, $9.99");
    EXPECT_EQ(Prizes("UIRazovoPop"), Prizes("UIRazovo")) << "the prizes without the purchase's bonus";
    const std::int64_t before = Coins();
    game.Tap("btn_end");
    game.Until("UIRazovoEndPop");
    game.Wait(1);
    const std::string told = game.Text("UIRazovoEndPop/coins");
    EXPECT_EQ(std::atoi(game.Text("UIRazovoEndPop/lines").c_str()), Bingo::Won(Card()));
    game.Tap("btn_collect");
    game.Gone("UIRazovo");
    const std::int64_t shown = Model<IUserModel>()->VisibleGold();
    EXPECT_EQ(told, ::Coins::TransGoldValue(Coins() - before, 9));
    game.Wait(1);
    return shown;
  }
  // Returns the text of all prizes, with "*" after the current one.
  std::string Prizes(const char* panel) {
    std::string all;
    for (int step = 0; step < 10; ++step) {
      const Node& row = game.Find(std::string(panel) + "/line_" + std::to_string(step));
      all += Shown::Words(row, "Text") + " " + Shown::Words(row, "Coins") + (Shown::Is(row, "bg_cur") ? "* " : " ");
    }
    return all + game.Text(std::string(panel) + "/coinTxt");
  }
  const Node& Cell(int x, int y) {
    return *FindElement(game.Find("UIRazovo/Numbers"), FormatText("reel_{0}/item_{1}", x, y));
  }
  std::string OnReel(int x) {
    const Node& strip = game.Find("UIRazovo/Slot");
    for (const Node* const symbol : strip.FindDeep("Reel" + std::to_string(x))->Children())
      if (std::abs(symbol->WorldRect().Center().y - strip.Position().y) < 10)
        return symbol->name == "symbol_razovo_1" ? Shown::Words(*symbol, "num") : symbol->name;
    return "nothing";
  }
  // Compares the card, its reels and the current prize with the server's data. `isOver`: no spin is left
  void ExpectCardShown(bool isOver = false) {
    for (int x = 0; x < 5; ++x) {
      for (int y = 0; y < 5; ++y) ExpectCell(x, y, isOver);
      ExpectReel(x);
    }
    ExpectPrizeStep();
  }
  void ExpectCell(int x, int y, bool isOver) {
    const int number = Card()[std::size_t(x)][std::size_t(y)];
    const Node& cell = Cell(x, y);
    SCOPED_TRACE(FormatText("cell {0}, {1}", x, y));
    const std::string marks = Shown::Marks(cell, {"bg_selected", "lst", "select", "num", "yellowStar"});
    if (number == 0) {
      EXPECT_EQ(marks, "bg_selected yellowStar ");
      EXPECT_EQ(cell.FindDeep("yellowStar")->scale.x, 1);
      return;
    }
    EXPECT_EQ(Shown::Words(cell, "num"), std::to_string(number));
    const std::string last = isOver && CompletesLine({x, y}) ? "lst " : "", select = CanPlaceWild(x) ? "select " : "";
    EXPECT_EQ(marks, last + select + "num ");
  }
  void ExpectReel(int x) {
    const int drawn = DrawnBy(x);
    const std::string reel = std::to_string(x);
    SCOPED_TRACE("reel " + reel);
    if (drawn > 0 && drawn < Bingo::kWild)
      EXPECT_EQ(OnReel(x), std::to_string(drawn));
    else if (drawn != 0)  // the server sends a negative number for a placed wild, which has another picture
      EXPECT_EQ(OnReel(x), FormatText("symbol_razovo_{0}", drawn > 0 ? drawn : 900 - drawn));
    const bool isPending = NextWild() >= 0 && (drawn == Bingo::kWild || drawn == Bingo::kGoldWild);
    EXPECT_EQ(game.Sees("reelLight/reel_" + reel), CanPlaceWild(x) && !IsNextWildGold());
    EXPECT_EQ(game.Sees("black_" + reel), !Drawn().empty() && !isPending) << "the shade over a reel";
  }
  void ExpectPrizeStep() {
    const int lines = Bingo::Won(Card());
    for (int step = 0; step < 10; ++step) {
      const Node& row = game.Find("UIRazovo/line_" + std::to_string(step));
      EXPECT_EQ(Shown::Is(row, "bg_cur"), step == lines - 1) << step;
      if (step != lines - 1) continue;
      EXPECT_EQ(game.Find("UIRazovo/Level_LOOP").WorldRect().Center(), row.WorldRect().Center());
    }
    EXPECT_EQ(game.Sees("UIRazovo/Level_LOOP"), lines > 0 && lines <= 10);
    for (const char* const moment : {"lineTip", "Level_TW", "Level_Unlock", "fullshuaxin"})
      EXPECT_FALSE(game.Sees("UIRazovo/" + std::string(moment))) << moment;
  }

  // --- The result of the last spin, as the server has sent it ---
  static std::vector<int> Drawn() { return Model<RazovoModel>()->RushRecv->lrData->bingoStag; }
  static int DrawnBy(int reel) { return std::size_t(reel) < Drawn().size() ? Drawn()[std::size_t(reel)] : 0; }
  static int NextWild() { return Bingo::NextWild(Card(), Drawn()); }
  static bool IsNextWildGold() { return NextWild() >= 0 && DrawnBy(NextWild()) == Bingo::kGoldWild; }
  static bool CanPlaceWild(int column) {
    const bool isOwnWild = NextWild() >= 0 && DrawnBy(column) == Bingo::kWild && Bingo::HasRoom(Card(), column);
    return isOwnWild || IsNextWildGold();
  }
  // True if the cell is the first one of its column that would complete a line.
  static bool CompletesLine(::Cell cell) {
    for (const Bingo::Line& line : Bingo::kLines)
      for (const ::Cell last : line)
        if (Bingo::Missing(Card(), line) == 1 && Bingo::At(Card(), last) != 0 && last.x == cell.x) return last == cell;
    return false;
  }
  static const Grid& Card() { return Model<RazovoModel>()->BingoDial; }
  static int Marked() {
    int marked = 0;
    for (const auto& column : Card()) marked += int(std::ranges::count(column, 0));
    return marked;
  }
};

// While the card is open, other notices of the server wait. After a logout, they must not open over the login screen.
TEST_F(BingoCard, PendingNoticesDoNotCoverTheLogin) {
  Player::newcomer.level = 60;
  LogIn("bingo card 5\n");
  OpenFromTheInbox();
  ReqNextMult();
  game.Wait(1);
  ASSERT_FALSE(game.Sees("UIChallengeMutl")) << "it waits while the card is open";
  LogOut();
  game.Wait(3);
  EXPECT_FALSE(game.Sees("UIChallengeMutl"));
  game.Tap("BtnLater");
  game.Until("BtnMail");
}

TEST_F(BingoCard, ItsLinesArePaidOnceWhenAllSpinsAreUsed) {
  const ExpectSounds all{"razovo_Bgm",    "razovo_welcome_razovo", "razovo_stop", "razovo_light0",
                         "razovo_full",   "razovo_bingo",          "razovo_fly",  "razovo_buy",
                         "razovo_refresh"};
  LogIn("bingo card 5\n" + Spins(5, "1 2 2 2 2"));
  OpenFromTheInbox();
  EXPECT_EQ(Prizes("UIRazovo"),
            "1 Line 500M 2 Lines 700M 3 Lines 1,000M 4 Lines 1,300M 5 Lines 1,700M 6 Lines 2,200M 7 Lines 2,800M 8 "
            "Lines 3,500M "
            "9 Lines 4,500M 10 Lines 6,000M 10,000,000K");
  ExpectCardShown();
  const std::int64_t before = Coins();
  game.Hold("btn_spin", 2.5);
  game.Until([this] { return Cell(0, 0).FindDeep("yellowStar")->rotation.z != 0; }, 60);
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 5; ++y) EXPECT_EQ(Cell(x, y).FindDeep("yellowStar")->rotation.z != 0, x == 0) << x << y;
  game.Until("lineTip");
  EXPECT_EQ(game.Text("UIRazovo/words"), "1 LINE");
  game.Until("UIRazovo/Level_TW", 3);  // the star that flies from the card to the prize for the line
  game.Until("UIRazovoPop", 60);
  EXPECT_EQ(game.Text("UIRazovo/spinCounts"), "0");
  EXPECT_FALSE(game.Sees("UIRazovoPop/bg_buy"));
  std::set<std::string> reels;
  for (const Text* const number : game.Find("UIRazovo/Slot").GetAllBelow<Text>()) reels.insert(number->GetText());
  for (const int drawn : Model<RazovoModel>()->RushRecv->bingoStag)
    EXPECT_TRUE(reels.contains(std::to_string(drawn))) << drawn << " is not on the reels";
  game.Wait(3);
  ExpectCardShown(true);
  EXPECT_THAT(Prizes("UIRazovo"), testing::StartsWith("1 Line 500M* 2 Lines 700M 3"));
  EXPECT_EQ(Prizes("UIRazovoPop"),
            "1 Line 750M* 2 Lines 1,050M 3 Lines 1,500M 4 Lines 1,950M 5 Lines 2,550M 6 Lines 3,300M 7 Lines 4,200M "
            "8 Lines 5,250M 9 Lines 6,750M 10 Lines 9,000M 15,000,000K")
      << "50% more with a purchase";
  EXPECT_TRUE(game.Sees("UIRazovoPop/bg_buy"));
  for (const auto& [text, told] : {std::pair("item_0/num", "+8"),
                                   {"item_0/coins", "+ 8B COINS"},
                                   {"item_0/btn_buy/price", "$4.99"},
                                   {"item_1/num", "+20"},
                                   {"item_1/coins", "+ 18B COINS"},
                                   {"item_1/btn_buy/price", "$9.99"}})
    EXPECT_EQ(game.Text(text), told) << text;
  EXPECT_EQ(TakeThePrize(), before + kOneLine);
  EXPECT_EQ(Coins(), before + kOneLine);
  game.Tap("BtnMail");
  game.Until("UIEmail");
  EXPECT_FALSE(game.Sees("BtnPlay"));
}

TEST_F(BingoCard, WithoutALineItEndsWithoutAPrize) {
  LogIn("bingo card 1\n" + Spins(1, "2 2 2 2 2"));
  OpenFromTheInbox();
  const std::int64_t before = Coins();
  game.Tap("btn_spin");
  game.Until("UIRazovoPop", 60);
  game.Wait(2);
  game.Tap("UIRazovoPop/btn_close");
  game.Wait(1);
  EXPECT_EQ(Shown::Words(game.Find("UIRazovoPop"), "btn_end"), "END THE CARD");
  game.Tap("btn_end");
  game.Until("UIRazovoEndPop");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIRazovoEndPop"), "CARD OVER, 0 LINES, YOU WIN, 0, OK");
  game.Tap("btn_collect");
  game.Gone("UIRazovo");
  EXPECT_EQ(Coins(), before);
}

TEST_F(BingoCard, ASecondLineRaisesThePrize) {
  const ExpectSounds all{"razovo_reward", "razovo_jackpot"};
  LogIn("bingo card 10\n" + Spins(5, "1 2 2 2 2") + Spins(5, "2 1 2 2 2"));
  OpenFromTheInbox();
  game.Hold("btn_spin", 2.5);
  game.Until("UIRazovoPop", 120);
  game.Wait(3);
  EXPECT_THAT(Prizes("UIRazovo"), testing::HasSubstr("2 Lines 700M* 3 Lines"));
}

TEST_F(BingoCard, LinesThroughOneCellLightUpTogether) {
  LogIn("bingo card 9\n" + Spins(9, "102 2 2 2 2"));
  OpenFromTheInbox();
  const auto place = [this](int x, int y) {
    game.Tap("btn_spin");
    game.Tap(FormatText("reel_{0}/item_{1}/select", x, y));
  };
  for (int i = 1; i < 5; ++i) place(0, i), place(i, 0);
  place(0, 0);
  const auto isLit = [this](int x, int y) { return Cell(x, y).FindDeep("yellowStar")->rotation.z != 0; };
  game.Until([&] { return isLit(0, 0); });
  for (int x = 0; x < 5; ++x)
    for (int y = 0; y < 5; ++y) EXPECT_EQ(isLit(x, y), x == 0 || y == 0) << x << y;
  game.Until("lineTip", 1.2);
  EXPECT_EQ(game.Text("UIRazovo/words"), "2 LINES");
}

TEST_F(BingoCard, ARefusedSpinCanBeTriedAgainAtOnce) {
  LogIn("bingo card 3\n" + Spins(1, "2 2 2 2 2"));
  OpenFromTheInbox();
  TriggerEvents("refuse 20079\n");
  game.Wait(1.5);
  game.Tap("btn_spin");
  game.Wait(4);
  EXPECT_EQ(Refused(PlatEvent::ACTIVE_OF_C_SEND), 1U);
  ASSERT_TRUE(game.Find("btn_spin").Get<Button>()->Interactable());
  game.Tap("btn_spin");
  game.Wait(3);
  EXPECT_EQ(game.Text("spinCounts"), "2");
}

TEST_F(BingoCard, StopBetweenTwoSpinsSpendsNone) {
  LogIn("bingo card 5\n" + Spins(5, "2 2 2 2 2"));
  OpenFromTheInbox();
  Changes button(game, "UIRazovo/btn_spin");
  game.Hold("btn_spin", 2.5);
  EXPECT_EQ(button.ReadNew(),
            "hold: gone\n"
            "btn_Stop: there, TAP TO STOP AUTO\n");
  game.Gone("black_0");
  game.Until("black_0");  // the shade appears when the reels have stopped
  const std::string left = game.Text("spinCounts");
  game.Tap("btn_spin");
  game.Wait(6);
  EXPECT_EQ(game.Text("spinCounts"), left);
  EXPECT_EQ(button.ReadNew(),
            "btn_Stop: gone\n"
            "hold: there, HOLD FOR AUTO\n");
}

// The server sends a card without numbers, and then spins with fewer reels than the card has columns.
TEST_F(BingoCard, StaysOpenAfterWrongReplies) {
  using PlatEvent::LevelRushRecv;
  enum { kSpin = 1, kPlace, kOpen = 4 };
  const auto say = [this](LevelRushRecv card) {
    GameApp::Interface().SendEvent(
        RspActiveSendEvent{PlatEvent::Rsp_ActiveSend{.type = int(CLevel::NewLevelRush), .data = msg::Serialize(card)}});
    game.Wait(4);
  };
  LogIn("bingo card 3\n");
  OpenFromTheInbox();
  game.isJudged = false;
  const Grid before = Card();
  say({.acType = kOpen});
  EXPECT_EQ(Reported("a bingo card has no numbers"), 1U);
  EXPECT_EQ(Card(), before);
  say({.acType = kSpin, .bingoStag = {2, Bingo::kWild}, .spinTimes = 2});
  game.Tap("reel_1/select");
  say({.acType = kSpin, .bingoStag = {2}, .spinTimes = 1});
  say({.acType = kPlace});
  EXPECT_EQ(game.Text("spinCounts"), "1");
}

// The spin draws two wilds. The player places one, and leaves the card before placing the other.
TEST_F(BingoCard, ReentryKeepsPlacedWilds) {
  const ExpectSounds all{"razovo_spin", "razovo_wait", "razovo_wild", "razovo_wild_click"};
  LogIn("bingo card 3\n" + Spins(1, "101 1 2 2 102"));
  OpenFromTheInbox();
  game.Tap("btn_spin");
  game.Until("reel_0/select");
  ExpectCardShown();
  constexpr double kReplyTime = 3;  // seconds; if the first reply were lost, the game would need longer
  game.Tap("reel_0/select");
  game.Until("reel_1/select", kReplyTime);
  EXPECT_EQ(Marked(), 2);
  game.Wait(0.5);
  ExpectCardShown();
  ReopenCard();
  EXPECT_EQ(Marked(), 2);
  EXPECT_EQ(game.Text("spinCounts"), "2");
  // SPIN has no effect until the second wild is placed.
  game.TapAt(Input::WorldToScreen(game.Find("btn_spin").WorldRect().Center()));
  game.Wait(3);
  EXPECT_EQ(game.Text("spinCounts"), "2");
  int last = 4;  // the last free cell, because the server itself would choose the first one
  while (Card()[1][std::size_t(last)] == 0) --last;
  game.Tap(FormatText("reel_1/item_{0}/select", last));
  game.Wait(1);
  EXPECT_EQ(Marked(), 3);
  ExpectCardShown();
  const Grid marked = Card();
  ReopenCard();
  EXPECT_EQ(Card(), marked) << "the server has marked another cell";
  ExpectCardShown();
  EXPECT_FALSE(game.Sees("UIRazovo/select"));
  game.Tap("btn_spin");
  game.Wait(3);
  EXPECT_EQ(game.Text("spinCounts"), "1");
}

TEST_F(BingoCard, ANewPlayerGetsTheGuide) {
  Player::newcomer.clientSt &= ~(7 << 8);
  LogIn("bingo card 3\n" + Spins(1, "2 2 2 2 2"));
  OpenFromTheInbox();
  game.Until("UIRazovoSpinGuide");
  EXPECT_EQ(game.Text("tipTxt"), "welcome to play\nSLOT+BINGO");
  EXPECT_FALSE(game.Sees("UIRazovoSpinGuide/finger"));
  game.Tap("UIRazovoSpinGuide/btn_bg");
  EXPECT_EQ(game.Text("tipTxt"), "Spin the slot to match\nnumbers in the\ncolumn above.");
  EXPECT_GT(Shown::Fill(game.Find("UIRazovoSpinGuide"), "time"), 90) << "there is time to read it";
  game.Tap("UIRazovoSpinGuide/btn_bg");
  EXPECT_FALSE(game.Sees("UIRazovoSpinGuide/tip"));
  game.Wait(9);  // seconds; the finger must stay until the player spins
  const Rect finger = game.Find("UIRazovoSpinGuide/finger").WorldRect(), button = game.Find("btn_spin").WorldRect();
  EXPECT_TRUE(button.Contains(finger.Center() + Vec2{0, finger.height / 3}));
  game.Tap("btn_spin");
  game.Gone("UIRazovoSpinGuide");
}

TEST_F(BingoCard, EachKindOfWildIsExplainedOnce) {
  LogIn();
  auto& seen = Model<IPlatModel>()->Section<PlatEvent::UserIndepInfo>()->clientSt;
  seen = seen & ~(6 << 8);  // marks the two guides for wilds as unseen
  TriggerEvents("bingo card 3\n" + Spins(2, "101 2 2 2 102"));
  game.Wait(1.5);
  OpenFromTheInbox();
  for (const bool isNew : {true, false}) {
    game.Tap("btn_spin");
    for (const std::string cell : {"reel_0/select", "reel_1/select"}) {
      game.Until(cell);
      game.Wait(1);
      EXPECT_EQ(game.Sees("UIRazovoWildGuide"), isNew) << cell;
      game.Tap(cell);
    }
    game.Wait(2);
  }
  EXPECT_FALSE(game.Sees("UIRazovoWildGuide"));
}

TEST_F(BingoCard, SpinsPaidAsTheOfferClosesAreShownOnce) {
  constexpr int kThing = 20, kSpins = 30013;
  game.isJudged = false;
  LogIn("bingo card 1\n" + Spins(1, "2 2 2 2 2"));
  OpenFromTheInbox();
  game.Tap("btn_spin");
  game.Until("UIRazovoPop", 60);
  game.Wait(2);
  PlatEvent::RewardInfo reward{.coin = 8'000'000};
  reward.rewardGoods = {PlatEvent::Pro_GoodsInfo{.id = kSpins, .type = kThing, .num = 8}};
  LayerManager::FindPanel("UIRazovoPop")->CloseSelf();
  GameApp::Interface().SendEvent(
      CLevelAward{PlatEvent::Rsp_CollectActiveAward{.type = int(CLevel::NewLevelRush), .rewards = std::move(reward)}});
  Collect();
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UIAward"));
}

// The payment for more spins arrives only after a logout. The award then shows both the spins and the coins.
TEST_F(BingoCard, SpinsPaidAfterALogoutAreShownWithTheirCoins) {
  LogIn("activity 3\nbingo card 1\n" + Spins(1, "2 2 2 2 2"));
  NextPayments("paid 2\n");
  OpenFromTheInbox();
  game.Tap("btn_spin");
  game.Until("UIRazovoPop", 60);
  game.Wait(2);
  game.Tap("item_0/btn_buy");
  game.Wait(0.5);
  LogOut();
  game.Wait(2);
  game.Tap("BtnLater");
  game.Until("UIAward");
  game.Wait(1);
  EXPECT_THAT(WordsIn(game, "UIAward"), testing::HasSubstr("9,515,151,000, +500, +8"));
}

TEST_F(BingoCard, SpinsPaidAfterALogoutBringTheDailyKey) {
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\ntreasure day 2\nbingo card 0\n");
  NextPayments("paid 2\n");
  OpenFromTheInbox();
  game.Tap("item_0/btn_buy");
  game.Wait(0.5);
  LogOut();
  game.Wait(3);
  game.Tap("BtnLater");
  CollectAward();
  game.Until("UITreasureFirstGet", 5);
}

TEST_F(BingoCard, BoughtSpinsRaiseThePrizeAndTheRestCanBeSkipped) {
  LogIn("bingo card 4\n" + Spins(5, "1 2 2 2 2") + Spins(7, "2 2 2 2 2"));
  NextPayments("paid 1\n");
  OpenFromTheInbox();
  const std::int64_t before = Coins();
  game.Hold("btn_spin", 2.5);
  game.Until("UIRazovoPop", 60);
  ExpectCardShown(true);  // the first line lacks only one number, which is highlighted
  BuySpins("item_0");
  EXPECT_EQ(game.Text("spinCounts"), "8");
  EXPECT_EQ(game.Text("UIRazovo/coinTxt"), "15,000,000K");
  EXPECT_TRUE(game.Sees("UIRazovo/bg_buy"));
  game.Tap("btn_spin");
  game.Until("lineTip");
  game.Wait(5);
  ExpectCardShown();
  ReopenCard();
  ExpectCardShown();
  EXPECT_EQ(game.Text("spinCounts"), "7");
  EXPECT_EQ(game.Text("UIRazovo/coinTxt"), "15,000,000K");
  game.Tap("btn_skip");
  game.Until("UIRazovoEndPop", 60);
  game.Wait(1);
  game.Tap("btn_collect");
  game.Gone("UIRazovo");
  game.Wait(1);
  const auto last = Model<RazovoModel>()->RushRecv;
  EXPECT_EQ(last->spinTimes, 0);
  EXPECT_GE(last->bingoLine, 1);
  EXPECT_GE(Coins(), before + kOneLine * 3 / 2);
}

TEST_F(BingoCard, TheLargerOfferBringsTwentySpins) {
  LogIn("bingo card 1\n" + Spins(1, "2 2 2 2 2"));
  NextPayments("paid 1\n");
  OpenFromTheInbox();
  const std::int64_t before = Coins();
  game.Tap("btn_spin");
  BuySpins("item_1");
  EXPECT_EQ(game.Text("spinCounts"), "20");
  EXPECT_EQ(Coins(), before + 18'000'000);
}

// The connection breaks while the award is open. After the reconnect, the award must not open again.
TEST_F(BingoCard, BoughtSpinsAreShownOnce) {
  InjectNetworkFaults();
  LogIn("bingo card 1\n" + Spins(1, "2 2 2 2 2"));
  NextPayments("paid 1\n");
  OpenFromTheInbox();
  game.Tap("btn_spin");
  game.Until("UIRazovoPop", 60);
  game.Wait(2);
  game.Tap("item_0/btn_buy");
  game.Until("UIAward");
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  game.Wait(60);
  Collect();
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(BingoCard, ALevelRushEndsWithABingoCard) {
  EnterAMachine("rush 2\n");
  game.Gone("UINewSprintLevelInit", 30);
  TriggerEvents("levels 6\n");
  game.Until("UINewSprintLevelFinalReward", 60);
  game.Wait(1);
  game.Tap("UINewSprintLevelFinalReward/root");
  game.Until("UIRazovo");
  game.Wait(5);
  EXPECT_EQ(game.Text("spinCounts"), "20");
}

// The last reward of a level rush is a bingo card. The machine must not spin until this card is closed.
TEST_F(BingoCard, IsPlayedBetweenTwoSpins) {
  EnterAMachine("rush group 1\nrush 2\n");
  game.Wait(10);
  if (game.Sees("UINewSprintLevel")) game.Tap("UINewSprintLevel/BtnClose");
  game.Gone("UINewSprintLevel");
  TriggerEvents("levels 6\n" + Spins(30, "1 2 2 2 2"));  // these spins complete the card's first column
  game.Wait(1.5);
  game.Tap("ButtonSpin");
  Collect();
  game.Until("UIRazovo");
  game.Wait(5);
  const std::int64_t before = Coins();
  game.Tap("btn_skip");
  TakeThePrize();
  EXPECT_GT(Coins(), before);
  const std::int64_t after = Coins();
  game.Wait(5);
  SpinOnce(game, 4);
  EXPECT_LT(Coins(), after);
}

}  // namespace

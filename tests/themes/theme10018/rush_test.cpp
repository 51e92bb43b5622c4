// Doors that open above the reels, lamps that count free games, and two pick games.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

constexpr double kInputDelay = 2.5;  // seconds until the pick games react to taps

struct Rush_10018 : MachineFixture {
  Rush_10018() : MachineFixture("1018") {}
  std::string won;
  float widest = 0;      // the largest gap between the two doors above the reels
  std::string atTop[2];  // picture and text of the sector on which the wheel has stopped

  // The symbols of each free game, as sent by the server and as shown.
  std::vector<std::pair<Grid, Grid>> games;
  TextSteps covered;  // reels with tall wilds, after each change: "x..x."
  msg::Sub<Slot2::TFreeGame> last;
  Grid stood;
  void WatchFreeGames() {
    const SlotGame& board = *SlotGame::instance;
    const auto now = game.Sees("TextFreeGame") ? Model<ISlotGameModel>()->FreeGame : msg::Sub<Slot2::TFreeGame>();
    if (last && last->wheel && now.get() != last.get()) {
      games.emplace_back(Grid(), stood);
      for (const auto& reel : last->wheel->reels) games.back().first.push_back(reel->symbols);
    }
    last = now;
    if (!now || board.InSpin) return;
    stood = board.gameResult.FinalValues;
    std::string row;
    for (int x = 0; x < int(board.Reels.size()); ++x) {
      const Node* const wild = board.LineAnim()->GetAnim(x, 0, UILineAnimType::SymbolAfter3);
      const auto reaches = [&](int y) {
        return wild->WorldRect().Contains(board.Reels[std::size_t(x)]->GetCellPos(y));
      };
      row += wild && reaches(0) && reaches(board.RowCount - 1) ? 'x' : '.';
    }
    Add(covered, row);
  }

  float Gap() const { return game.Find("DoorRight").WorldRect().x - game.Find("DoorLeft").WorldRect().Right(); }
  void Watch() override {
    WatchFreeGames();
    if (game.Sees("TextDiamondsWin")) won = game.Text("TextDiamondsWin");
    if (game.Sees("DoorLeft")) widest = std::max(widest, Gap());
    PressThere("Jars/Tile3"), PressThere("ButtonWheel");
    for (int tile = 0; tile < 3 && !game.Sees("SunWheel"); ++tile)
      PressThere(("Diamonds/Tile" + std::to_string(tile) + "/Closed").c_str());
    if (!game.Sees("Shine")) return;
    const Node* highest = nullptr;
    for (const Node* const sector : game.Find("Face").Children())
      if (const Node* const prize = sector->Find("Prize"); !highest || prize->Position().y > highest->Position().y)
        highest = prize;
    atTop[0] = Shown::Picture(*highest, "Picture"), atTop[1] = Shown::Words(*highest, "Words");
  }
  void Play(const std::string& wish) {
    PlayTurn(wish);
    game.Wait(3);  // until the doors have stopped
  }
  void UseUpLamps() { Play("super game"), games.clear(); }  // on a first visit, some lamps are lit already
};

TEST_F(Rush_10018, BeetlesOpenTheDoorsStepByStepAndTheirGamesCloseThem) {
  constexpr float kTolerance = 1;
  Play("door 5");
  const float half = Gap();
  EXPECT_GT(half, 100);
  Play("door 9");
  EXPECT_NEAR(Gap(), half * 9 / 5, kTolerance);
  Play("wild game");
  EXPECT_NEAR(widest, half * 2, kTolerance);
  EXPECT_NEAR(Gap(), 0, kTolerance);
}

TEST_F(Rush_10018, EachFreeGameLightsALampAndSuperOnesUseThemUp) {
  UseUpLamps();
  ScreenLog lamps{"Doors/Lamp{}"};
  const struct {
    const char *wish, *lit;
  } kCases[] = {{"free game", "x...."}, {"treasure 2001", "xx..."}, {"nothing", "xx..."}, {"free game", "xxx.."}};
  EXPECT_EQ(lamps.ReadNew(), ".....\n");
  for (const auto& [wish, lit] : kCases) {
    SCOPED_TRACE(wish);
    Play(wish);
    // free games hide the lamps, and show them again at the end
    const std::string told = lamps.ReadNew(), now = std::string(lit) + "\n";
    EXPECT_EQ(told, wish == std::string("nothing") ? "" : now + ".....\n" + now);
  }
  Play("super game");
  EXPECT_EQ(lamps.ReadNew(), "xxxxx\n.....\n");
}

TEST_F(Rush_10018, ReentryShowsAGreetingAndTheSameDoorsAndLamps) {
  UseUpLamps(), Play("free game"), Play("door 5");
  const float gap = Gap();
  const std::string lamps = ScreenLog{"Doors/Lamp{}"}.ReadNew();
  EXPECT_THAT(lamps, testing::StartsWith("x"));
  Leave(), GoIn();
  game.Until("UIEnterDialog_10018/ButtonCollect", 10);
  EXPECT_NEAR(Gap(), gap, 1);
  EXPECT_EQ(ScreenLog{"Doors/Lamp{}"}.ReadNew(), lamps);
  game.Tap("UIEnterDialog_10018/ButtonCollect");
  game.Gone("UIEnterDialog_10018");
}

TEST_F(Rush_10018, ASunTurnsTheHighestSymbolsWild) {
  static constexpr int kSun = 2021, kWild = 1001, kLastCalledSymbol = 2;
  UseUpLamps(), Play("free game\nsun\nnothing\nsun");
  int suns = 0;
  for (std::size_t i = 1; i < games.size(); ++i) {
    SCOPED_TRACE(i);
    auto [reels, stands] = games[i];
    const bool hasSun = std::ranges::any_of(reels, [](const auto& reel) { return std::ranges::count(reel, kSun) > 0; });
    for (std::vector<int>& reel : reels)
      if (hasSun) std::ranges::replace_if(reel, [](int symbol) { return symbol <= kLastCalledSymbol; }, kWild);
    EXPECT_EQ(stands, reels);
    suns += hasSun;
  }
  EXPECT_GE(suns, 2);
}

TEST_F(Rush_10018, BehindTheDoorsALongWildStaysOnItsWholeReel) {
  Play("wild game\nlong wild 2 0\nnothing\nlong wild 1 4\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing");
  EXPECT_EQ(covered, (TextSteps{".....", "..x..", ".xx..", "....."}));
}

TEST_F(Rush_10018, TheWheelSaysWhatItHasStoppedAt) {
  ScreenLog words{"WheelWords", "Shine"};
  Play("wheel 22");
  EXPECT_EQ(words.ReadNew(), "- | -\nTURN THE WHEEL! | -\nGOOD LUCK! | -\nGOOD LUCK! | glow\n" +
                                 CoinsOnScreen(Model<ISlotGameModel>()->BonusGame->jpWin.front()->jpWin) +
                                 " | glow\n- | -\n");
  EXPECT_EQ(atTop[0], "coin_MINOR");
  Play("wheel 3020");
  const std::int64_t bet = Model<ISlotGameModel>()->BonusGame->bet;
  EXPECT_EQ(words.ReadNew(),
            "TURN THE WHEEL! | -\nGOOD LUCK! | -\nGOOD LUCK! | glow\n" + CoinsOnScreen(2 * bet) + " | glow\n- | -\n");
  EXPECT_EQ(atTop[1], Coins::TransSymbolValue(2 * bet, 3));
}

TEST_F(Rush_10018, EachDiamondSaysWhatItDoes) {
  const struct {
    // `picks`: successive numbers of picks left after a tap. `times`: the multiplier; "": none
    const char *picks, *times;
    int tenths;  // win in tenths of the bet
  } kAfter[] = {{"2\n", "", 15},   {"1\n3\n", "", 15}, {"2\n3\n", "X2", 15},
                {"2\n", "X2", 25}, {"1\n", "X2", 45},  {"\n1\n", "X5", 45}};
  Wish("rush 3015 2 20 3010 3020 30 3005");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return game.Sees("TextPicks") && !game.Sees("UIDiamondStartDialog_10018"); });
  EXPECT_EQ(game.Text("TextPicks"), "3");
  game.Wait(kInputDelay);
  const std::int64_t bet = Model<ISlotGameModel>()->BonusGame->bet;
  ScreenLog picks{"TextPicks"};
  EXPECT_EQ(picks.ReadNew(), "3\n");
  int tile = 0;
  for (const auto& after : kAfter) {
    SCOPED_TRACE(tile);
    game.Tap("Diamonds/Tile" + std::to_string(tile++));
    game.Wait(4);
    EXPECT_EQ(picks.ReadNew(), after.picks);
    if (*after.times) EXPECT_EQ(game.Text("Diamonds/Tile2/Words"), after.times);
    EXPECT_EQ(game.Text("TextDiamondsWin"), CoinsOnScreen(bet * after.tenths / 10));
  }
  game.Tap("Diamonds/Tile" + std::to_string(tile));
  FinishTurn(false);
  EXPECT_EQ(won, CoinsOnScreen(bet * 50 / 10 * 5));
}

TEST_F(Rush_10018, AJarShowsWhatItPays) {
  for (const int bets : {5, 20}) {
    Wish("treasure " + std::to_string(3000 + bets * 10));
    game.Tap("ButtonSpin");
    AdvanceUntil("Jars/Tile3");
    game.Wait(kInputDelay);
    game.Tap("Jars/Tile3");
    game.Wait(1);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    EXPECT_EQ(game.Text("Jars/Tile3/Words"), Coins::TransSymbolValue(bonus->bet * bets, 3));
    EXPECT_EQ(bonus->bonusWin, bonus->bet * bets);
    FinishTurn(false);
  }
}

TEST_F(Rush_10018, ACollectedJackpotIsNotShownAgain) {
  constexpr double kButtonEntryTime = 1;
  for (const char* const wish : {"treasure 21", "wheel 22"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return Watch(), game.Sees("UIJPDialog_10018"); });
    game.Wait(kButtonEntryTime);
    game.Tap("UIJPDialog_10018/ButtonCollect");
    game.Gone("UIJPDialog_10018");
    Leave();
    GoIn();
    ScreenLog dialog{"UIJPDialog_10018"};
    FinishTurn();
    EXPECT_EQ(dialog.ReadNew(), "-\n");
  }
}

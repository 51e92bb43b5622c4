// In the wolf's free games, frames around cells turn into houses with prizes, which the wolf blows away.

#include "rules/houses.h"

#include "api/slot.h"
#include "engine/ui.h"
#include "frames_on.h"
#include "machine_fixture.h"
#include "protocol/Theme1019.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "screen_log.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct WolfsHouses_10019 : MachineFixture {
  WolfsHouses_10019() : MachineFixture("1019") {}
  std::map<Cell, std::string> built, found;  // pictures of the houses, and the prizes in them
  std::string blown;                         // levels of the houses, in the order in which the wolf blows them away
  Grid levels, prizes;
  std::int64_t bet = 0;

  std::vector<std::map<Cell, std::string>> frames;  // frames on the screen after each free game
  std::vector<std::map<Cell, std::string>> told;
  std::set<std::string> extras, toldExtras;  // prizes of scatters, as shown and as sent by the server
  msg::Sub<Slot2::TFreeGame> last;
  std::set<bool> isWolfUp;  // true: the wolf is above the reels, as it must be in all free games
  bool hasTail = false;     // true: a free game has shown the tail of the hidden wolf

  // Compares the frames on the screen with the previous reply, as soon as the next reply arrives.
  void WatchFrames() {
    if (!Model<ISlotGameModel>()->HasFreeGame || !game.Sees("TextFreeGame")) return last = nullptr, void();
    for (const Node* const above :
         SlotGame::instance->LineAnim()->Layer(UILineAnimType::SymbolAfter4).parent->Children())
      if (above->name == "Amount") extras.insert(above->Get<Text>()->GetText());
    if (const char* const behindJackpots = "HighWolf"; SlotGame::instance->InSpin && game.Sees(behindJackpots))
      isWolfUp.insert(game.Find(behindJackpots).anchoredPosition.y > -150);
    else if (SlotGame::instance->InSpin && game.Sees("Wolf"))
      isWolfUp.insert(game.Find("Wolf").anchoredPosition.y > 300);
    hasTail = hasTail || game.Sees("Tail");
    const auto now = Model<ISlotGameModel>()->FreeGame;
    if (now.get() == std::exchange(last, now).get()) return;
    const auto own = OwnMessage<Slot2::T3ZiriviZadeFreeGame>(now);
    for (const auto& extra : own->extraWin) toldExtras.insert(Coins::TransSymbolValue(extra->win, 3));
    frames.push_back(FramesOn(*SlotGame::instance));
    const char* const kPictures[] = {"", "frame_straw", "frame_wood", "frame_bricks"};
    told.emplace_back();
    const Grid all = GridOf(own->frameInfo);
    for (int x = 0; x < int(all.size()); ++x)
      for (int y = 0; y < int(all[std::size_t(x)].size()); ++y)
        if (const int level = all[std::size_t(x)][std::size_t(y)]; level > 0) told.back()[{x, y}] = kPictures[level];
  }
  // Pictures above the reels before the first free game.
  std::set<std::string> opening;
  void WatchOpening() {
    const auto free = Model<ISlotGameModel>()->FreeGame;
    if (!game.Sees("TextFreeGame") || !free || *free->freeSpins < *free->totalFreeSpins) return;
    for (const Node* const thing :
         SlotGame::instance->LineAnim()->Layer(UILineAnimType::SymbolAfter4).parent->Children())
      if (const auto* const image = thing->Get<Image>(); image && image->sprite && thing->name == "Thing")
        if (const std::string& picture = image->sprite->name; !picture.starts_with("frame_"))
          opening.insert(picture.starts_with("symbol_") ? "hat" : picture);
  }

  // Successive scenes in front of the houses: "wolf" while the wolf is there, and "wolf wind" while the wolf blows.
  TextSteps blowing;
  float WolfsHeight() const { return game.Find("Wolf").anchoredPosition.y; }

  void Watch() override {
    PressThere("ButtonWheel");
    WatchOpening();
    Add(blowing, std::string(game.Sees("Blower") ? "wolf" : "") + (game.Sees("Wind") ? " wind" : ""));
    WatchFrames();
    if (!game.Sees("Thing")) return;
    SlotGame& board = *SlotGame::instance;
    for (const Node* const thing : board.LineAnim()->Layer(UILineAnimType::SymbolAfter4).parent->Children()) {
      const auto* const image = thing->Get<Image>();
      if (thing->name != "Thing" || !image->sprite) continue;
      const std::string& picture = image->sprite->name;
      for (int x = 0; x < int(board.Reels.size()); ++x)
        for (int y = 0; y < board.RowCount; ++y) {
          const Vec3 place = board.Reels[std::size_t(x)]->GetCellPos(y);
          if (std::hypot(thing->Position().x - place.x, thing->Position().y - place.y) > 1) continue;
          if (picture.starts_with("houses")) built[{x, y}] = picture;
          const Node* const amount = thing->FindDeep("Amount");
          if (!amount || found.contains({x, y})) continue;
          const auto free = Model<ISlotGameModel>()->FreeGame;
          const auto own = OwnMessage<Slot2::T3ZiriviZadeFreeGame>(free);
          levels = GridOf(own->frameInfo), prizes = GridOf(own->frameReward), bet = free->bet;
          found[{x, y}] = amount->Get<Text>()->GetText();
          blown += std::to_string(levels.at(std::size_t(x)).at(std::size_t(y)));
        }
    }
  }
};

TEST_F(WolfsHouses_10019, LookLikeTheirFramesAndHoldTheServersPrizes) {
  PlayTurn("free game 1\nframes 4\nframes 4\nframes 4");
  ASSERT_FALSE(levels.empty());
  const char* const kPictures[] = {"", "houses", "houses_2", "houses_3"};
  std::map<Cell, std::string> told, held;
  for (int x = 0; x < int(levels.size()); ++x)
    for (int y = 0; y < int(levels[std::size_t(x)].size()); ++y) {
      const int level = levels[std::size_t(x)][std::size_t(y)];
      if (level == 0) continue;
      told[{x, y}] = kPictures[level];
      if (const int tenths = WolfHouses::PrizeOf(prizes[std::size_t(x)][std::size_t(y)]).tenths; tenths > 0)
        held[{x, y}] = Coins::TransSymbolValue(bet * tenths / 10, 3);
    }
  EXPECT_EQ(built, told);
  EXPECT_EQ(found, held);
  // the wolf must blow down houses of straw first, and houses of bricks last
  EXPECT_TRUE(std::ranges::is_sorted(blown)) << blown;
  TextSteps gusts{"wolf"};
  for (std::size_t kinds = std::set(blown.begin(), blown.end()).size(); kinds-- > 0;)
    gusts.insert(gusts.end(), {"wolf wind", "wolf"});
  EXPECT_EQ(blowing, gusts);
}

TEST_F(WolfsHouses_10019, KeepTheirJackpotUntilTheWolfComesAlsoAfterReentry) {
  const char* const dialog = "UIJPDialog_10019";
  Wish("free game 1\nframes 4\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nhouse 1003");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return Model<ISlotGameModel>()->FreeGame && !Model<ISlotGameModel>()->FreeGame->jpWin.empty(); });
  Leave();
  GoIn();
  AdvanceUntil([&] { return game.Sees("Blower") || game.Sees(dialog); });
  EXPECT_FALSE(game.Sees(dialog));
  AdvanceUntil(dialog);
}

TEST_F(WolfsHouses_10019, ReentryShowsTheirJackpotUnlessItWasCollected) {
  const std::string dialog = "UIJPDialog_10019";
  for (const bool isCollected : {false, true}) {
    SCOPED_TRACE(isCollected);
    Wish("free game 1\nframes 4\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nhouse 1003");
    game.Tap("ButtonSpin");
    AdvanceUntil(dialog);
    if (isCollected) game.Tap(dialog + "/ButtonCollect");
    Leave();
    GoIn();
    ScreenLog story{dialog + "/Title"};
    FinishTurn(false);
    EXPECT_EQ(story.ReadNew() == "-\n", isCollected) << story.ReadNew();
  }
}

TEST_F(WolfsHouses_10019, TheWolfLooksOverTheWheelsNowAndThenAndWhileAReelIsLate) {
  constexpr float kHighPlace = 350, kLowPlace = 20;
  constexpr double kFirst = 11, kInterval = 22, kLookTime = 8.4, kTolerance = 2;
  const auto seconds = [this] { return game.frames / game.pace; };
  const auto play = [this](const std::string& wish) {
    Wish(wish);
    game.Tap("ButtonSpin");
  };
  play("wheel 5");
  FinishTurn(false);
  play("wheel 5");
  bool hasLooked = false;
  game.Until([&] { return hasLooked |= WolfsHeight() > kHighPlace, PressOn(), game.Sees("ButtonWheel"); }, 60);
  EXPECT_TRUE(hasLooked);
  EXPECT_FALSE(game.Sees("Tail"));
  const auto until = [&](const auto& holds) {  // waits longer than game.Until
    AdvanceUntil([&] { return Watch(), holds(); });
  };
  const auto isUp = [&] { return WolfsHeight() > kHighPlace; };
  const auto isDown = [&] { return WolfsHeight() < kLowPlace; };
  until([&] { return game.Sees("Tail"); });
  const double begins = seconds();
  until(isDown);
  until(isUp);
  const double looks = seconds();
  EXPECT_NEAR(looks - begins, kFirst, kTolerance);
  until(isDown);
  EXPECT_NEAR(seconds() - looks, kLookTime, kTolerance);
  until(isUp);
  EXPECT_NEAR(seconds() - looks, kInterval, kTolerance);
}

// A first wheel leads to a second one, which wins super free games.
TEST_F(WolfsHouses_10019, TheWheelsSayWhichFreeGamesTheyBring) {
  const struct {
    const char *wish, *games, *opening;
    bool isSuper = false;
  } kCases[] = {{"free game 2", "SAW GAMES", "saw"},
                {"free game 3", "HAT GAMES", "hat"},
                {"free game 4", "MANSION GAMES", "houses_3"},
                {"free game 6", "SUPER HAT GAMES", "hat", true}};
  ScreenLog story{"WheelTitle", "PlateTitle", "PlateWords"};
  EXPECT_EQ(story.ReadNew(), "- | - | -\n");
  for (const auto& [wish, games, opens, isSuper] : kCases) {
    SCOPED_TRACE(wish);
    opening.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil([&] { return Watch(), game.Sees("TextFreeGame"); });
    const std::string spins = std::to_string(*Model<ISlotGameModel>()->FreeGame->totalFreeSpins);
    const std::string last = isSuper ? "SUPER WHEEL | " : "BONUS WHEEL | ";
    FinishTurn(false);
    EXPECT_EQ(opening, std::set<std::string>{opens});
    EXPECT_EQ(story.ReadNew(), std::string("BONUS WHEEL | - | -\n") + (isSuper ? "SUPER WHEEL | - | -\n" : "") + last +
                                   games + " | " + spins + " FREE GAMES\n- | - | -\n");
  }
}

TEST_F(WolfsHouses_10019, AfterEachFreeGameTheFramesAreThoseOfTheServer) {
  for (const char* const wish : {"free game 2\nframes 3\nmove\nextra 15\nframes 2", "free game 7\nmove\nframes 2"}) {
    SCOPED_TRACE(wish);
    frames.clear(), told.clear(), extras.clear(), toldExtras.clear(), isWolfUp.clear();
    ScreenLog boards{"Rim{}"};
    PlayTurn(wish);
    ASSERT_GT(frames.size(), 5U);
    told.pop_back(), frames.erase(frames.begin());
    EXPECT_EQ(frames, told);
    EXPECT_EQ(extras, toldExtras);
    EXPECT_EQ(isWolfUp, std::set{true});
    game.Wait(2);
    const std::string board = wish[10] == '7' ? "..x" : ".x.";
    EXPECT_EQ(boards.ReadNew(), "x..\n" + board + "\nx..\n");
    EXPECT_FALSE(hasTail);
  }
}

TEST_F(WolfsHouses_10019, AreBlownAwayEvenIfStopSkipsTheLastLines) {
  constexpr double kLinesShowTime = 2;
  Wish("free game 1\nframes 4\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1\nwin 1");
  game.Tap("ButtonSpin");
  AdvanceUntil([] {
    const auto free = Model<ISlotGameModel>()->FreeGame;
    return Model<ISlotGameModel>()->HasFreeGame && *free->freeSpins == 0 && !SlotGame::instance->InSpin;
  });
  game.Wait(0.3);
  game.Tap("ButtonStop");
  game.Wait(kLinesShowTime);
  EXPECT_FALSE(game.Sees("UIFreeStartDialog_10019"));
  FinishTurn();
}

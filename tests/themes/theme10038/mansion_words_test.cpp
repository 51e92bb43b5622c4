// A mansion above the reels, whose rooms have prizes. A light stops at the room that the player wins.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "frames_on.h"
#include "machine_fixture.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/houses.h"
#include "screen_log.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "total_steps.h"
#include "ui/coins/coins.h"
#include "words_in.h"

struct MansionWords_10038 : MachineFixture {
  MansionWords_10038() : MachineFixture("1038") {}
  std::set<int> Rooms(const char* part) const {
    std::set<int> rooms;
    for (int room = 0; room < Mansion::kRooms; ++room)
      if (game.Sees(part + std::to_string(room))) rooms.insert(room);
    return rooms;
  }
};

TEST_F(MansionWords_10038, TheLightStopsWhereThePrizeIsAndWonHousesStayMarked) {
  constexpr int kLastOfMajorRow = 17;
  // Wins a jackpot, because this removes all marks from the houses.
  PlayTurn("house major 5");
  for (const char* const wish : {"house coin", "house major 2"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    std::set<int> last;
    AdvanceUntil([&] {
      if (const std::set<int> lit = Rooms("RoomLight"); !lit.empty()) last = lit;
      return IsIdle();
    });
    const auto own = OwnMessage<Slot2::TMansionThemeInfo>(Model<ISlotGameModel>()->MainGame);
    const auto& prizes = own->houseRewardList;
    const auto room = std::ranges::find(prizes, *own->houseRanResult) - prizes.begin();
    EXPECT_EQ(last, std::set{own->houseRanResult == Mansion::MajorRow ? kLastOfMajorRow : int(room)});
    std::set<int> won;
    for (const auto& row : own->haveWinList)
      for (int place = Mansion::kMajorRow; row->bet == System<IBetSystem>()->GetCurBet() && place < Mansion::kRooms;
           ++place)
        if (row->haveWinPos[std::size_t(place)] == 1) won.insert(place);
    EXPECT_EQ(Rooms("RoomWon"), won);
    if (own->houseRanResult == Mansion::MajorRow) EXPECT_TRUE(won.contains(Mansion::kMajorRow + 1));
    EXPECT_THAT(Rooms("RoomLight"), testing::IsEmpty()) << "is still lit";
  }
}

// The player leaves during a jackpot's dialog. The game must save this jackpot, because the server sends each jackpot
// only once.
TEST_F(MansionWords_10038, ReentryShowsTheMansionsJackpotUnlessCollected) {
  const std::string dialog = "UIJPDialog_10038";
  for (const bool isCollected : {false, true}) {
    SCOPED_TRACE(isCollected);
    Wish("house mini");
    game.Tap("ButtonSpin");
    AdvanceUntil(dialog);
    const std::int64_t won = Model<ISlotGameModel>()->MainGame->ngWin;
    if (isCollected) game.Tap(dialog + "/ButtonCollect");
    Leave();
    GoIn();
    ScreenLog story{dialog + "/Title"}, total{"TextTotalWin"};
    FinishTurn(false);
    EXPECT_EQ(story.ReadNew() == "-\n", isCollected) << story.ReadNew();
    if (!isCollected) EXPECT_THAT(total.ReadNew(), testing::EndsWith("\n" + CoinsOnScreen(won) + "\n"));
    Leave();
    GoIn();
    EXPECT_TRUE(IsIdle()) << "the jackpot was shown before";
  }
}

TEST_F(MansionWords_10038, ASignNamesTheGamesThatARoomBrings) {
  const std::pair<const char*, const char*> kCases[] = {
      {"house door", "DOOR GAMES"}, {"house brush", "BRUSH GAMES"}, {"house hammer", "HAMMER GAMES"}};
  for (const auto& [wish, name] : kCases) {
    Wish(wish);
    game.Tap("ButtonSpin");
    AdvanceUntil("GamesPlate");
    EXPECT_NE(WordsIn(game, "GamesPlate").find(name), std::string::npos) << WordsIn(game, "GamesPlate");
    FinishTurn(false);
  }
}

// Some rooms of the mansion win free games. If the room with the door wins them, the door is open during these games.
TEST_F(MansionWords_10038, NightLastsUntilTheFreeGamesAndTheDoorIsOpenInItsOwnGames) {
  const char* const night = "x.. | there | -\n";
  for (const auto& [wish, games] :
       {std::pair("house door", night + std::string(".x. | - | there\n.x. | - | -\n.x. | - | there")),
        {"house brush", night + std::string(".x. | - | -")},
        {"house hammer", night + std::string("x.. | - | -\n..x | - | -")},
        {"hats 5\nhouse hammer", ".x. | - | -\n.x. | there | -\n.x. | - | -\n..x | - | -"}}) {
    SCOPED_TRACE(wish);
    ScreenLog story{"Rim{}", "Night", "Doorway"};
    PlayTurn(wish + std::string("\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing"));
    game.Wait(1);
    EXPECT_EQ(story.ReadNew(), "x.. | - | -\n" + games + "\nx.. | - | -\n");
  }
}

// A row of five houses with prizes. The player wins one, and a bear blows away the others, except those won before.
TEST_F(MansionWords_10038, TheBearBlowsAwayAllHousesOfARowButOne) {
  constexpr int kMajorRow = 13, kHouses = 5;
  const std::int64_t bet = System<IBetSystem>()->GetCurBet();
  for (const int house : {2, 5}) {
    SCOPED_TRACE(house);
    const std::string worth = "CardWorth" + std::to_string(house - 1);
    const std::set<int> won = Rooms("RoomWon");
    std::string standing = "......";
    for (int i = 0; i < kHouses; ++i)
      if (i == house - 1 || !won.contains(kMajorRow + i)) standing[std::size_t(i)] = 'x';
    ScreenLog story{"RowTitle", "Card{}", worth}, bear{"Blower", "Wind"};
    PlayTurn("house major " + std::to_string(house));
    const auto& jackpots = Model<ISlotGameModel>()->MainGame->jpWin;
    const std::int64_t coins = bet * (house == 2 ? 5 : 50);
    const std::string words = Coins::TransSymbolValue(coins, 3);
    std::string told = "- | ...... | -\nMAJOR ROW | " + standing + " | " + words + "\n";
    for (int i = 0; i < kHouses; ++i)
      if (i != house - 1 && std::exchange(standing[std::size_t(i)], '.') == 'x')
        told += "MAJOR ROW | " + standing + " | " + words + "\n";
    if (!jackpots.empty()) {
      told.erase(told.size() - words.size() - 1);
      told += CoinsOnScreen(jackpots.front()->jpWin) + "\n";
    }
    EXPECT_EQ(story.ReadNew(), told + "- | ...... | -\n");
    EXPECT_EQ(jackpots.empty(), house != kHouses);
    EXPECT_EQ(bear.ReadNew(), "- | -\nblows | -\nblows | 💨\nblows | -\n- | -\n");
  }
}

TEST_F(MansionWords_10038, StopSkipsTheLightAndHurriesTheBear) {
  Wish("house door\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing");
  game.Tap("ButtonSpin");
  game.Until("MansionTip");
  game.Tap("ButtonStop");
  game.Gone("MansionTip", 1);
  game.Until("Blower", 120);
  game.Tap("ButtonStop");
  // Without STOP, this would take longer than 6 seconds.
  game.Gone("Blower", 6);
  FinishTurn();
}

// After each free game, the screen must show a frame around each cell for which the server has sent one.
TEST_F(MansionWords_10038, AfterEachFreeGameTheFramesAreThoseOfTheServer) {
  for (const char* const wish : {"hats 5\nframes 3\nframes 2", "house door\nframes 2", "house hammer\nframes 3"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    msg::Sub<Slot2::TFreeGame> last;
    std::map<Cell, std::string> told;
    int games = 0;
    AdvanceUntil([&] {
      const auto now = Model<ISlotGameModel>()->HasFreeGame ? Model<ISlotGameModel>()->FreeGame : nullptr;
      if (!now || now.get() == last.get()) return IsIdle();
      games += last ? 1 : 0;
      if (last) EXPECT_EQ(FramesOn(*SlotGame::instance), told) << games;
      last = now, told.clear();
      const char* const kPictures[] = {"", "frame_leaves", "frame_wood", "frame_bricks"};
      const Grid frames = GridOf(OwnMessage<Slot2::TMansionFreeGame>(now)->frameInfo);
      for (int x = 0; x < int(frames.size()); ++x)
        for (int y = 0; y < int(frames[std::size_t(x)].size()); ++y)
          if (const int level = frames[std::size_t(x)][std::size_t(y)]; level > 0) told[{x, y}] = kPictures[level];
      return false;
    });
    EXPECT_GT(games, 3);
  }
}

TEST_F(MansionWords_10038, BeaversWearTheHatsThatTheyThrow) {
  ScreenLog hats{"Beavers/Helmet{}"};
  PlayTurn("pigs 2 1 1 0 1");
  EXPECT_EQ(hats.ReadNew(), "...............\nxx.x..x.....x..\n...............\n");
}

TEST_F(MansionWords_10038, ABrushOrAHammerLeavesItsRoomWhileItWorks) {
  for (const auto& [wish, left] : {std::pair("house brush", "x.x"), {"house hammer", "xx."}}) {
    SCOPED_TRACE(wish);
    ScreenLog tools{"RoomPicture{}"};
    PlayTurn(wish + std::string("\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing"));
    game.Wait(1);
    EXPECT_EQ(tools.ReadNew(), std::string("xxx\n") + left + "\nxxx\n...\nxxx\n");
  }
}

TEST_F(MansionWords_10038, ItsRoomsSayWhatTheyAreWorthAtEachBet) {
  const auto bets = System<IBetSystem>();
  const std::int64_t bet = bets->GetCurBet();
  for (const std::int64_t now : {bet, bets->BetList().front(), bet}) {
    SCOPED_TRACE(now);
    bets->SetCurBet(now, false);
    game.Wait(1);
    const auto own = OwnMessage<Slot2::TMansionThemeInfo>(Model<ISlotGameModel>()->MainGame);
    int rooms = 0;
    for (std::size_t i = 0; i < own->houseRewardList.size(); ++i) {
      const int reward = own->houseRewardList[i];
      if (!Mansion::IsCoins(reward)) continue;
      EXPECT_EQ(game.Text("RoomText" + std::to_string(i)),
                Coins::TransSymbolValue(now * (reward - Mansion::kCoins) / 10, 3));
      ++rooms;
    }
    EXPECT_GT(rooms, 10);
  }
}

TEST_F(MansionWords_10038, ARoomPaysAfterTheReels) {
  for (const char* const wish : {"house coin", "house mini", "house minor"}) {
    SCOPED_TRACE(wish);
    TotalSteps total;
    PlayTurn(wish);
    game.Wait(1);
    const auto won = Model<ISlotGameModel>()->MainGame;
    const int reward = OwnMessage<Slot2::TMansionThemeInfo>(won)->houseRanResult;
    const std::int64_t room = Mansion::IsCoins(reward)
                                  ? Model<ISlotGameModel>()->LastBet * (reward - Mansion::kCoins) / 10
                                  : *won->jpWin.front()->jpWin;
    Sums told;
    told.Join(won->baseWin - room), told.Join(room);
    EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());
  }
}

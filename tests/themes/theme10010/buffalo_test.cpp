// The buffalo machine's buckets, which win free games, and the bags with prizes that the player opens at the end.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1010.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10010/buckets.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct BuffaloGames_10010 : MachineFixture {
  using Lines = std::vector<std::string>;
  // `meters`: successive texts of the meter for gold buffaloes. `levels`: pictures of the levels that were reached.
  Lines meters, levels;
  Lines greenBags, goldBags;  // prizes in the bags, in the order of opening
  std::string place;          // the background of the free games
  std::string rows;           // number of rows of each reel in the free games

  BuffaloGames_10010() : MachineFixture("1010") {}

 private:
  std::set<int> open_;

  void Watch() override {
    if (game.Sees("needText")) {
      int lit = 0;
      for (int i = 0; i < 4; ++i) lit += game.Sees("levelShow" + std::to_string(i));
      Add(meters, game.Text("collectNum") + ", " + std::to_string(lit) + " lit, " + game.Text("needText"));
    }
    if (game.Sees("levelUp")) Add(levels, game.Find("levelSprite").Get<Image>()->sprite->name);
    if (game.Sees("Scene1") || game.Sees("Scene2")) {
      rows.clear();
      const SlotGame& board = *SlotGame::instance;
      for (int reel = 0; reel < int(board.Reels.size()); ++reel)
        rows += std::to_string(std::lround(board.VisibleArea(reel).height / float(board.SymbolSize)));
    }
    for (const char* const scene : {"Scene1", "Scene2"})
      if (game.Sees(scene)) place = game.Find(scene).FindDeep("Place")->Get<Image>()->sprite->name;
    if (game.Sees("BagGame")) OpenBags(game.Find("BagGame"));
  }
  void OpenBags(const Node& page) {
    constexpr int kTileCount = 8;
    const Node* closed = nullptr;
    for (int i = 0; i < kTileCount; ++i) {
      const Node& tile = *page.FindDeep("Tile" + std::to_string(i));
      const bool isOpen = tile.ActiveSelf() && tile.FindDeep("Open")->ActiveSelf();
      if (!isOpen) open_.erase(i);
      if (isOpen && open_.insert(i).second)
        (tile.FindDeep("OpenGold")->ActiveSelf() ? goldBags : greenBags)
            .push_back(tile.FindDeep("reward")->Get<Text>()->GetText());
      if (!isOpen && tile.ActiveSelf() && (!closed || Any(2) == 0)) closed = &tile;
    }
    // Waits between two taps, so that no two bags open together.
    constexpr int kFramesBetweenTaps = 60;
    if (closed && game.frames % kFramesBetweenTaps == 0) game.TapAt(Input::WorldToScreen(closed->WorldRect().Center()));
  }
};

TEST_F(BuffaloGames_10010, BuffaloesReachLevelsAndBagsShowWhatTheyPay) {
  PlayTurn("buckets 1 1 0\nbuffaloes 3\nbuffaloes 2\nbuffaloes 4\nbuffaloes 4\nbags 2 1\nbag jackpot 1\n");
  // The number of buffaloes changes first, and the lamp of a new level lights up later.
  const Lines reached = {"0, 0 lit, 4 MORE", "3, 0 lit, 1 MORE", "5, 0 lit, 1 MORE",  "5, 1 lit, 2 MORE",
                         "9, 1 lit, 2 MORE", "9, 2 lit, 4 MORE", "13, 2 lit, 4 MORE", "13, 3 lit, 2 MORE"};
  // Only compares the first states, as later spins may have buffaloes by chance.
  meters.resize(reached.size()), levels.resize(3);
  EXPECT_EQ(meters, reached);
  EXPECT_EQ(levels, (Lines{"symbol_2", "symbol_3", "symbol_4"}));

  const auto own = OwnMessage<Slot2::TBuffaloFreeGame>(Model<ISlotGameModel>()->FreeGame);
  Lines prizes;
  for (const int times : own->buskResult)
    prizes.push_back(Coins::TransSymbolValue(System<IBetSystem>()->GetCurBet() * times, 3));
  prizes.push_back("MAJOR");  // the jackpot in the last bag
  const auto firstGold = prizes.begin() + own->buskCount;
  EXPECT_EQ(greenBags, Lines(prizes.begin(), firstGold));
  EXPECT_EQ(goldBags, Lines(firstGold, prizes.end()));
}

// Coins fill three coloured buckets. A full bucket wins free games, whose background has the same colour.
TEST_F(BuffaloGames_10010, BucketsLookAsFullAsTheyAre) {
  const auto play = [&](const std::string& wish) {
    PlayTurn(wish);
    game.Wait(2);  // until the coins are in the buckets
    const auto own = OwnMessage<Slot2::TBuffaloThemeInfo>(Model<ISlotGameModel>()->MainGame);
    const auto status = std::ranges::find(own->collectStatus, System<IBetSystem>()->GetCurBet(),
                                          [](const auto& row) { return std::int64_t(row->bet); });
    std::vector<int> progress;
    for (int colour = 0; colour < Buckets::kColours; ++colour) {
      const int in = progress.emplace_back((*status)->status[std::size_t(colour)]);
      const Node& bucket = game.Find("Bucket" + std::to_string(colour));
      int looks = 0;
      for (int look = 1; look <= 3; ++look) looks += bucket.FindDeep("Fill" + std::to_string(look))->ActiveSelf();
      EXPECT_EQ(looks, in >= 12 ? 3 : in >= 4 ? 2 : in > 0 ? 1 : 0) << wish << ", " << colour << ": " << in;
    }
    return progress;
  };
  const char* const places[] = {"stage_red_5x4", "stage_green_5x4", "stage_violet_4+5+6+5+4"};
  const char* const wishes[] = {"buckets 1 0 0", "buckets 0 1 0", "buckets 0 0 1"};
  for (int colour = 0; colour < Buckets::kColours; ++colour) {
    const std::vector<int> progress = play(wishes[colour]);
    EXPECT_EQ(progress[std::size_t(colour)], 0);
    EXPECT_EQ(place, places[colour]);
    EXPECT_EQ(rows, colour == 2 ? "45654" : "44444");
  }
  for (const char* const coins : {"coins 1 0 0", "coins 1 1 0", "coins 2 2 1", "coins 2 2 0"}) play(coins);
}

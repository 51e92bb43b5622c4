// Three small boards are locked until cannons have broken their frames.

#include "rules/theme10015/cannons.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"

struct CannonFrames_10015 : MachineFixture {
  CannonFrames_10015() : MachineFixture("1015") {}
  std::set<std::string> open, locked;  // texts beside open boards, and beside locked ones
  TextSteps signs[Cannons::kBoards];   // successive texts beside each board: "2 SPINS REMAINING"
  float darkest = 0;                   // darkest shade over a locked board; 1: black
  std::string opens;                   // the boards that are open, as the dialog says

  void Play(const std::string& wish) {
    for (TextSteps& sign : signs) sign.clear();
    PlayTurn(wish);
  }
  void Watch() override {
    if (game.Sees("Effect_Theme10015_Respin_in/Tells")) {
      opens.clear();
      for (const char board : {'0', '1', '2'})
        if (game.Sees(std::string("Opens") + board)) opens += board;
    }
    for (const char board : {'0', '1', '2'})
      if (const std::string words = std::string("Words") + board; game.Sees(words)) {
        const std::string mask = std::string("Mask") + board;
        (game.Sees(mask) ? locked : open).insert(game.Text(words));
        if (game.Sees(mask)) darkest = std::max(darkest, game.Find(mask).Get<Image>()->color.a);
        const std::string count = std::string("Count") + board;
        Add(signs[board - '0'], (game.Sees(count) ? game.Text(count) + " " : "") + game.Text(words));
      }
  }
};

TEST_F(CannonFrames_10015, CrackWithTheSecondShotAndTheFourth) {
  for (const auto& [shots, cracks] : {std::pair("0 1 2", "00 00 10 "), std::pair("3 4 6", "10 11 11 ")}) {
    Play(std::string("frames ") + shots);
    Leave();
    Enter();
    std::string seen;
    for (int crack = 0; crack < 6; ++crack)
      seen += (game.Sees("Crack" + std::to_string(crack)) ? "1" : "0") + std::string(crack % 2 == 1 ? " " : "");
    EXPECT_EQ(seen, cracks) << shots;
  }
}

// Cannon shots of the previous spin still fly when the next reply arrives. They must not show the new result.
TEST_F(CannonFrames_10015, DoNotGiveAwayASpinsResultBeforeItHasLanded) {
  const auto hasCannon = [] {
    return std::ranges::any_of(SlotGame::instance->gameResult.FinalValues, [](const std::vector<int>& reel) {
      return std::ranges::any_of(reel, [](int symbol) { return Cannons::CannonOf(symbol) >= 0; });
    });
  };
  do {
    Wish("frames 0 0 0");
    game.Tap("ButtonSpin");
    game.Until("ButtonStop", 10);
    game.Until([&] { return IsIdle(); }, 10);
  } while (!hasCannon());
  Wish("respin 1 2 3");
  game.Tap("ButtonSpin");
  game.Until([&] { return SlotGame::instance->InSpin; }, 2);
  game.Until([&] { return !SlotGame::instance->InSpin || game.Sees("Crack1"); }, 10);
  EXPECT_FALSE(game.Sees("Crack1"));
  FinishTurn();
}

TEST_F(CannonFrames_10015, LockBoardsThatNeitherPlayNorAreFinished) {
  Play("respin 1");
  Play("full respin 3");
  EXPECT_EQ(open, (std::set<std::string>{"FINISHED", "SPIN REMAINING", "SPINS REMAINING"}));
  EXPECT_TRUE(locked.contains("LOCKED"));
  EXPECT_FALSE(locked.contains("FINISHED"));
  EXPECT_GT(darkest, 0.4F);
}

// A new symbol gives its board all spins back. So does a cannon's shot at a board without spins.
TEST_F(CannonFrames_10015, CountTheSpinsOfTheirBoards) {
  using namespace Cannons;
  for (const char* const wish : {"respin 1", "respin 2 3", "full respin 3"}) {
    SCOPED_TRACE(wish);
    Play(wish);
    const auto own = OwnMessage<Slot2::TPirateBonusGame>(Model<ISlotGameModel>()->BonusGame);
    const std::vector<Grid> course = GridsOf(own->themeRespin);
    const std::vector<int> begin(own->respinType.begin(), own->respinType.end());
    std::vector<Shot> shots;
    for (const auto& rocket : own->bonusRocket)
      for (const auto& hit : rocket->multiAdd)
        shots.push_back({.shown = rocket->spinIndex, .at = {hit->pos->x, hit->pos->y}, .tenths = hit->multiAdd});
    std::string told;
    for (int board = 0; board < kBoards; ++board)
      if (std::ranges::count(begin, board) > 0) told += std::to_string(board);
    EXPECT_EQ(opens, told);
    for (int board = 0; board < kBoards; ++board) {
      TextSteps expected;
      for (int shown = 0; shown < int(course.size()); ++shown) {
        const State state = StatesAt(course, shown, begin, shots)[std::size_t(board)];
        const bool isLast = shown + 1 == int(course.size());
        for (int left = state.left; state.left > 0 && left >= state.left - int(!isLast); --left)
          Add(expected, std::to_string(left) + (left == 1 ? " SPIN REMAINING" : " SPINS REMAINING"));
      }
      std::erase_if(signs[board], [](const std::string& sign) { return !sign.ends_with("REMAINING"); });
      EXPECT_EQ(signs[board], expected) << board;
    }
  }
}

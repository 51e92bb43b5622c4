// A bonus in which three genies raise the values of coins.

#include "api/slot.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1068.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "rules/theme10068/genies.h"
#include "screen_log.h"
#include "slot/board/cell_board.h"
#include "slot/board/spin_result.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

using namespace Genies;

struct GenieWords_10068 : MachineFixture {
  GenieWords_10068() : MachineFixture("1068") {}
  using Awake = std::array<bool, kGenies>;
  Awake Guests(const std::string& board) const {
    Awake awake{};
    for (int genie = 0; genie < kGenies; ++genie)
      awake[std::size_t(genie)] = game.Sees(board + "Guest" + std::to_string(genie) + "/Genie");
    return awake;
  }
  static Awake OfType(int type) { return {TakesPart(type, Left), TakesPart(type, Middle), TakesPart(type, Right)}; }
};

// Returns true while the screen says that all coins pay.
static bool IsPaying(const Driver& game) { return game.Sees("TextSign") && game.Text("TextSign") == "ALL COINS PAY"; }

TEST_F(GenieWords_10068, AllThreeJoinAndCoinsSayWhatTheyAreWorth) {
  Wish("join 7 2");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextSpins1");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto own = OwnMessage<Slot2::TRirozozaDaverBonusGame>(bonus);
  EXPECT_EQ(Guests("Low"), OfType(own->reSpinTypeList.front()));
  game.Until([&] { return PressOn(), game.Sees("TextSpins2"); }, 300);
  game.Wait(0.2);
  EXPECT_TRUE(game.Sees("Tracks"));
  game.Until([&] { return PressOn(), IsPaying(game); }, 300);
  EXPECT_EQ(Guests("High"), (Awake{true, true, true}));
  const Grid last = GridsOf(own->themeReSpin).back();
  const StickyCells& held = game.Find("Board2").GetBelow<CellBoard>()->Held();
  std::map<Cell, std::string> told, shown;
  for (int x = 0; x < kReels; ++x)
    for (int y = 0; y < kRows; ++y)
      if (const int symbol = last[std::size_t(x)][std::size_t(y)]; IsCoin(symbol))
        told[{x, y}] = Coins::TransSymbolValue(bonus->bet * (symbol - kNoCoin) / 10, 3);
  for (const auto& [at, symbol] : held.All()) shown[at] = held.At(at)->FindDeep("Amount")->Get<Text>()->GetText();
  EXPECT_EQ(shown, told);
}

TEST_F(GenieWords_10068, TheirDialogTellsWhatTheyDo) {
  const std::string fire = "COINS CATCH FIRE", jackpots = "JACKPOTS CAN LAND", doubled = "COINS ARE DOUBLED";
  const std::pair<Awake, std::string> kCases[] = {{{true, false, false}, fire},
                                                  {{false, true, true}, jackpots + "\n" + doubled},
                                                  {{true, true, true}, fire + "\n" + jackpots + "\n" + doubled}};
  for (const auto& [called, deeds] : kCases) {
    Wish("bonus " + std::to_string(TypeOf(called)));
    game.Tap("ButtonSpin");
    game.Until("UIBonusDialog_10068/Game", 60);
    game.Expect("UIBonusDialog_10068/Game", deeds);
    FinishTurn(false);
  }
  Wish("super");
  game.Tap("ButtonSpin");
  game.Until("UIBonusDialog_10068/Game", 60);
  game.Expect("UIBonusDialog_10068/StartTitle", "SUPER BONUS");
}

TEST_F(GenieWords_10068, EachJackpotThatComesLightsItsTrackAndTheThirdWins) {
  Wish("three 1");
  ScreenLog story{"Light{}"};
  TextSteps told, spins;
  game.Tap("ButtonSpin");
  AdvanceUntil([&] {
    if (game.Sees("TextSpins2")) Add(spins, game.Text("TextSpins2"));
    return IsPaying(game);
  });
  const auto own = OwnMessage<Slot2::TRirozozaDaverBonusGame>(Model<ISlotGameModel>()->BonusGame);
  int left = kSpins;
  const auto tell = [&] { Add(told, std::to_string(left) + (left == 1 ? " SPIN LEFT" : " SPINS LEFT")); };
  tell();
  Grid before(kReels, std::vector<int>(kRows));
  for (const Grid& board : GridsOf(own->themeReSpin)) {
    --left, tell();
    bool hasLanded = false;
    for (std::size_t x = 0; x < board.size(); ++x)
      for (std::size_t y = 0; y < board[x].size(); ++y)
        hasLanded |= board[x][y] != 0 && !(IsCoin(board[x][y]) && IsCoin(before[x][y]));
    if (hasLanded) left = kSpins, tell();
    before = board;
  }
  EXPECT_EQ(spins, told);
  FinishTurn(false);
  game.Wait(1);
  EXPECT_EQ(story.ReadNew(),
            "...............\n"
            "...x...........\n"
            "...xx..........\n"
            "...xxx.........\n"
            "...............\n");
}

TEST_F(GenieWords_10068, TheBonusNeedsNoPress) {
  constexpr double kMaxWait = 300;
  Wish("three 1");
  game.Tap("ButtonSpin");
  game.Until("UIBonusDialog_10068", 60);
  game.Until("Effect_Theme10068_JP_Tanchuang_Minor", kMaxWait);
  game.Until("UIBonusEndDialog_10068", kMaxWait);
  game.Until([] { return !Model<ISlotGameModel>()->HasBonusGame; });
  FinishTurn(false);
}

TEST_F(GenieWords_10068, AWonJackpotHasStartedAgainAfterReentry) {
  Wish("three 1");
  game.Tap("ButtonSpin");
  AdvanceUntil("Effect_Theme10068_JP_Tanchuang_Minor");
  AdvanceUntil([&] { return !game.Sees("Effect_Theme10068_JP_Tanchuang_Minor"); });
  const std::string anew = game.Text("textJp1");
  Leave();
  GoIn();
  AdvanceUntil("TextSpins2");
  game.Wait(1);
  game.Expect("textJp1", anew);
}

// Symbols fly into the lamps while the player leaves. The machine must not go on with them after it has closed.
TEST_F(GenieWords_10068, ThePlayerCanLeaveWhileSymbolsFly) {
  constexpr int kTries = 15;  // not in each spin does a symbol fly at the moment of leaving
  for (int i = 0; i < kTries; ++i) {
    Wish("pots 1 2 1");
    game.Tap("ButtonSpin");
    game.Wait(1.53);
    Leave();
    game.Wait(2);
    Enter();
  }
}

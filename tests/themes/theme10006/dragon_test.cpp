// The dragon's respins, and the meters beside the reels.

#include "api/slot.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10006/dragon_spins.h"
#include "shown.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct DragonGames_10006 : MachineFixture {
  TextSteps spins;   // successive texts such as "level 1, 2 SPINS LEFT"
  TextSteps merged;  // successive values of the coin to which all other coins are added
  bool hasMusicWhilePaid = false;

  DragonGames_10006() : MachineFixture("1006") {}
  static const Node& Screen() { return *UIKit::Root().node->FindDeep("UITheme_10006"); }
  static int Lit(const std::string& part) {
    int lit = 0;
    for (int i = 0; Screen().FindDeep(part + std::to_string(i)); ++i)
      lit += Shown::Is(Screen(), part + std::to_string(i));
    return lit;
  }
  void Watch() override {
    Add(merged, Shown::Words(Screen(), "TextMergedSum"));
    if (game.Sees("rewardFrame/reward") && !game.Text("rewardFrame/reward").empty())
      hasMusicWhilePaid = hasMusicWhilePaid || IsHeard("th10006_respin_bgm");
    std::string levels;
    for (int i = 0; i <= DragonSpins::kLastLevel; ++i)
      if (Shown::Is(Screen(), "LevelDragon" + std::to_string(i))) levels += std::to_string(i);
    if (const std::string left = Shown::Words(Screen(), "times"); !left.empty())
      Add(spins, "level " + levels + ", " + left);
  }
  void Spin(const std::string& wish) {
    spins.clear(), merged.clear();
    PlayTurn(wish);
    game.Wait(3);
  }
};

TEST_F(DragonGames_10006, RespinsSayTheirLevelAndWhatIsLeft) {
  using DragonSpins::State;
  for (const char* const wish : {"respin 0", "respin 2", "super respin 1"}) {
    SCOPED_TRACE(wish);
    Spin(wish);
    const auto bonus = Model<ISlotGameModel>()->BonusGame;
    const auto own = OwnMessage<Slot2::TDragonFireBonusGame>(bonus);
    const std::vector<Grid> boards = GridsOf(own->themeRespin);
    TextSteps expected, sums;
    const auto add = [&](const State& state, int left) {
      Add(expected, "level " + std::to_string(state.level) + ", " +
                        (left == 0   ? "LAST SPIN"
                         : left == 1 ? "1 SPIN LEFT"
                                     : std::to_string(left) + " SPINS LEFT"));
    };
    for (int shown = 0; shown < int(boards.size()); ++shown) {
      const State state = DragonSpins::StateAt(boards, shown, own->isSRespin);
      add(state, state.left);
      if (state.next == State::Spins) add(state, state.left - 1);
      if (state.next != State::Merges) continue;
      const Grid& board = boards[std::size_t(shown)];
      std::int64_t sum = 0;
      for (std::size_t y = 0; y < board.front().size(); ++y)
        for (const std::vector<int>& column : board)
          if (DragonSpins::IsCoin(column[y]))
            Add(sums, Coins::TransSymbolValue(sum += bonus->bet * (column[y] - DragonSpins::kNothing) / 10, 3));
    }
    EXPECT_EQ(spins, expected);
    EXPECT_EQ(merged, sums);
    EXPECT_FALSE(hasMusicWhilePaid);
  }
}

TEST_F(DragonGames_10006, MetersShowWhatIsCollected) {
  Spin("super respin 1");  // turns off all lamps, which count the respins until the next super respin
  for (const char* const wish : {"dragons 2", "coins 4", "coins 2", "respin 0", "nothing"}) {
    SCOPED_TRACE(wish);
    Spin(wish);
    const auto told = OwnMessage<Slot2::TDragonFireThemeInfo>(Model<ISlotGameModel>()->MainGame);
    EXPECT_EQ(Lit("Dragon"), *told->waterLv);
    EXPECT_EQ(Lit("Lamp"), *OwnMessage<Slot2::TDragonFireBonusGame>(Model<ISlotGameModel>()->BonusGame)->bgTime);
    EXPECT_EQ(Shown::Words(Screen(), "TextCoins"), std::to_string(*told->colBonusNum));
  }
}

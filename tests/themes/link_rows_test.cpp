// The respins whose coins open row after row.

#include "api/slot.h"
#include "engine/input.h"
#include "protocol/Theme1032.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct LinkRows : Spins {
  LinkRows() : Spins("1032") {}
  std::vector<std::string> locks;  // as they were when the coins were counted

  void Watch() override {
    if (const char* const start = "ButtonStartLink"; game.frames % 20 == 0 && game.Sees(start))
      game.TapAt(Input::WorldToScreen(game.Find(start).WorldRect().Center()));
    if (!game.Sees("LinkGame") || !game.Sees("TextCounter")) return;
    locks.clear();
    for (int i = 0; i < 4; ++i) {
      const Node& lock = *game.Find("LinkGame").FindDeep("Lock" + std::to_string(i));
      locks.push_back(lock.Get<CanvasGroup>()->alpha < 0.5F
                          ? "open"
                          : lock.FindDeep("TextLock" + std::to_string(i))->Get<Text>()->GetText());
    }
  }
};

TEST_F(LinkRows, OpenWithEightTwelveSixteenAndTwentyCoins) {
  constexpr int kRows = 8, kFirstOpen = 4;
  for (const char* const wish : {"fire 0 7", "fire 0 14", "fire 2 21"}) {
    SCOPED_TRACE(wish);
    locks.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    const Grid last = GridsOf(Own<Slot2::RevavoReveBonusGame>(Model<ISlotGameModel>()->BonusGame)->themeReSpin).back();
    int open = kFirstOpen;
    const auto coins = [&] {
      std::ptrdiff_t count = 0;
      for (const std::vector<int>& column : last)
        count += kRows - open - std::count(column.begin() + open, column.end(), 0);
      return int(count);
    };
    std::vector<std::string> expected;
    for (const int needed : {8, 12, 16, 20}) {
      const bool opens = coins() >= needed;
      open -= opens;
      expected.push_back(opens ? "open" : std::to_string(needed - coins()) + " MORE");
    }
    EXPECT_EQ(locks, expected);
  }
}

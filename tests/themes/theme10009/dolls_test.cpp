// Respins in which dolls land among the coins. Some dolls open a row, and some add a spin.

#include "rules/theme10009/dolls.h"
#include "api/slot.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"

struct DollRespins_10009 : MachineFixture {
  std::vector<std::string> lids;   // the rows that are still closed, after each change: "012"
  std::vector<std::string> spins;  // successive texts of the spin counter

  DollRespins_10009() : MachineFixture("1009") {}
  void Watch() override {
    if (!game.Sees("respinTime")) return;
    std::string now;
    for (const char* const lid : {"0", "1", "2"})
      if (game.Sees(std::string("Lid") + lid)) now += lid;
    if (lids.empty() || lids.back() != now) lids.push_back(now);
    Add(spins, game.Text("respinTime"));
  }
};

TEST_F(DollRespins_10009, RowsOpenFromBelowAndSpinsAreAdded) {
  for (const char* const wish : {"respin", "row respin 3", "spin respin"}) {
    SCOPED_TRACE(wish);
    lids.clear(), spins.clear();
    PlayTurn(wish);
    game.Wait(3);
    const auto own = OwnMessage<Slot2::TDeVuBonusGame>(Model<ISlotGameModel>()->BonusGame);
    const std::vector<Dolls::DollSpin> told = Dolls::SpinsOf(GridsOf(own->themeReSpin));
    const Dolls::Stage end = told.back().after;
    std::vector<std::string> expected = {"012", "01", "0", ""};
    expected.resize(std::size_t(4 - end.closed));
    EXPECT_EQ(lids, expected);
    // Each spin lowers the number of spins left, and each new symbol resets it. Some dolls add a spin to the total.
    std::vector<std::string> counted;
    const auto add = [&](int left, int total) {
      Add(counted, "SPINS LEFT: " + std::to_string(left) + " OF " + std::to_string(total));
    };
    for (std::size_t i = 0; i < told.size(); ++i) {
      const Dolls::Stage now = told[i].after, before = i == 0 ? now : told[i - 1].after;
      for (int total = before.total; total < now.total; ++total) add(total, total);
      add(now.left, now.total);
      if (i + 1 < told.size()) add(now.left - 1, now.total);
    }
    EXPECT_EQ(spins, counted);
  }
}

// The music pauses during an anticipation, and returns before the last reel has landed.
TEST_F(DollRespins_10009, MusicIsBackWhileTheLastReelIsStillLit) {
  const auto hasMusic = [] { return IsHeard("th10009_basegame_bg"); };
  const auto turns = [] { return SlotGame::instance->InSpin; };
  for (bool wasSilent = false; !wasSilent; FinishTurn()) {
    Wish("scatters 2");
    game.Tap("ButtonSpin");
    game.Until([&] { return turns() && hasMusic(); }, 5);
    game.Until([&] { return !turns() || !hasMusic(); }, 10);
    wasSilent = turns();
    if (!wasSilent) continue;  // no anticipation in this spin
    game.Until(hasMusic, 10);
    EXPECT_TRUE(game.Sees("tingPai"));
  }
}

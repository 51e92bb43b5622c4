// Dolls open rows and add spins in the respins of coins.

#include "rules/theme10009/dolls.h"
#include "api/slot.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct DollRespins : Spins {
  std::vector<std::string> lids;  // which lay there, one after the other
  std::string spins;              // as they were counted last

  DollRespins() : Spins("1009") {}
  void Watch() override {
    if (!game.Sees("respinTime")) return;
    std::string now;
    for (const char* const lid : {"0", "1", "2"})
      if (game.Sees(std::string("Lid") + lid)) now += lid;
    if (lids.empty() || lids.back() != now) lids.push_back(now);
    spins = game.Text("respinTime");
  }
};

TEST_F(DollRespins, RowsOpenFromBelowAndSpinsAreAdded) {
  for (const char* const wish : {"respin", "row respin 3", "spin respin"}) {
    SCOPED_TRACE(wish);
    lids.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(3);
    const auto own = Own<Slot2::TDeVuBonusGame>(Model<ISlotGameModel>()->BonusGame);
    const Dolls::Stage end = Dolls::SpinsOf(GridsOf(own->themeReSpin)).back().after;
    std::vector<std::string> expected = {"012", "01", "0", ""};
    expected.resize(std::size_t(4 - end.closed));
    EXPECT_EQ(lids, expected);
    EXPECT_EQ(spins, "SPINS LEFT: " + std::to_string(end.left) + " OF " + std::to_string(end.total));
  }
}

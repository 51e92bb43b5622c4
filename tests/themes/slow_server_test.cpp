// The server takes seconds to pay a feature. A transition that covers the screen waits for it: behind it, the next
// board must be there.

#include "api/slot.h"
#include "engine/frame.h"
#include "machine_fixture.h"
#include "sdk/net/sockets.h"
#include "slot/board/slot_game.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"

struct Feature {
  const char *machine, *wish;
};
struct SlowServer : MachineFixture, testing::WithParamInterface<Feature> {
  SlowServer() : MachineFixture(GetParam().machine) {
    constexpr float kSeconds = 3;
    link->NetDataRecv = [this, hear = link->NetDataRecv](std::string_view bytes) {
      ::After(time_, kSeconds, [hear, reply = std::string(bytes)] { hear(reply); }, Clocked::Real);
    };
  }
  void Watch() override {
    const auto slot = Model<ISlotGameModel>();
    const bool isCovered = !IsScreenFree();
    if (std::exchange(isCovered_, isCovered) && !isCovered && !slot->HasFreeGame && !slot->HasBonusGame) {
      EXPECT_EQ(SlotGame::instance->node->GetAbove<MachineView>()->Shown(), 0);
      EXPECT_FALSE(game.Sees("TextFreeGame"));
      ++returns;
    }
  }
  int returns = 0;

 private:
  bool isCovered_ = false;
  Object time_;
};
INSTANTIATE_TEST_SUITE_P(, SlowServer,
                         testing::Values(Feature{"1007", "free game"}, Feature{"1010", "free game"},
                                         Feature{"1016", "respin 2 0 1"}, Feature{"1020", "free game"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(SlowServer, LeavesTheScreenCoveredUntilItHasPaid) {
  PlayTurn(GetParam().wish);
  EXPECT_GT(returns, 0) << "the transition has left before the server had paid";
}

// The maps of three machines: all steps that the player has reached are lit, and the player's mark is at the last one.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "machine_fixture.h"
#include "protocol/Theme1002.msg.h"
#include "protocol/Theme1004.msg.h"
#include "protocol/Theme1005.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "shown.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"

template <class Map>
static int StageIn() {
  return OwnMessage<Map>(GameApp::Interface().GetModel<ISlotGameModel>()->MapInfo)->stage;
}
struct MapOfMachine {
  std::string machine, step;  // `step`: the wish for a spin that moves the player one step further on the map
  int (*stage)();
};

struct MapsOfMachines : MachineFixture, testing::WithParamInterface<MapOfMachine> {
  MapsOfMachines() : MachineFixture(GetParam().machine) {}
  const std::string map = "UIMap_" + FolderNumber(GetParam().machine);
  TextSteps lit;  // successive numbers of lit steps

  std::string Read() const {
    const Node& page = game.Find(map);
    int reached = 0, nearest = 0;
    const auto way = [&](int step) {
      return (page.FindDeep("map_item" + std::to_string(step))->Position() - page.FindDeep("user_node")->Position())
          .Length();
    };
    for (int step = 1; const Node* const item = page.FindDeep("map_item" + std::to_string(step)); ++step) {
      const bool isLit = item->FindDeep("state1")->ActiveSelf();
      EXPECT_NE(isLit, item->FindDeep("state0")->ActiveSelf()) << step;
      EXPECT_TRUE(!isLit || reached + 1 == step) << "a step before " << step << " is dark";
      reached += isLit;
      if (nearest == 0 || way(step) < way(nearest)) nearest = step;
    }
    return std::to_string(reached) + " reached, at " + std::to_string(nearest);
  }
  void Watch() override {
    if (const char* const tile = "Tile1"; game.frames % 40 == 0 && game.Sees(tile))
      game.TapAt(Input::WorldToScreen(game.Find(tile).WorldRect().Center()));
    if (const char* const card = "UIMapCardChose_10005/card3"; game.frames % 40 == 0 && game.Sees(card))
      game.TapAt(Input::WorldToScreen(game.Find(card).WorldRect().Center()));
    if (game.Sees(map)) Add(lit, Read());
  }
  void ExpectOn(int stage) {
    game.Tap("ButtonMap");
    game.Until("BackButton");
    game.Wait(1);
    EXPECT_EQ(Read(), std::to_string(stage) + " reached, at " + std::to_string(stage));
    game.Tap("BackButton");
    game.Gone(map);
  }
};
INSTANTIATE_TEST_SUITE_P(, MapsOfMachines,
                         testing::Values(MapOfMachine{"1002", "pick 4", StageIn<Slot2::THoodMapInfo>},
                                         MapOfMachine{"1004", "slot 22", StageIn<Slot2::TRirezidoMapInfo>},
                                         MapOfMachine{"1005", "card 0", StageIn<Slot2::TWitchMapInfo>}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(MapsOfMachines, LeadOnStepByStep) {
  for (int i = 0; i < 2; ++i) {
    const int before = GetParam().stage();
    lit.clear();
    PlayTurn(GetParam().step);
    game.Wait(2);
    const int now = GetParam().stage();
    EXPECT_EQ(now, before + 1);
    EXPECT_TRUE(lit.front().starts_with(std::to_string(before) + " reached")) << lit.front();
    EXPECT_EQ(lit.back(), std::to_string(now) + " reached, at " + std::to_string(now));
    ExpectOn(now);
  }
}

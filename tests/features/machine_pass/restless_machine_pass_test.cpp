// Who presses anything at all in the pass of a new machine finds back, and has the coins that the server knows of.

#include "features/machine_pass/new_slots_pass_system.h"
#include "restless_player.h"

namespace {

struct RestlessMachinePass : RestlessPlayer {};

TEST_F(RestlessMachinePass, AlwaysFindsBack) {
  constexpr double kRoundTime = 60;  // game seconds
  constexpr int kMachine = 1068;
  ReplaceFile(folder + "/next_events.txt", "signed 2 1 0\nmachine stars 640\nmachine cards 4\n");
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("GameEntry_1068", 60);
  game.Wait(2);
  int page = 0;
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby())
          ++page % 3 == 2 ? NewSlotsPassSystem::Instance().OpenSawPuzzle(kMachine)
                          : NewSlotsPassSystem::Instance().OpenNewSlotsPass(kMachine);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      game.Wait(5);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), AtGateway()) << Story();
      game.Expect("GlodValue", Written(AtGateway()));
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    std::erase_if(failures, [](const std::string& failure) { return failure.find("gateway: ") != failure.npos; });
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story();
  }
}

}  // namespace

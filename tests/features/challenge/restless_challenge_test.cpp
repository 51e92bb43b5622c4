// Who presses anything at all in the challenge's games finds back, and has the coins that the server knows of.

#include "api/challenge.h"
#include "restless_player.h"

namespace {

struct RestlessChallenge : RestlessPlayer, testing::WithParamInterface<const char*> {};

TEST_P(RestlessChallenge, AlwaysFindsBack) {
  constexpr double kRoundTime = 60;  // game seconds
  ReplaceFile(folder + "/next_events.txt", std::string("signed 2 1 0\ntokens 900\nboosts 60\n") + GetParam());
  game.Until("BtnLogin");
  game.Tap("BtnLogin");
  game.Until("Challenge_Merge", 60);
  game.Wait(2);
  for (int round = 0; round < Wanted("ROUNDS", 3); ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end; DoAnything())
        if (InLobby()) GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame();
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      game.Wait(5);
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_EQ(GameApp::Interface().GetModel<IUserModel>()->Gold(), AtGateway()) << Story();
      game.Expect("GlodValue", Written(AtGateway()));
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    // A turn of the pipes is asked for again after a cut, and refused if the first one has ended the level.
    constexpr std::string_view kHarmless[] = {"gateway: ", "\\\"cmd\\\": 20160, \\\"code\\\": -6"};
    std::erase_if(failures, [&](const std::string& failure) {
      return std::ranges::any_of(kHarmless, [&](std::string_view text) { return failure.find(text) != failure.npos; });
    });
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story();
  }
}
INSTANTIATE_TEST_SUITE_P(Each, RestlessChallenge, testing::Values("merge level 3\n", "pipe level 2\n"));

}  // namespace

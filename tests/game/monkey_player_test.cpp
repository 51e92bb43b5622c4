// A player who presses everything always finds the way back to the lobby, and no objects are left behind.
// tools/restless plays long runs.

#include "monkey_player.h"
#include "engine/tween.h"
#include "machines.h"

namespace {

constexpr int kRounds = 5;
constexpr double kRoundTime = 60;  // seconds of game time for each round

std::size_t NodesBelow(const Node& node) {
  std::size_t nodes = 0;
  for (const Node* const child : node.Children()) nodes += 1 + NodesBelow(*child);
  return nodes;
}
// Counts all nodes but idle symbols, which each machine keeps for the next visit.
std::size_t NodesInUse(const Engine& engine) {
  const Node* const idle = Node::FindActive("ObjectPool");
  return engine.NodeCount() - (idle ? NodesBelow(*idle) : 0);
}

TEST_F(MonkeyPlayer, AlwaysFindsTheLobbyAndLeavesNoObjectsBehind) {
  const int rounds = EnvNumber("ROUNDS", kRounds);
  game.pace = seed % 2 == 0 ? 30 : 60;  // frames per second; some phones are slow
  const std::vector<std::string> machines = AllMachines();
  std::size_t nodes = 0, timers = 0, tweens = 0, waits = 0;
  game.Until("BtnLogin");
  for (int round = 0; round < rounds; ++round) {
    try {
      for (const double end = Time::RealNow() + kRoundTime; Time::RealNow() < end;) DoAnything();
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      ASSERT_TRUE(SpinsOnceAt("GameEntry_" + machines[std::size_t(round) % machines.size()])) << Told();
      ASSERT_TRUE(GetsToTheLobby()) << Told();
      for (int i = 0; i == 0 || (i < 10 && !InLobby()); ++i) {
        game.Wait(5);
        // returns to the lobby again, because another page may have opened by itself, for a new day or an invitation
        ASSERT_TRUE(GetsToTheLobby()) << Told();
        game.Wait(3);
      }
      ASSERT_EQ(Coins(), ServerValue()) << Story();
      game.Expect("GlodValue", CoinsOnScreen(ServerValue()));
    } catch (const std::exception& error) {
      FAIL() << error.what() << "\n" << Told();
    }
    Reported("gateway: ");       // ignores errors about wishes for features that a machine doesn't have
    Reported("服务器异常消息");  // ignores refusals of requests that come late
    Reported("同一天签到");      // ignores a daily reward that was requested again, because the first reply came late
    ASSERT_EQ(failures, std::vector<std::string>{}) << Story() << "\n--- when it failed: " << atFailure;
    if (isTalkative)
      std::fprintf(stderr, "== %zu nodes %zu timers %zu tweens %zu waits\n", NodesInUse(engine), TimerCount(),
                   Tweens::Count(), engine.WaitCount());
    // Counts the objects only after half of the rounds. Before, offers that open for the first time still add objects.
    if (round == rounds / 2)
      nodes = NodesInUse(engine), timers = TimerCount(), tweens = Tweens::Count(), waits = engine.WaitCount();
  }
  // waits until pop-ups have closed, because they use timers
  for (int i = 0; i < 10 && TimerCount() > timers + 5; ++i) game.Wait(3);
  EXPECT_LE(NodesInUse(engine), nodes + 100);
  EXPECT_LE(TimerCount(), timers + 5);
  EXPECT_LE(Tweens::Count(), tweens + 5);
  EXPECT_LE(engine.WaitCount(), waits + 5);
}

}  // namespace

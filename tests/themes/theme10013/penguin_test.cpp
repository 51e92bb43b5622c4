// A wheel chooses one of three kinds of free games.

#include "api/slot.h"
#include "machine_fixture.h"
#include "protocol/Theme1013.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"

struct PenguinGames_10013 : MachineFixture, testing::WithParamInterface<int> {
  std::set<std::string> told;  // names of the free games that the wheel and the dialog show
  std::string lights;          // successive numbers of lit lamps
  int litAtWheel = 0;
  struct Reels {
    std::set<int> said, seen;
    bool operator==(const Reels&) const = default;
  };
  std::map<std::int64_t, Reels> wild;  // the reels that became wild; the key is the time of the server's reply

  PenguinGames_10013() : MachineFixture("1013") {}
  bool IsOnTop(int kind) const {
    const auto height = [this](int of) { return game.Find("Icon" + std::to_string(of)).Position().y; };
    return height(kind) == std::max({height(1), height(2), height(3)});
  }
  void Watch() override {
    constexpr int kReels = 5, kLightCount = 9;
    for (int kind = 1; kind <= 3; ++kind) {
      if (game.Sees("UIFgWheel_10013/effectEnd") && game.Sees("UIFgWheel_10013/Name" + std::to_string(kind)))
        told.insert("wheel " + std::to_string(kind));
      if (game.Sees("UIFgWheel_10013/effectEnd") && IsOnTop(kind)) told.insert("pointer " + std::to_string(kind));
      if (game.Sees("UIFgDialog_10013/Kind" + std::to_string(kind))) told.insert("dialog " + std::to_string(kind));
    }
    int lit = 0;
    for (int i = 0; i < kLightCount; ++i) lit += game.Sees("Light" + std::to_string(i));
    if (!lights.ends_with(std::to_string(lit))) lights += std::to_string(lit);
    if (game.Sees("UIFgWheel_10013/effectEnd")) litAtWheel = lit;

    const auto slot = Model<ISlotGameModel>();
    if (!slot->HasFreeGame || !slot->FreeGame || !slot->SpinResult) return;
    const auto own = OwnMessage<Slot2::TZidUvaFreeGame>(slot->FreeGame);
    Reels& reels = wild[*slot->SpinResult->curMill];
    for (const int reel : own->wRFgReelPos) reels.said.insert(reel - 1);
    for (int reel = 0; reel < kReels; ++reel)
      if (game.Sees("colCreateArea" + std::to_string(reel))) reels.seen.insert(reel);
  }
};
INSTANTIATE_TEST_SUITE_P(, PenguinGames_10013, testing::Values(1, 2, 3));

TEST_P(PenguinGames_10013, AreOfTheKindThatTheWheelSays) {
  const std::string kind = std::to_string(GetParam());
  PlayTurn("kind " + kind);
  EXPECT_EQ(told, (std::set{"wheel " + kind, "pointer " + kind, "dialog " + kind}));
  EXPECT_TRUE(lights.starts_with("012345")) << lights;
  EXPECT_EQ(litAtWheel, 9) << "all steps are lit while the wheel stands";
  std::size_t count = 0;
  for (const auto& [answer, reels] : wild) {
    EXPECT_EQ(reels.seen, reels.said);
    count += reels.seen.size();
  }
  EXPECT_EQ(count > 0, GetParam() == 2);
}

// The large symbol is complete even if STOP is pressed while it appears.
TEST_F(PenguinGames_10013, LayTheLargeSymbolBeforeTheReelsLand) {
  const auto turns = [this] { return game.Sees("Scene1") && SlotGame::instance->InSpin; };
  Wish("kind 3\nlarge 2 2\n");
  game.Tap("ButtonSpin");
  AdvanceUntil(turns);
  game.Wait(0.5);
  game.Tap("ButtonStop");
  AdvanceUntil([&] { return !turns(); });
  int laid = 0;
  SlotGame::instance->LineAnim()->IterAnimSymbol(UILineAnimType::SymbolAfter1, [&](const Node&) { ++laid; });
  EXPECT_EQ(laid, 1);
  FinishTurn();
}

struct Penguin_10013 : MachineFixture {
  Penguin_10013() : MachineFixture("1013") {}
};

// Also on the first visit, when the penguin hasn't moved by itself yet.
TEST_F(Penguin_10013, JumpsWhenItIsTapped) {
  const auto height = [this] { return game.Find("Scene0/Rim/Host").WorldRect().height; };
  const float stands = height();
  game.Tap("Scene0/Rim/Host");
  game.Wait(0.4);
  EXPECT_GT(height(), 1.08F * stands);
}

// The frogs' signs say how well the server has fed them, and only those who are called sing in the free games.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct FrogWords : Spins {
  FrogWords() : Spins("1051") {}
};

TEST_F(FrogWords, SignsFollowWhatTheyHaveEaten) {
  for (const char* const wish : {"items 1 2 3 8", "items 7 8", "items 7 8", "items 7 8"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    float size = 0;  // of what lies on the reels for them
    int frames = 0, most = 0;
    game.Until(
        [&] {
          const float now = game.Sees("Flights/Treat") ? game.Find("Flights/Treat").scale.x : 0;
          frames = now > 0 && now < 0.9F && now == size ? frames + 1 : 0;
          size = now, most = std::max(most, frames);
          return PressOn(), IsIdle();
        },
        120);
    EXPECT_LT(most, 10) << "a treat stays small";
    game.Wait(8);  // the white one's wheel takes its time
    const auto own = Own<Slot2::TZevezoDavuderThemeInfo>(Model<ISlotGameModel>()->MainGame);
    const auto record = std::ranges::find_if(
        own->collectInfo, [](const auto& one) { return one->bet == System<IBetSystem>()->GetCurBet(); });
    ASSERT_NE(record, own->collectInfo.end());
    std::vector<std::string> signs;
    for (int frog = 0; frog < 4; ++frog) signs.push_back(game.Text("Frog" + std::to_string(frog) + "/Value"));
    EXPECT_EQ(signs[0], std::to_string((*record)->spinTimes));
    EXPECT_EQ(signs[1], "+" + std::to_string((std::ranges::max((*record)->jackpotStatus) - 10) * 10) + "%");
    EXPECT_EQ(signs[2], "X" + std::to_string((*record)->wildMulti));
    EXPECT_EQ(signs[3], "+" + std::to_string((*record)->wheelStatus));
  }
}

TEST_F(FrogWords, OnlyThoseWhoAreCalledSing) {
  Wish("frogs 1 3");
  game.Tap("ButtonSpin");
  game.Until([&] { return PressOn(), game.Sees("TextFreeGame"); }, 120);
  game.Wait(2);
  for (int frog = 0; frog < 4; ++frog)
    EXPECT_EQ(game.Sees("Frog" + std::to_string(frog) + "/Glow"), frog == 0 || frog == 2) << frog;
}

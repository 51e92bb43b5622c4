// A machine waits while a page covers it.

#include "machine_fixture.h"

struct Reader : MachineFixture {
  void Read() {
    game.Tap("BtnMenu");
    game.Wait(1);
    game.Tap("Rule");
    game.Until("UIPayTable_10000");
  }
  void Return() {
    game.Tap("UIPayTable_10000/Back");
    game.Gone("UIPayTable_10000");
  }
};

TEST_F(Reader, AutomaticPlayTakesNoStakeBehindThePayTable) {
  Wish("nothing\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing\nnothing\n");
  PlayByItself();
  game.Wait(3);
  Read();
  game.Wait(5);
  const std::int64_t before = ServerValue();
  game.Wait(20);
  EXPECT_EQ(ServerValue(), before);
  Return();
  game.Wait(10);
  EXPECT_NE(ServerValue(), before) << "it goes on";
}

TEST_F(Reader, NoDialogOpensOverThePayTable) {
  Wish("free game");
  game.Tap("ButtonSpin");
  game.Wait(1);
  Read();
  game.Wait(30);
  EXPECT_FALSE(game.Sees("ButtonCollect"));
  Return();
  game.Until("ButtonCollect", 60);
}

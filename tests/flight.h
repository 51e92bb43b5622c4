#pragma once
// Waits for a node that flies, until it has gone. Records where it started and ended, in the world:
//
//   const Flight star(game, "Energy(Clone)");
//   EXPECT_TRUE(game.Find("LabelPass").WorldRect().Contains(star.to));

#include <string>

#include "engine/driver.h"

struct Flight {
  Vec2 from, to;
  Flight(Driver& game, const std::string& flying) {
    constexpr double kFrame = 0.02;
    game.Until(flying);
    from = game.Find(flying).WorldRect().Center();
    for (; game.Sees(flying); game.Wait(kFrame)) to = game.Find(flying).WorldRect().Center();
  }
};

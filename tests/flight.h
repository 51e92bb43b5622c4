#pragma once
// Waits until a flying element has reached its target and disappeared. Records the positions at which it began and
// ended its flight, in world coordinates:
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

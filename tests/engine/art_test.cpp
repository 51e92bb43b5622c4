#include "engine/draw/art.h"

#include <gtest/gtest.h>

// What fills the screen must cover it whole on every device: else all that lies behind it is drawn too.
TEST(Art, BackgroundsLeaveNoGap) {
  for (const char* name : {"stage_10000"})
    for (const auto& [width, height] : {std::pair(360, 780), std::pair(371, 803), std::pair(450, 600)}) {
      const Bitmap picture = StandInSprite(name)->art->Draw(width, height, 0.5f);
      const auto isSolid = [](Pixel pixel) { return pixel >> 24 == 255; };
      EXPECT_TRUE(std::ranges::all_of(picture.pixels, isSolid)) << name << ' ' << width << 'x' << height;
    }
}

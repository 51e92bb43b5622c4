#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/draw/art.h"
#include "engine/folders.h"
#include "looks/drawings.h"
#include "looks/pictures.h"
#include "themes/theme10001/art.h"

namespace {

Bitmap Draw(const std::string& name, int width, int height, float scale) {
  static const bool known = (UseLooks(), AddPictures(PiggySymbols()), AddPictures(PiggyPlaces()), true);
  return known ? StandInSprite(name)->art->Draw(width, height, scale) : Bitmap();
}

// Returns the average difference of two pictures' colours, 0 to 255.
float Difference(const Bitmap& one, const Bitmap& other) {
  std::int64_t sum = 0;
  for (std::size_t i = 0; i < one.pixels.size(); ++i)
    for (const int shift : {0, 8, 16})
      sum += std::abs(int(one.pixels[i] >> shift & 255) - int(other.pixels[i] >> shift & 255));
  return float(sum) / float(one.pixels.size() * 3);
}

}  // namespace

// The machines' signs must differ even without the name, which fills the lower part of each sign.
TEST(Looks, NoTwoMachinesShareASignOrAPlace) {
  constexpr float kLeast = 6;
  std::vector<std::pair<int, std::array<Bitmap, 2>>> seen;
  for (const int machine : AllLooks()) {
    const std::string folder = "theme" + std::to_string(machine);
    Bitmap sign = Draw(folder + "/sign", 100, 90, 0.4F), place = Draw(folder + "/stage", 144, 312, 0.2F);
    sign.pixels.resize(100 * 55), sign.height = 55;
    for (const auto& [other, pictures] : seen) {
      EXPECT_GT(Difference(sign, pictures[0]), kLeast) << machine << " and " << other;
      EXPECT_GT(Difference(place, pictures[1]), kLeast) << machine << " and " << other;
    }
    seen.push_back({machine, {std::move(sign), std::move(place)}});
  }
  EXPECT_GE(seen.size(), 48U);
}

// A background must cover the whole screen on every device: else everything behind it is drawn, too.
TEST(Looks, BackgroundsLeaveNoGap) {
  for (const char* name : {"stage_10001", "stage_10001_free", "stage_10001_super", "map_10001", "theme10000/stage_free",
                           "theme10007/stage", "theme10021/stage_3-4-5-4-3", "theme10021/loading"})
    for (const auto& [width, height] : {std::pair(360, 780), std::pair(371, 803), std::pair(450, 600)}) {
      const Bitmap picture = Draw(name, width, height, 0.5F);
      const auto isSolid = [](Pixel pixel) { return pixel >> 24 == 255; };
      EXPECT_TRUE(std::ranges::all_of(picture.pixels, isSolid)) << name << ' ' << width << 'x' << height;
    }
}

// Compares the symbols that roll by before the reels stop.
TEST(Looks, NeighbouringReelsTurnWithDifferentSymbols) {
  for (const int machine : AllLooks()) {
    const auto file = ReadFile(Folders::Resources() + "/themes/theme" + std::to_string(machine) + "/FirstGame.json");
    ASSERT_TRUE(file) << machine;
    const auto reels = nlohmann::json::parse(*file).at("RandomReel");
    for (std::size_t i = 1; i < reels.size(); ++i)
      EXPECT_TRUE(reels[i - 1]["wheelID"] != reels[i]["wheelID"] ||
                  reels[i - 1]["symbolList"] != reels[i]["symbolList"])
          << machine << ' ' << reels[i];
  }
}

// A wild that covers several cells must fill them.
TEST(Looks, ATallSymbolReachesFromTopToBottom) {
  for (const char* name : {"theme10058/symbol_1001", "theme10053/symbol_1001", "theme10004/symbol_12"})
    for (const int cells : {2, 3, 4}) {
      constexpr int kCell = 100, kMostEmpty = 20;
      const Bitmap picture = Draw(name, kCell, kCell * cells, 1);
      int empty = 0;
      for (int y = 0; y < picture.height; ++y) {
        const bool isEmpty =
            std::all_of(picture.Row(y), picture.Row(y) + kCell, [](Pixel pixel) { return pixel == 0; });
        empty = isEmpty ? empty + 1 : 0;
        EXPECT_LE(empty, kMostEmpty) << name << ' ' << cells << " cells, row " << y;
      }
    }
}

TEST(Looks, ABoardFitsWithAnyNumberOfColumnsAndRows) {
  for (const char* text : {"3x3", "5x3", "6x4", "14x6", "5x10", "3-4-5-4-3", "2-7"}) {
    const auto board = BoardShape::From(text);
    ASSERT_TRUE(board) << text;
    const Vec2 size = board->Size();
    EXPECT_LE(size.x + 2 * BoardShape::kRim, 720) << text;
    EXPECT_LE(BoardShape::kFoot + size.y, BoardShape::kRoomTop) << text;
    EXPECT_GE(board->Cell(), 48) << text;
  }
  for (const char* text : {"", "5", "5x", "x3", "5x3x3", "0x3", "free", "5x-3", "99x3"})
    EXPECT_FALSE(BoardShape::From(text)) << text;
}

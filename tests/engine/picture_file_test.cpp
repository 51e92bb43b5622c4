// Tests damaged and malicious pictures. A small file may need gigabytes of memory when it is unpacked.

#include <SDL_image.h>
#include <gtest/gtest.h>

#include "engine/draw/bitmap.h"
#include "engine/folders.h"

namespace {

int SaveJpeg(SDL_Surface* picture, const char* file) { return IMG_SaveJPG(picture, file, 50); }

TEST(Pictures, ThatWouldFillTheMemoryAreNotRead) {
  const std::string file = Folders::Data() + "/picture";
  for (const auto save : {IMG_SavePNG, SaveJpeg})
    for (const auto [width, height, isRead] : {std::tuple(40, 30, true), std::tuple(6000, 4000, false)}) {
      SDL_Surface* const picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
      ASSERT_EQ(save(picture, file.c_str()), 0) << SDL_GetError();
      SDL_FreeSurface(picture);
      const Bitmap read = ReadPicture(ReadFile(file).value());
      EXPECT_EQ(read.width, isRead ? width : 0);
      EXPECT_EQ(read.height, isRead ? height : 0);
    }
}

}  // namespace

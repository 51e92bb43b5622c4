#pragma once
// Draws the scene into a picture in memory. No window is needed.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/math.h"

class Picture {
 public:
  Picture(int width, int height);  // size in pixels, to which the scene is scaled
  ~Picture();

  std::vector<std::uint32_t> Shown() const;  // the pixels of the last drawing, row by row from the top, as 0xRRGGBB

  bool Draw();  // updates the picture; false: nothing has changed
  // draws the scene again, and writes it as PNG; if the file can't be written, logs this and returns false
  bool Save(const std::string& file);
  Color At(int x, int y);  // draws the scene again, and returns one pixel; 0,0 is the upper left corner

  struct Impl;

 private:
  friend class Window;
  std::unique_ptr<Impl> impl_;
};

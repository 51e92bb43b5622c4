#pragma once
// Draws the scene into a picture in memory. No window is needed.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/math.h"

class Picture {
 public:
  Picture(int width, int height);  // in pixels; the scene is scaled to it
  ~Picture();

  std::vector<std::uint32_t> Shown() const;  // the last drawing: rows from the top, 0xRRGGBB

  bool Draw();                         // updates the picture; false if nothing changed
  bool Save(const std::string& file);  // draws it again, as PNG. False, with a line in the log, if it can't be written
  Color At(int x, int y);              // draws it again; x and y are from the upper left corner

  struct Impl;

 private:
  friend class Window;
  std::unique_ptr<Impl> impl_;
};

#pragma once
// What is to be seen, as a picture in memory. It needs no window.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/math.h"

class Picture {
 public:
  Picture(int width, int height);  // in pixels; the scene is scaled to it
  ~Picture();

  std::vector<std::uint32_t> Shown() const;  // as last drawn: rows from above, 0xRRGGBB

  bool Draw();                         // brings it up to date; false when it already was
  bool Save(const std::string& file);  // drawn anew in full: PNG. False, with a log line, when it cannot be written
  Color At(int x, int y);              // likewise; from the upper left corner on

  struct Impl;

 private:
  friend class Window;
  std::unique_ptr<Impl> impl_;
};

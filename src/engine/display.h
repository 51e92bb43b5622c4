#pragma once
// The picture of the game: in a window, or in memory only. There is at most one.

#include <memory>
#include <string>

#include "engine/math.h"

struct DisplayOptions {
  bool window = false;
  int width = 720, height = 1560;  // of the device's screen, in pixels
  std::string title = "Game";
};

class Display {
 public:
  explicit Display(const DisplayOptions& options);
  ~Display();

  // Takes in what mouse, keyboard and window did. False once the player has closed the window.
  bool Pump();
  void Show();                         // draws the scene and puts it into the window
  bool Save(const std::string& file);  // PNG; false, with a log line, when it cannot be written
  Color PixelAt(Vec2 screen);          // of the picture as it would be now

  struct Impl;

 private:
  std::unique_ptr<Impl> impl_;
};

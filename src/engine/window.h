#pragma once
// The game's window. It feeds the input, and shows the scene in its own size.

#include <memory>
#include <string>

class Window {
 public:
  Window(const std::string& title, int width, int height);  // smaller where the desktop has less room
  ~Window();
  bool Pump();  // takes in what mouse, keyboard and desktop did; false once the player has closed it
  void Show();

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

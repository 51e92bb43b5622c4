#pragma once
// The game's window. It passes input to the game, and shows the scene at the window's size.

#include <memory>
#include <string>

class Window {
 public:
  // `icon`: the name of a picture. If the desktop is too small, the window gets smaller.
  Window(const std::string& title, const std::string& icon, int width, int height);
  ~Window();
  bool Pump();  // handles input and other events; false if the player has closed the window
  void Show();
  bool Minimised() const;
  bool Await();  // like Pump, but first waits for an event, up to half a second

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

// The clipboard. Without a window, it stays empty.
void CopyText(const std::string& text);
std::string CopiedText();

// Both functions also work before there is a window.
std::string FolderOfUser(const std::string& program);
void ShowMessage(const std::string& title, const std::string& text);

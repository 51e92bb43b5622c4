#pragma once
// The game's window. It feeds the input, and shows the scene in its own size.

#include <memory>
#include <string>

class Window {
 public:
  // `icon`: the name of a picture. It is smaller where the desktop has less room.
  Window(const std::string& title, const std::string& icon, int width, int height);
  ~Window();
  bool Pump();  // takes in what mouse, keyboard and desktop did; false once the player has closed it
  void Show();
  bool Minimised() const;
  bool Await();  // like Pump, but halts until the desktop has something to say, or for half a second

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

// What the player has copied, here or in another program. Nothing without a window.
void CopyText(const std::string& text);
std::string CopiedText();

// What the desktop has for programs, also before there is a window.
std::string FolderOfUser(const std::string& program);
void ShowMessage(const std::string& title, const std::string& text);

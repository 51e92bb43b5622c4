#pragma once
// Plays the game as a player would: looks at what is to be seen, and touches it. The drive commands and tests use it.
//
//   Driver game;
//   game.Tap("BtnBonus");
//   game.Until("UILobbyBonusReward");
//   EXPECT_EQ(game.Text("textNum"), "60,000");
//
// NAME is the name of an element, or "Screen/element" where several share it. Only what is active and to be seen
// counts; of several, the first that nothing covers. What cannot be done within the patience throws a DriveFailure.

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/node.h"
#include "engine/picture.h"

struct DriveFailure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Driver {
 public:
  static constexpr double kPatience = 30;  // game seconds
  virtual ~Driver() = default;

  void Wait(double seconds);  // game time
  void Until(std::string_view name, double seconds = kPatience);
  void Until(const std::function<bool()>& holds, double seconds = kPatience);
  void Gone(std::string_view name, double seconds = kPatience);

  void Tap(std::string_view name);                   // as soon as it can be pressed; scrolls there when a list hides it
  void Hold(std::string_view name, double seconds);  // a long press
  void TapAt(Vec2 screen);                           // whatever is there
  void DragAt(Vec2 screen, Vec2 by);
  void Drag(std::string_view name, Vec2 by);                  // by units of the interface; up is positive
  void Type(std::string_view name, const std::string& text);  // in place of what the field holds
  void PressKey(std::string_view key);                        // "escape", "enter" ...

  bool Sees(std::string_view name) const;
  Node& Find(std::string_view name) const;
  std::string Text(std::string_view name) const;              // of itself, or the first below it
  void Expect(std::string_view name, std::string_view text);  // now or soon
  std::string Tree(std::string_view name = {}) const;
  void Shot(const std::string& file);

  // One line of a drive file. What it prints goes to `print`. False: quit.
  bool Run(std::string_view line, const std::function<void(const std::string&)>& print);

 protected:
  virtual void Frame();       // one frame of the game
  virtual bool Over() const;  // the game has ended: nothing more will come

 private:
  Vec2 Reach(std::string_view name);  // where a finger can press it, as soon as it can
  std::unique_ptr<Picture> picture_;
};

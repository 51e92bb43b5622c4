#pragma once
// Plays the game like a player: it sees and touches only what a player can see and touch. Tests use it, and so do drive
// files: texts with one command per line, such as a press on a button.
//
//   Driver game;
//   game.Tap("BtnBonus");
//   game.Until("UILobbyBonusReward");
//   EXPECT_EQ(game.Text("textNum"), "60,000");
//
// `name` is the name of an element, or "Screen/element" if several elements have that name. Only active and visible
// elements are found; if there are several, uncovered ones are preferred. If something isn't possible within the time,
// the functions throw DriveFailure.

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
  static constexpr double kPatience = 30;  // seconds until a function gives up
  virtual ~Driver() = default;

  void Wait(double seconds);  // lets the game run for this number of seconds
  void Until(std::string_view name, double seconds = kPatience);
  void Until(const std::function<bool()>& holds, double seconds = kPatience);
  void Gone(std::string_view name, double seconds = kPatience);

  void Tap(std::string_view name);  // presses an element; waits until that is possible, and scrolls lists if needed
  void Hold(std::string_view name, double seconds);  // a long press
  void TapAt(Vec2 screen);                           // presses whatever is at that position
  void DragAt(Vec2 screen, Vec2 by);
  void Drag(std::string_view name, Vec2 by);  // `by`: distance in units of the interface; positive y: up
  void Type(std::string_view name, const std::string& text);  // replaces the field's text
  void PressKey(std::string_view key);                        // "escape", "enter" ...

  bool Sees(std::string_view name) const;
  Node& Find(std::string_view name) const;
  std::string Text(std::string_view name) const;              // the element's own text, or the first text below it
  void Expect(std::string_view name, std::string_view text);  // waits up to 5 seconds for that text
  std::string Tree(std::string_view name = {}) const;
  void Shot(const std::string& file);

  // Runs one command of a drive file, such as a press on a button. `print` gets the output. Returns false for the
  // command "quit".
  bool Run(std::string_view line, const std::function<void(const std::string&)>& print);

 protected:
  virtual void Frame();
  virtual bool Over() const;  // true if the game has ended

 private:
  Vec2 Reach(std::string_view name);  // waits until the element can be pressed, and returns the position to press
  std::unique_ptr<Picture> picture_;
};

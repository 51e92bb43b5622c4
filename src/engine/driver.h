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
#include <source_location>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/node.h"
#include "engine/picture.h"

// The line of a test that calls the driver.
using TestLine = std::source_location;

struct DriveFailure : std::runtime_error {
  explicit DriveFailure(const std::string& why) : runtime_error(why), reason(why) {}
  DriveFailure(const std::string& why, const TestLine& line);  // what() begins with the line
  const std::string reason;
};

// For helpers of tests. While it exists, failures name the line that has called the helper:
//
//   void OpenShop(TestLine line = TestLine::current()) {
//     const CalledFrom caller(line);
//     game.Tap("BtnShop");
//   }
class CalledFrom {
 public:
  explicit CalledFrom(const TestLine& line);
  ~CalledFrom();
  CalledFrom(const CalledFrom&) = delete;
  static std::string Test();  // the test's line that has called a helper, as "file:line"; empty if no helper runs
};

class Driver {
 public:
  static constexpr double kPatience = 30;  // seconds until a function gives up
  virtual ~Driver() = default;

  void Wait(double seconds);  // lets the game run for this number of seconds
  void Until(std::string_view name, double seconds = kPatience, TestLine line = TestLine::current());
  void Until(const std::function<bool()>& holds, double seconds = kPatience, TestLine line = TestLine::current());
  void Gone(std::string_view name, double seconds = kPatience, TestLine line = TestLine::current());

  // Presses an element. Waits until that is possible, and scrolls lists if needed.
  void Tap(std::string_view name, TestLine line = TestLine::current());
  void Hold(std::string_view name, double seconds, TestLine line = TestLine::current());  // a long press
  void TapAt(Vec2 screen);  // presses whatever is at that position
  void DragAt(Vec2 screen, Vec2 by);
  // `by`: distance in units of the interface; positive y: up
  void Drag(std::string_view name, Vec2 by, TestLine line = TestLine::current());
  // Replaces the field's text.
  void Type(std::string_view name, const std::string& text, TestLine line = TestLine::current());
  void PressKey(std::string_view key);  // "escape", "enter" ...

  bool Sees(std::string_view name) const;
  Node& Find(std::string_view name, TestLine line = TestLine::current()) const;
  // Returns the element's own text, or the first text below it.
  std::string Text(std::string_view name, TestLine line = TestLine::current()) const;
  // Waits up to 5 seconds for that text.
  void Expect(std::string_view name, std::string_view text, TestLine line = TestLine::current());
  std::string Tree(std::string_view name = {}, TestLine line = TestLine::current()) const;
  void Shot(const std::string& file);

  // Runs one command of a drive file, such as a press on a button. `print` gets the output. Returns false for the
  // command "quit".
  bool Run(std::string_view line, const std::function<void(const std::string&)>& print);

 protected:
  virtual void Frame();
  virtual bool Over() const;  // true if the game has ended

 private:
  // Waits until the element can be pressed, and returns the position to press.
  Vec2 Reach(std::string_view name, const TestLine& line);
  // Waits until `holds` returns true. Returns false if that takes too long.
  bool WaitFor(const std::function<bool()>& holds, double seconds);
  std::unique_ptr<Picture> picture_;
};

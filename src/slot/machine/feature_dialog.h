#pragma once
// Dialogs of a feature: its start, more spins, and its win. All use one class, UIFeatureDialog, and differ in their
// layout files. A layout file that begins with `{"part": "feature", "machine": "theme10058"` gets the usual dialog in
// the machine's colours.
//
//   co_await ShowDialog({.panel = "UIFreeDialog_10058", .kind = FeatureDialog::Start, .spins = 8});

#include <functional>
#include <optional>
#include <string>

#include "engine/task.h"
#include "framework/ui_level.h"

class Node;

// An effect that covers the screen while the machine changes to another board. A node "Wave" in it crosses the screen.
struct Transition {
  std::string effect;
  std::optional<std::string> sound = {};  // none: the common sound; empty: silent
  float coverTime = 1.5F, exitTime = 1;   // seconds until the machine goes on, and then until the screen is free
  float heard = 0;                        // seconds from the start of the transition until its sound begins
  std::function<void(Node& curtain)> fill = {};
  UILevel level = UILevel::PopUI;
};
// plays only the transition, without a dialog before it; ends when the screen is covered
Task<> Cover(Transition transition);

struct FeatureDialog {
  std::string panel;
  enum Kind { Start = 1, More, Collect } kind = Start;
  std::string game, picture;  // name and picture of the feature, for a layout that several features use
  int look = 0;          // the "IntState" that starts the layout's opening animation; 0: the value of `kind`, 1 to 3
  int spins = 0;         // number of free spins that were won; 0: the layout's text says what was won
  bool isSuper = false;  // true: the text says SUPER FREE GAMES
  // The dialog Collect counts up this win. Its caption says whether this is the whole turn's win.
  std::int64_t win = 0;
  std::string buttonSound;  // the button's sound; empty: the machine's usual one
  bool hasButton = true;
  std::optional<float> inputDelay;               // replaces the machine's DialogPace::inputDelay
  float autoCloseDelay = 0;                      // seconds until it closes by itself; 0: only after a press
  std::optional<float> exitTime, continueDelay;  // replace the machine's DialogPace::exitTime and continueDelay
  // runs after the press, before the dialog closes, for example until the server has paid
  std::function<Task<>()> pays;
  std::optional<Transition> boardTransition;
  std::function<void(Node& dialog)> fill;  // writes texts that only this machine has
};
// Shows a dialog, and ends when it has closed. With `boardTransition`, ends when the transition covers the screen, so
// that the machine can change its board.
Task<> ShowDialog(FeatureDialog dialog);
Task<> AfterTransition();  // waits until the transition has gone
bool IsScreenFree();

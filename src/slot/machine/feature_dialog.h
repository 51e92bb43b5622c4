#pragma once
// Dialogs of a feature: its start, more spins, and its win. Each dialog has its own layout file.
//
//   co_await ShowDialog({.panel = "UIFreeDialog_10058", .kind = FeatureDialog::Start, .spins = 8});

#include <functional>
#include <optional>
#include <string>

#include "engine/task.h"
#include "framework/ui_level.h"

class Node;

// An effect that covers the screen while the machine changes to another board.
struct Transition {
  std::string effect;
  std::optional<std::string> sound = {};  // none: the common sound; empty: silent
  float coverTime = 1.5F, exitTime = 1;   // seconds until the screen is covered, and then until it is free
  float heard = 0;                        // seconds until the sound begins
  std::function<void(Node& curtain)> fill = {};
  UILevel level = UILevel::EffectUIUp;  // in front of whatever opens while the screen is covered
};
// Plays a transition, and ends when the screen is covered. It stays covered while the server pays a feature.
Task<> Cover(Transition transition);

struct FeatureDialog {
  std::string panel;
  enum Kind { Start = 1, More, Collect } kind = Start;
  std::string game, picture;  // name and picture of the feature
  int look = 0;               // number of the opening animation; 0: the number of `kind`
  int spins = 0;              // number of free spins that were won; 0: not shown
  bool isSuper = false;       // true: the text says SUPER FREE GAMES
  // The amount that the dialog Collect counts up.
  std::int64_t win = 0;
  std::string buttonSound;  // the button's sound; empty: the machine's usual one
  bool hasButton = true;
  std::optional<float> inputDelay;               // replaces the machine's DialogPace::inputDelay
  float autoCloseDelay = 0;                      // seconds until the dialog closes by itself; 0: never
  std::optional<float> exitTime, continueDelay;  // replace the machine's DialogPace::exitTime and continueDelay
  // Runs after the press on the button. The dialog stays open until this task has ended.
  std::function<Task<>()> pays;
  std::optional<Transition> boardTransition;
  std::function<void(Node& dialog)> fill;  // writes texts that only this machine has
};
// Shows a dialog until it has closed, or until `boardTransition` covers the screen.
Task<> ShowDialog(FeatureDialog dialog);
Task<> AfterTransition();  // waits until the transition has gone
void EndTransition();      // lets a transition that has covered the screen fade out at once
bool IsScreenFree();

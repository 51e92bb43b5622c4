#pragma once
// The dialogs around a feature: it begins, it brings more spins, it was worth so much. One class, a layout for each
// look: `{"part": "feature", "machine": "theme10058"}` draws one in the machine's colours.
//
//   co_await ShowDialog({.panel = "UIFreeDialog_10058", .kind = FeatureDialog::Start, .spins = 8});

#include <functional>
#include <optional>
#include <string>

#include "engine/task.h"
#include "framework/ui_level.h"

class Node;

// Covers the screen while the machine sets its next board up. A node "Wave" in it crosses the screen.
struct Transition {
  std::string effect;
  std::optional<std::string> sound = {};  // none: the house's; an empty one is silent
  float covers = 1.5F, leaves = 1;        // seconds until the machine goes on, and from there until the screen is free
  float heard = 0;                        // until its sound begins
  std::function<void(Node& curtain)> fill = {};
  UILevel level = UILevel::PopUI;
};
Task<> Cover(Transition transition);  // without a dialog before it; ends when the machine goes on

struct FeatureDialog {
  std::string panel;
  enum Kind { Start = 1, More, Collect } kind = Start;
  std::string game, picture;  // of a layout that serves several: its name, and the sprite
  int look = 0;               // and the "IntState" that shows it; none: the kind's
  int spins = 0;              // none: the layout says what was won
  bool isSuper = false;       // SUPER FREE GAMES
  std::int64_t win = 0;       // counted up by Collect, which says whether that is the whole turn's
  std::string press;          // the button's sound; none: the house's
  bool hasButton = true;
  std::optional<float> deaf;            // in place of what the machine says of such dialogs: see DialogPace
  float passes = 0;                     // it leaves by itself after so many seconds; 0: once he has pressed
  std::optional<float> leaves, goesOn;  // as `deaf`
  std::function<Task<>()> pays;         // after his press, before it leaves: the server does
  std::optional<Transition> behind;
  std::function<void(Node& dialog)> fill;  // writes what only this machine tells
};
Task<> ShowDialog(FeatureDialog dialog);  // ends when the machine goes on, behind the transition if there is one
Task<> ScreenIsFree();                    // the transition has gone
bool IsScreenFree();

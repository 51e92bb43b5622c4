#pragma once
// The widgets that the gallery shows. To add one, write a function for it in a file of this folder, declare the
// function here, and add a row to the table in exhibits.cpp.

#include <span>
#include <string_view>

class Node;

struct Exhibit {
  std::string_view name;  // name of the widget, and of its button in the list
  // Shows the widget on `stage`, an empty area of 700 x 1300 units in the middle of the screen.
  void (*show)(Node& stage);
};
std::span<const Exhibit> Exhibits();

void ShowToasts(Node& stage);
void ShowTips(Node& stage);
void ShowTimers(Node& stage);
void ShowButtons(Node& stage);
void ShowFlights(Node& stage);
void ShowTexts(Node& stage);
void ShowCollecting(Node& stage);
void ShowAwards(Node& stage);
void ShowWheel(Node& stage);
void ShowBubble(Node& stage);
void ShowStrips(Node& stage);
void ShowOutlines(Node& stage);
void ShowLists(Node& stage);
void ShowPages(Node& stage);
void ShowSnapping(Node& stage);
void ShowRules(Node& stage);
void ShowMoving(Node& stage);
void ShowWins(Node& stage);
void ShowIdlePanels(Node& stage);
void ShowThunderPanels(Node& stage);

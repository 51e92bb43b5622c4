#pragma once
// The widgets that the gallery shows. To add one, write its function in a file of this folder, declare it here, and add
// its row in exhibits.cpp.

#include <span>
#include <string_view>

class Node;

struct Exhibit {
  std::string_view name;  // also the name of its button in the list
  // `stage`: an empty area of 700 x 1300, centred. Panels that it opens are closed after it.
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

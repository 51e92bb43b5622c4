#pragma once
// Closed tiles, each with something under it. What comes up three times is won; two alike glow already. The server has
// settled in which order things come up, whatever the player taps.

#include "engine/element.h"
#include "slot/machine/kept_place.h"

class ThreeAlike : public AbstractMonoController {
 public:
  std::function<void(Node& tile, int kind)> show;             // draws it on an open tile
  std::function<Task<>(int kind)> onOpened;                   // what it does at once, after the player has tapped it
  std::function<void(const std::vector<int>& kinds)> onSeen;  // all that have come up so far
  std::string tapSound;
  int needed = 3;
  int wild = -1;            // this kind counts for all others
  std::vector<int> others;  // under the tiles that stay closed, in any order: shown at the end

  // Until the last one is open. `taps` keeps which tiles they were: whoever comes back finds these open.
  Task<> Play(std::vector<int> kinds, KeptPlace<std::vector<int>>& taps);

 private:
  std::vector<Ref<Button>> tiles_;  // "Tile0" and so on, as many as the screen has

  void Close();
  void Open(int tile, int kind);
  void ShowOthers(const std::vector<int>& taps);
  void Mark(const std::vector<int>& taps, const std::vector<int>& kinds, bool isOver);
};

// Three lamps for each of four jackpots: the layout's part "match_marks".
class MatchMarks : public AbstractMonoController {
 public:
  void Show(const std::vector<int>& tiers, int wild = -1);  // from 0 on
  void Hide() { node->SetActive(false); }

 private:
  static constexpr int kTiers = 4, kEach = 3;
  Elements<Node> marks{*this, "Mark{}", kTiers* kEach};
};

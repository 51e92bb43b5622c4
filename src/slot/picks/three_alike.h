#pragma once
// Closed tiles, each with something under it. What comes up three times is won; two alike glow already. The server has
// settled in which order things come up, whatever the player taps.

#include "engine/element.h"
#include "slot/machine/kept_place.h"

class ThreeAlike : public AbstractMonoController {
 public:
  std::function<void(Node& tile, int kind)> show;  // draws it on an open tile
  std::function<Task<>(int kind)> onOpened;        // what it does at once, after the player has tapped it
  std::string tapSound;
  int needed = 3;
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

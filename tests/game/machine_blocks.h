#pragma once
// Checks the building blocks that machines share, such as locks, pots and dialogs.

#include <map>
#include <string>
#include <vector>

#include "engine/node.h"

class MachineBlocks {
 public:
  // `ending`: how the names of the machine's panels end, such as "_10099".
  explicit MachineBlocks(std::string ending) : ending_(std::move(ending)) {}
  void Look();                       // call it in each frame of a turn
  static std::string WrongAtRest();  // what the screen shows wrongly between two turns, or ""

  // Saves which features are unlocked at the current bet. After a change of the bet, WrongInTips checks what the tips
  // say about newly locked or unlocked ones.
  class Open {
   public:
    Open();
    std::string WrongInTips() const;  // the first wrong tip about what the new bet locks or unlocks

   private:
    std::vector<bool> jackpots_, others_;
  };

 private:
  void WatchPanels();
  void WatchChest();

  const std::string ending_;
  int frames_ = 0;
  std::map<const Node*, int> panels_;  // number of frames for which each panel has been open
  double lookedAt_ = 0;
  bool isChestOpen_ = false;
  std::string inLastChest_;
};

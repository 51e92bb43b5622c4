#pragma once
// What the blocks that machines are built from say, whichever machine uses them: what a bet locks looks locked, a pot's
// lamps are those that the server has told of, and a feature's dialogs are heard.

#include <map>
#include <string>
#include <vector>

#include "engine/node.h"

class MachineBlocks {
 public:
  explicit MachineBlocks(std::string ending) : ending_(std::move(ending)) {}  // of its panels' names
  void Look();                                                                // in each frame of a turn
  static std::string WrongAtRest();  // the first thing that isn't as it should be between two turns

  // What the bet opens, to be compared with what another one does.
  class Open {
   public:
    Open();
    std::string WrongInTips() const;  // which say what has opened or closed since

   private:
    std::vector<bool> jackpots_, others_;
  };

 private:
  void WatchPanels();
  void WatchChest();

  const std::string ending_;
  int frames_ = 0;
  std::map<const Node*, int> panels_;  // frames since each has come
  double lookedAt_ = 0;
  bool isChestOpen_ = false;
  std::string inLastChest_;
};

#pragma once
// What holds in every turn at every machine, as long as the gateway doesn't lie.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/node.h"

class SlotGame;

class TurnRules {
 public:
  void Watch();  // in each frame

 private:
  void WatchStake(bool asks);
  void WatchReels(const SlotGame& board);
  void WatchWin(bool asks);
  void WatchSpinsLeft(bool asks);
  void WatchFreeSpins();
  void WatchLeftOvers(const SlotGame& board);

  bool wasAsking_ = false, turned_ = false;
  std::vector<int> reels_;  // what each of them does
  Ref<Node> bar_;           // at the bottom of the machine
  std::int64_t coins_ = 0;  // before the spin
  std::string stake_;       // as the bar has said it; none for a spin that is free
  std::string shown_;       // as it said it a frame before: he may have pressed two buttons at once
  std::string won_;         // as it says it now
  int wonStands_ = 0, frames_ = 0;
  int rests_ = 0;  // frames, since the reels have stopped
  struct Usual {
    Ref<Node> board;  // another one may have its place in memory later
    std::string parts;
  };
  std::map<const Node*, Usual> usual_;  // what lies on a board between two turns
};

#pragma once
// Checks that run in each turn at each machine, unless the gateway sends wrong messages on purpose.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/node.h"

class SlotGame;

class TurnChecks {
 public:
  void Watch();  // called in each frame

 private:
  void WatchStake(bool asks);
  void WatchReels(const SlotGame& board);
  void WatchWin(bool asks);
  void WatchSpinsLeft(bool asks);
  void WatchFreeSpins();
  void WatchLeftOvers(const SlotGame& board);

  bool wasAsking_ = false, turned_ = false;
  std::vector<int> reels_;  // the status of each reel
  Ref<Node> bar_;           // the machine's bottom bar
  std::int64_t coins_ = 0;  // the balance before the spin
  std::string stake_;       // the bet in the bar before the spin; "": a free spin
  std::string shown_;       // the bet in the bar in the frame before, because a test may press two buttons at once
  std::string won_;         // the win in the bar
  int wonStands_ = 0, frames_ = 0;
  int rests_ = 0;  // number of frames since the reels stopped
  struct Usual {
    Ref<Node> board;  // null once the board is deleted: another board may get its address
    std::string parts;
  };
  std::map<const Node*, Usual> usual_;  // names of the visible elements on each board between two turns
};

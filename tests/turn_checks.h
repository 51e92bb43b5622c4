#pragma once
// Checks that run in every turn, at every machine. They are off in tests in which the gateway sends wrong messages on
// purpose.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/node.h"

class SlotGame;

class TurnChecks {
 public:
  void Watch();  // to be called in each frame

 private:
  void WatchStake(bool asks);
  void HearStakes();
  void WatchReels(const SlotGame& board);
  void WatchWin(bool asks);
  void WatchSpinsLeft(bool asks);
  void WatchFreeSpins();
  void WatchLeftOvers(const SlotGame& board);

  bool wasAsking_ = false, turned_ = false;
  std::vector<int> reels_;  // status of each reel in the last frame
  Ref<Node> bar_;           // the machine's bottom bar
  std::int64_t paid_ = 0;   // what the gateway has taken for the spin; 0: nothing yet
  std::string stake_;       // the bet in the bottom bar before the spin; empty for a free spin
  // The bet that the bottom bar showed in the previous frame. A spin may still cost this bet if the bet has just
  // changed.
  std::string shown_;
  std::string won_;  // the win in the bottom bar
  int wonStands_ = 0, frames_ = 0;
  int rests_ = 0;  // number of frames since the reels stopped
  struct Usual {
    Ref<Node> board;  // null once the board is deleted: a new board may get the same address, and so the same key
    std::string parts;
  };
  std::map<const Node*, Usual> usual_;  // names of the elements that are visible on each board between turns
};

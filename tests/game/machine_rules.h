#pragma once
// What the sounds, the bars and the places of a table say, whatever machine is played.

#include <map>
#include <string>
#include <vector>

#include "slot/board/slot_game.h"

bool IsWithoutSound();  // of all free games only those of 10065 are

class MachineRules {
 public:
  void Watch();                      // in each frame of a turn
  static std::string WrongAtRest();  // the first thing that isn't as it should be between two turns

 private:
  void WatchLines();
  void WatchFreeSpins();
  void WatchDialogs();
  void WatchTiles();
  void WatchPlacesLeft();

  std::vector<int> reels_;             // what each of them does
  std::vector<Ref<SlotGame>> boards_;  // that he has played on
  bool isTurning_ = false, isFree_ = false, isAccompanied_ = false;
  int tells_ = 0;  // frames, since a dialog tells of a feature
  struct FreeSpin {
    std::string number;  // "2 / 8"
    int left = -1;
  } freeSpin_;  // the last one
  struct Tiles {
    std::string place;
    int open = 0, closed = 0, pale = 0;
    bool isMatch = false, showsAll = false;
  };
  std::map<const Component*, Tiles> tiles_;  // that he chooses from
  struct Places {
    int left = -1;
    double since = 0;                // the game's time
    float number = 0, smallest = 0;  // how far what is left has grown
    float high = 0;                  // the window that shows them
    std::string badge;
    bool hasGreeted = false;
  } places_;
  int frames_ = 0;
};

#pragma once
// Checks sounds, bars, dialogs and other parts that all machines have.

#include <map>
#include <string>
#include <vector>

#include "slot/board/slot_game.h"

bool IsWithoutSound();  // true in the free games of machine 10065, the only ones without sound

class MachineRules {
 public:
  void Watch();                      // call it in each frame of a turn
  static std::string WrongAtRest();  // returns the first mistake on the screen between two turns, or ""

 private:
  void WatchLines();
  void WatchFreeSpins();
  void WatchDialogs();
  void WatchTiles();
  void WatchPlacesLeft();

  std::vector<int> reels_;             // the status of each reel
  std::vector<Ref<SlotGame>> boards_;  // boards that the player has played on
  bool isTurning_ = false, isFree_ = false, isAccompanied_ = false;
  int tells_ = 0;  // number of frames for which a dialog about a feature or a jackpot has been open
  struct FreeSpin {
    std::string number;  // text of the bar's counter, such as "2 / 8"
    int left = -1;
  } freeSpin_;  // the previous free spin
  struct Tiles {
    std::string place;
    int open = 0, closed = 0, pale = 0;
    bool isMatch = false, showsAll = false;
  };
  std::map<const Component*, Tiles> tiles_;  // the small games in which the player opens tiles
  struct Places {
    int left = -1;
    double since = 0;  // when `left`, the number of free seats in the next table-wide game, has changed
    // How far the pulse has enlarged these parts (1: not at all):
    //   - `number`: the text with the number of free seats
    //   - `smallest`: the free seat that has grown least
    float number = 0, smallest = 0;
    float high = 0;  // height of the area in which the seats are visible; it changes while the list of seats folds
    std::string badge;
    bool hasGreeted = false;
  } places_;
  int frames_ = 0;
};

#pragma once
// What the sounds, the bars and the places of a table say, whatever machine is played.

#include <string>
#include <vector>

class MachineRules {
 public:
  void Watch();                      // in each frame of a turn
  static std::string WrongAtRest();  // the first thing that isn't as it should be between two turns

 private:
  std::vector<int> reels_;  // what each of them does
};

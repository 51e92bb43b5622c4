#pragma once
// The numbers on panels agree with each other, and with what the player gets and pays.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class ToldNumbers {
 public:
  void Follow();             // each frame
  void Look();               // twice a second
  bool isTold = true;        // all at once, and no answer gets lost
  bool countsCoins = false;  // also those that reach his balance are told on a screen

 private:
  bool WasSaid(double number) const;
  bool WasWritten(double coins) const;

  struct Change {
    std::string what;
    double number, since;
  };
  std::map<double, double> said_;     // each number, and when it was last seen
  std::map<int, std::int64_t> has_;   // of each of his goods
  std::int64_t shown_ = 0;            // of his coins
  std::vector<Change> changes_;       // that nobody has told yet
  std::map<std::string, int> wrong_;  // and for how many looks
};

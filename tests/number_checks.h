#pragma once
// Checks that the numbers on panels agree with each other, and with what the player gets and pays.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class NumberChecks {
 public:
  void Follow();             // each frame
  void Look();               // twice a second
  bool isTold = true;        // false: gains may be shown late, or their replies get lost
  bool countsCoins = false;  // true: also check that a screen shows each gain of coins

 private:
  bool WasSaid(double number) const;
  bool WasWritten(double coins) const;

  struct Change {
    std::string what;
    double number, since;
  };
  std::map<double, double> said_;     // each number, and when it was last seen
  std::map<int, std::int64_t> has_;   // how much the player has of each of the goods
  std::int64_t shown_ = 0;            // the balance that was last shown
  std::vector<Change> changes_;       // gains that no screen has shown yet
  std::map<std::string, int> wrong_;  // each mistake, and for how many looks it has lasted
};

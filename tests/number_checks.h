#pragma once
// Checks that the numbers on panels agree with each other, and with the player's gains and payments.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class NumberChecks {
 public:
  void Follow();             // called in each frame
  void Look();               // called twice a second
  bool isTold = true;        // false: doesn't check gains, because a test delays or drops replies
  bool countsCoins = false;  // true: also checks that a screen shows each gain of coins

 private:
  bool WasSaid(double number) const;
  bool WasWritten(double coins) const;

  struct Change {
    std::string what;
    double number, since;
  };
  std::map<double, double> said_;     // each number on the screen, and when it was last seen
  std::map<int, std::int64_t> has_;   // number of the player's goods, by ID
  std::int64_t shown_ = 0;            // the balance that was last shown
  std::vector<Change> changes_;       // gains that no screen has shown yet
  std::map<std::string, int> wrong_;  // for how many calls of Look each mistake has lasted
};

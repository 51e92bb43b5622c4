#pragma once
// Checks the numbers on panels. They must fit together, and each gain and payment of the player must be shown.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class NumberChecks {
 public:
  void Follow();             // to be called in each frame
  void Look();               // to be called twice a second
  bool isTold = true;        // false in tests that delay or drop replies: gains needn't be shown then
  bool countsCoins = false;  // true if each gain of coins has to be shown, too

 private:
  bool WasSaid(double number) const;
  bool WasWritten(double coins) const;

  struct Change {
    std::string what;
    double number, since;
  };
  std::map<double, double> said_;     // for each number that was on the screen: when it was last there
  std::map<int, std::int64_t> has_;   // how many of each kind of goods the player has, by the goods' ID
  std::int64_t shown_ = 0;            // balance on the screen in the last frame
  std::vector<Change> changes_;       // gains and payments that no screen has shown yet
  std::map<std::string, int> wrong_;  // for each mistake: how many calls of Look have found it
};

#pragma once
// Records the total win in the bottom bar. During a turn, one win after the other is added to it:
//
//   TotalSteps total;
//   game.Tap("ButtonSpin");
//   FinishTurn();
//   game.Wait(1);  // until the last win is added
//   Sums told;
//   told.Join(game->baseWin), told.Join(bonus->bonusWin);
//   EXPECT_EQ(total.ReadNew(), told.CoinsOnScreen());

#include <cstdint>
#include <sstream>
#include <string>

#include "screen_log.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

class Sums {
 public:
  void Join(std::int64_t coins) {
    constexpr int kDigits = 12;
    if (coins > 0) all_.push_back(Coins::TransGoldValue(sum_ += coins, kDigits));
  }
  const TextSteps& CoinsOnScreen() const { return all_; }

 private:
  std::int64_t sum_ = 0;
  TextSteps all_;
};

class TotalSteps {
 public:
  TextSteps ReadNew() {  // returns the totals that were shown since the turn began
    TextSteps all;
    std::istringstream lines(story_.ReadNew());
    for (std::string line; std::getline(lines, line);)
      if (line.empty())
        all.clear();
      else
        all.push_back(line);
    return all;
  }

 private:
  ScreenLog story_{"TextTotalWin"};
};

#pragma once
// All that changes on a page with a step, so that nothing else may:
//
//   Changes all(game, "UIClubPassLevel");
//   game.Tap("BtnCollect");
//   game.Wait(1);
//   EXPECT_EQ(all.Told(), "lSelfPro: 450/600 -> 500/600\n"
//                         "spSelfPro: 75% -> 83%\n"
//                         "spPassIcon: chest_3 -> chest_4\n"
//                         "Step3/BtnCollect: gone\n"
//                         "Step3/Tick: there\n"
//                         "Step4: there, 600 1B\n");
//
// A place is named as briefly as it can be told from the others. Clocks don't count, nor jackpots that climb, nor what
// others do in a ranking or beside the reels, nor rows that aren't in view.

#include <string>
#include <vector>

#include "engine/driver.h"

class Changes {
 public:
  Changes(const Driver& game, const std::string& page);  // or a part of one
  std::string Told();  // since then, or since it was last told; in the order of the page

 private:
  struct Part {
    std::string place, shows;
    int depth = 0;
  };
  using Parts = std::vector<Part>;
  Parts Read() const;
  static void Read(const Node& page, const Node& node, int depth, Parts& parts);

  const Driver& game_;
  const std::string page_;
  Parts before_;
};

#pragma once
// Records everything that changes on a page during a step of a test. So the test also fails after changes that nobody
// expected:
//
//   Changes all(game, "UIClubPassLevel");
//   game.Tap("BtnCollect");
//   game.Wait(1);
//   EXPECT_EQ(all.ReadNew(), "lSelfPro: 450/600 -> 500/600\n"
//                         "spSelfPro: 75% -> 83%\n"
//                         "spPassIcon: chest_3 -> chest_4\n"
//                         "Step3/BtnCollect: gone\n"
//                         "Step3/Tick: there\n"
//                         "Step4: there, 600 1B\n");
//
// An element's name is the shortest ending of its path that no other element on the page has. These changes aren't
// recorded: clocks, growing jackpots, what other players do in rankings or beside the reels, and rows that are scrolled
// out of view.

#include <string>
#include <vector>

#include "engine/driver.h"

class Changes {
 public:
  Changes(const Driver& game, const std::string& page);  // `page` is the name of a page, or of an element on it
  // Returns the changes since the constructor or the last call, in the order of the elements on the page.
  std::string ReadNew();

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

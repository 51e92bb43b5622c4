#pragma once
// Records texts and pictures of some elements while a machine plays, step by step:
//
//   ScreenLog story{"TextPicks", "TextDiamondsTimes", "Lamp{}"};
//   FinishTurn();
//   EXPECT_EQ(story.ReadNew(), "3 | X1 | ...\n"
//                           "2 | X1 | x..\n"
//                           "2 | X2 | x..\n");
//
// The first line is what the elements show at the beginning. A further line is added when elements have changed and no
// longer move. It has the text of each element, or its picture if it has no text; "-" if it is hidden. "Lamp{}" stands
// for several nodes with numbers; each visible one is an "x", and each hidden one a ".". The last step may be missing
// if it comes directly before the end of the turn. If it doesn't matter, use testing::StartsWith.

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/node.h"

class ScreenLog {
 public:
  ScreenLog(std::initializer_list<std::string> places);
  ~ScreenLog();
  ScreenLog(const ScreenLog&) = delete;
  ScreenLog& operator=(const ScreenLog&) = delete;
  std::string ReadNew();  // returns the steps since the constructor or the last call

 private:
  class Eyes;
  Ref<Eyes> eyes_;
};

#pragma once
// Records texts and pictures of some elements while a machine plays, step by step:
//
//   ScreenLog story{"TextPicks", "TextDiamondsTimes", "Lamp{}"};
//   FinishTurn();
//   EXPECT_EQ(story.ReadNew(), "3 | X1 | ...\n"
//                           "2 | X1 | x..\n"
//                           "2 | X2 | x..\n");
//
// Each line is a step, with the text or the picture of each element; "-": the element is hidden.
// "Lamp{}" stands for several nodes with numbers: "x" is a visible one, and "." a hidden one.
// The last step may be missing if it comes directly before the end of the turn.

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

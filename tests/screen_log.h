#pragma once
// Records the texts and pictures of some elements while a machine plays, step by step:
//
//   ScreenLog story{"TextPicks", "TextDiamondsTimes", "Lamp{}"};
//   FinishTurn();
//   EXPECT_EQ(story.ReadNew(), "3 | X1 | ...\n"
//                           "2 | X1 | x..\n"
//                           "2 | X2 | x..\n");
//
// The first line is the state at the beginning. A step is recorded once no element changes any more. It has each
// element's text, else its picture; "-": the element is hidden. "Lamp{}" stands for a row of numbered nodes: "x" for a
// visible one, "." for a hidden one. The last step before the turn's end may be missing: use testing::StartsWith if it
// doesn't matter.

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
  std::string ReadNew();  // steps since the constructor or the last call

 private:
  class Eyes;
  Ref<Eyes> eyes_;
};

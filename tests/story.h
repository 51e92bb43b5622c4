#pragma once
// What some places say while a machine plays, step by step:
//
//   Story story{"TextPicks", "TextDiamondsTimes", "Lamp{}"};
//   FinishTurn();
//   EXPECT_EQ(story.Told(), "3 | X1 | ...\n"
//                           "2 | X1 | x..\n"
//                           "2 | X2 | x..\n");
//
// The first line is how it begins. A step is told once all of them stand still. A place shows its words, or else its
// picture; "-" while it isn't to be seen. "Lamp{}" stands for a row of them, and says which are there. What comes just
// before the turn ends may be missing: testing::StartsWith leaves it out.

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/node.h"

class Story {
 public:
  Story(std::initializer_list<std::string> places);
  ~Story();
  Story(const Story&) = delete;
  Story& operator=(const Story&) = delete;
  std::string Told();  // since the beginning, or since it was last told

 private:
  class Eyes;
  Ref<Eyes> eyes_;
};

#pragma once
// Each kind of picture and text on a machine's main screen comes before the player's eyes in one of its turns.

#include <set>
#include <string>

class Node;

class WholeSight {
 public:
  explicit WholeSight(std::string ending) : ending_(std::move(ending)) {}  // of its panels' names
  void Look();                                                             // in each frame
  std::string Unseen() const;                                              // once all has been played

 private:
  enum class Where { MainScreen, Reels, Elsewhere };
  void Read(const Node& node, Where where, bool isSeen);

  const std::string ending_;
  int frames_ = 0;
  std::set<std::string> all_, seen_;  // "Row{}"
};

#pragma once
// Checks that each kind of picture and text on a machine's main screen becomes visible at some time.

#include <set>
#include <string>

class Node;

class PartCoverage {
 public:
  explicit PartCoverage(std::string ending)
      : ending_(std::move(ending)) {}  // how the names of the machine's panels end: "_10099"
  void Look();                         // call it in each frame
  // Returns the kinds of parts that were never visible, such as "Row{}". Call it after all turns.
  std::string Unseen() const;

 private:
  enum class Where { MainScreen, Reels, Elsewhere };
  void Read(const Node& node, Where where, bool isSeen);

  const std::string ending_;
  int frames_ = 0;
  std::set<std::string> all_, seen_;  // kinds of parts, such as "Row{}" for "Row3"
};

#pragma once
// Checks of a machine's screen for which the server's messages aren't needed. For example, no part may be twice in the
// same place.

#include <map>
#include <string>

class Node;
class Text;

class ScreenChecks {
 public:
  explicit ScreenChecks(std::string ending)
      : ending_(std::move(ending)) {}  // how the names of the machine's panels end: "_10099"
  void Look();                         // call it in each frame

 private:
  void Read(const Text& text);
  void FindTwins(const Node& panel);
  void FindStunted(const Node& panel);

  const std::string ending_;
  int frames_ = 0;
  // Each text that shows a sum of coins, with this sum: at the last check, and in the current one.
  std::map<const Text*, std::int64_t> sums_, sumsNow_;
  // how many successive checks have found each pair of parts in the same place
  std::map<std::string, int> twins_, twinsNow_;
  struct Size {
    float scale = 0;
    int looks = 0;  // number of successive checks that have found the part at this scale
  };
  std::map<const Node*, Size> small_, smallNow_;
};

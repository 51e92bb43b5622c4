#pragma once
// What holds for all that a machine shows, whatever the server has said: nothing lies twice in one place, what comes in
// small grows, no sum of coins falls, and of a number of things no more are done than there are.

#include <map>
#include <string>

class Node;
class Text;

class PlainSight {
 public:
  explicit PlainSight(std::string ending) : ending_(std::move(ending)) {}  // of its panels' names
  void Look();                                                             // in each frame

 private:
  void Read(const Text& text);
  void FindTwins(const Node& panel);
  void FindStunted(const Node& panel);

  const std::string ending_;
  int frames_ = 0;
  std::map<const Text*, std::int64_t> sums_, sumsNow_;  // as he has read them before
  std::map<std::string, int> twins_, twinsNow_;         // looks since they lie there
  struct Size {
    float scale = 0;
    int looks = 0;  // since it has had it
  };
  std::map<const Node*, Size> small_, smallNow_;
};

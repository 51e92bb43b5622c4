#pragma once
// Finds elements of a page that somebody forgot to fill in: a text without words, an image without a picture, a button
// that does nothing, a clock that has stopped.

#include <map>
#include <string>

class Node;
class Text;

class EmptyElementChecks {
 public:
  void Look();  // called twice a second

 private:
  bool StandsStill(const Text& text);
  struct Clock {
    std::string words;
    double since = 0;
  };
  std::map<const Text*, Clock> clocks_;
  std::map<std::string, int> looks_;  // for how many calls of Look each element has been empty
};

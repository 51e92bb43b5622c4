#pragma once
// Finds parts of a page that somebody forgot to fill in: a text without words, a picture without its image, a button
// that does nothing, a clock that stands still.

#include <map>
#include <string>

class Node;
class Text;

class EmptyElementChecks {
 public:
  void Look();  // twice a second

 private:
  bool StandsStill(const Text& text);
  struct Clock {
    std::string words;
    double since = 0;
  };
  std::map<const Text*, Clock> clocks_;
  std::map<std::string, int> looks_;  // for how many looks each part has been bare
};

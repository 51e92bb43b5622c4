#pragma once
// Finds empty or dead elements: texts without words, images without a picture, buttons that do nothing, and stopped
// clocks.

#include <map>
#include <string>

class Node;
class Text;

class EmptyElementChecks {
 public:
  void Look();  // to be called twice a second

 private:
  bool StandsStill(const Text& text);
  struct Clock {
    std::string words;
    double since = 0;
  };
  std::map<const Text*, Clock> clocks_;
  std::map<std::string, int> looks_;  // for each empty element: how many calls of Look have found it
};

#pragma once

#include "api/bases.h"

// Diamonds that a page is to bring. The server has told of them already: until they fly, or the page goes, all counters
// say what he had before.
class ComingDiamonds : public AbstractMonoController {
 public:
  static void On(Node& page, std::int64_t diamonds);
  static std::int64_t Shown();  // for a counter that opens after such a page
  void OnDestroy() override;

 private:
  void OnListenEvent() override;
  void Hold(std::int64_t diamonds);
  std::int64_t held_ = 0;
};

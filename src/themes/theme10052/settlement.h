#pragma once
// The end of the free games: the bars pay one after the other.

#include "engine/element.h"
#include "themes/theme10052/bars.h"

namespace Theme10052 {

class Settlement : public AbstractMonoController {
 public:
  Task<> Count(Bars& bars, std::int64_t before);  // `before`: the win without the bars

 private:
  Element<Text> total{*this, "ResultText"};
};

}  // namespace Theme10052

#pragma once
// The end of the free games: the bars below the columns pay their coins.

#include "engine/element.h"
#include "themes/theme10052/bars.h"

namespace Theme10052 {

class Settlement : public AbstractMonoController {
 public:
  // Adds the coins that were collected below the reels to the total. `before`: the win without these coins.
  Task<> Count(Bars& bars, std::int64_t before);

 private:
  Element<Text> total{*this, "ResultText"};
};

}  // namespace Theme10052

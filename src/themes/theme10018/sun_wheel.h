#pragma once
// The wheel that a diamond may hide.

#include "api/bases.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/flights.h"

namespace Theme10018 {

class SunWheel : public AbstractMonoController {
 public:
  Task<> Play(int prize, std::int64_t coins, WonJackpot won);  // until it has gone again; a jackpot is told first

 private:
  // Counter-clockwise from the pointer.
  static constexpr int kPrizes[] = {25, 3050, 23, 3020, 22, 3040, 21, 3030, 24, 3010};

  Element<Node> face{*this, "Face"}, shine{*this, "Shine"}, root{*this, "WheelRoot"};
  Elements<Node> sectors{*this, "Sector{}", int(std::size(kPrizes))};
  Element<Button> buttonSpin{*this, "ButtonWheel"};
  Element<Text> words{*this, "WheelWords"};
};

}  // namespace Theme10018

#pragma once
// The wheel of the diamond rush, a pick game. Some tiles win a turn of the wheel.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/flights.h"

namespace Theme10018 {

class SunWheel : public AbstractMonoController {
 public:
  // Turns the wheel, and shows the dialog of a jackpot that it wins. Ends when the wheel has closed.
  Task<> Play(int prize, std::int64_t coins, WonJackpot won);

 private:
  // Prizes, counter-clockwise from the pointer. 21 to 25: jackpots; 3050: five times the bet.
  static constexpr int kPrizes[] = {25, 3050, 23, 3020, 22, 3040, 21, 3030, 24, 3010};

  Element<Node> face{*this, "Face"}, shine{*this, "Shine"}, root{*this, "WheelRoot"}, plate{*this, "WheelPlate"};
  Elements<Node> sectors{*this, "Sector{}", int(std::size(kPrizes))};
  Element<Button> buttonSpin{*this, "ButtonWheel"};
  Element<Text> words{*this, "WheelWords"};
};

}  // namespace Theme10018

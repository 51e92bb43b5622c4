#pragma once
// Three wheels of lamps above the reels, one for each colour. Crackers fly into them and light more lamps.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10055/define.h"

namespace Theme10055 {

class Wheels : public AbstractMonoController {
 public:
  using Levels = std::array<int, kColours>;
  void Show(Levels levels);  // shows the wheels' lamps without animation
  // Landed crackers fly into their wheels, which then light more lamps.
  Task<> Collect(SlotGame& board, Levels levels);
  Task<> ShowWinners(std::vector<int> colours);  // `colours`: the wheels that have won a bonus

 private:
  Elements<Node> wheels{*this, "Wheel{}", kColours};
  Element<Node> flights{*this, "Flights"};

  void OnInit() override;
  void ThrowCracker(Node& cracker, int colour);
  Task<> RaiseLevel(int colour, int level);
  void Flash(int colour);
  void Light(int colour, int lamp, bool isLit);
  // The wheel's title pulses when the wheel is nearly full, and faster when it is full.
  void ShowTitle(int colour, int level);

  std::array<std::vector<Ref<Image>>, kColours> lamps_;
  Levels levels_{};
};

}  // namespace Theme10055

#pragma once
// Three meters, one for each colour of scatters. Each is a row of cells. When scatters have flown to their meter, new
// cells light up one by one. The server decides how many of these the meter keeps: the others flicker and go out again.

#include "api/base_classes.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10057/define.h"

namespace Theme10057 {

class ColourMeters : public AbstractMonoController {
 public:
  void ShowAtOnce();  // shows the levels of the last reply, without animation
  void Collect(int colour, const Node& scatter);
  // lights the last cell of each meter that has won these free games; `type`: the server's number for the meters'
  // colours
  Task<> Complete(int type);
  Task<> Empty(int type);  // turns the winning meters off, cell by cell, when free games begin

 private:
  Elements<Node> meters{*this, "Meter{}", kColours};
  std::array<std::array<Ref<Image>, kCells>, kColours> cells_;
  std::array<int, kColours> levels_{};  // number of lit cells in each meter
  std::array<bool, kColours> gains_{};  // true: the meter gains cells in this spin

  void OnInit() override;
  void Light(int colour, int cell, bool on);
  Task<> LightCells(int colour);
};

}  // namespace Theme10057

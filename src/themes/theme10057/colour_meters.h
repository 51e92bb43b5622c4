#pragma once
// Three meters, one for each colour of scatters. Scatters fly to their meter, and light up its cells.

#include "api/base_classes.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10057/define.h"

namespace Theme10057 {

class ColourMeters : public AbstractMonoController {
 public:
  void ShowAtOnce();  // shows the meters of the last reply, without animation
  void Collect(int colour, const Node& scatter);
  // Lights the last cell of each meter that has won free games. `type`: the server's number for the meters' colours.
  Task<> Complete(int type);
  Task<> Empty(int type);  // empties the meters that have won free games

 private:
  Elements<Node> meters{*this, "Meter{}", kColours};
  std::array<std::array<Ref<Image>, kCells>, kColours> cells_;
  std::array<int, kColours> levels_{};  // number of lit cells in each meter
  std::array<bool, kColours> gains_{};  // true: the meter gains cells in this spin
  std::array<bool, kCells> heard_{};    // the meters' cells that have played a sound in this spin
  int rises_ = 0;                       // number of these cells that stay lit
  bool hasHum_ = false;                 // true once the sound of a growing meter has played in this spin

  void OnInit() override;
  void Light(int colour, int cell, bool on);
  Task<> LightCells(int colour);
};

}  // namespace Theme10057

#pragma once
// Three rows of cells, one for each colour of scatters. What flies to them lights some, of which a few may go out
// again.

#include "api/bases.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10057/define.h"

namespace Theme10057 {

class ColourMeters : public AbstractMonoController {
 public:
  void ShowAtOnce();  // as the server says
  void Collect(int colour, const Node& scatter);
  Task<> Complete(int type);  // the last cells of the free games' colours, one after the other
  Task<> Empty(int type);     // and they begin

 private:
  Elements<Node> meters{*this, "Meter{}", kColours};
  std::array<std::array<Ref<Image>, kCells>, kColours> cells_;
  std::array<int, kColours> levels_{};  // as is shown
  std::array<bool, kColours> gains_{};  // with this spin

  void OnInit() override;
  void Light(int colour, int cell, bool on);
  Task<> Gain(int colour);
};

}  // namespace Theme10057

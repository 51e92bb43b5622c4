#pragma once
// The luck game's mine: eight floors, one above the other, of which the three open ones are visible. Each cell is a
// reel of its own.

#include "api/base_classes.h"
#include "engine/element.h"
#include "rules/theme10021/luck_mine.h"
#include "slot/board/slot_game.h"
#include "slot/machine/symbol_looks.h"

namespace Theme10021 {

std::vector<SymbolLook> MineLooks();  // looks of all that can land in a cell

class MineBoard : public AbstractMonoController {
 public:
  void Build();
  void ScrollTo(int floor, float seconds);
  // covers the cells in which the next spin can't land with rocks
  void ShowOpen(const LuckMine::Mine& mine, bool isLucky);
  Task<> Spin(std::vector<int> cells);
  void ShowTimes(int cell, int times);  // shows the cell's multiplier for a moment
  void Await(int cell);                 // anticipation: highlights the cell until its reel stops
  void Flash(int cell);
  void Explode(int bomb);  // the bomb in this cell hits its whole floor
  // Each lets something fly to its counter. FlySpin: the extra spin in a cell. Rob: a floor's heap of gold, or the gold
  // on top.
  void FlySpin(int cell, const Node& to);
  void Rob(int floor, const Node& to);

  std::function<void(int cell, int lands)> onLanded;  // called for each cell that has landed, except blanks

 private:
  Element<Node> shaft{*this, "Shaft"}, beds{*this, "Beds"}, reels{*this, "MineReels"}, fronts{*this, "Fronts"},
      miner{*this, "Miner"}, topGold{*this, "TopGold"};
  Prototype<Node> pbFloor{*this, "pbFloor"}, pbBed{*this, "pbBed"}, pbFront{*this, "pbFront"};
  Ref<SlotGame> board_;
  std::vector<Ref<Node>> floors_, fronts_;
  std::vector<int> cells_;  // result of the current spin

  void BuildReels();
  bool IsRowEmpty(int cell) const;  // true if nothing has landed in the cell's row
  void Stopped(int cell);
};

}  // namespace Theme10021
